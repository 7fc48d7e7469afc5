/*
 * Puts three functions on window that open, scroll and close a sticker picker filled with made-up
 * sets, for a caller that measures it from outside. openPicker must come first, since scrollPicker
 * looks for the mounted list, and closePicker unmounts it so that the next opening starts afresh.
 * The actions that would load stickers do nothing here.
 */
import StickerPicker from '../../src/components/common/symbols/sets/StickerPicker';
import Vexel, { configureFramework, render } from '../../src/framework';
import { getActions, setGlobal } from '../../src/global';
import type { GlobalState } from '../../src/global/types';
import type { AppStickerSet } from '../../src/shared/types';
import { makeChat, makeGlobal, makeSticker } from '../../test/makers';
import '../../src/styles/index.scss';

const CHAT_ID = '1';
const SCROLL_STEP = 120;
const SCROLL_STEPS = 60;

const root = document.getElementById('root')!;
const ignore = () => {};

// Loads no media, since only the work of the page is measured.
configureFramework({ getMediaFromMemory: () => undefined, fetchMedia: async () => undefined });
Object.assign(getActions(), { loadRecentStickers: ignore, loadStickers: ignore });
Object.assign(window, { openPicker, closePicker, scrollPicker });

/**
 * Keeps an account per pair of counts, so that opening again reuses the same objects and doesn't
 * add new ones to the heap.
 */
const worlds = new Map<string, GlobalState>();

/** Returns the milliseconds until the first stickers are visible. */
async function openPicker(setCount: number, stickerCount: number) {
  // The account is set and a frame passes before the clock starts, so building it isn't part of
  // the result.
  setGlobal(makeAccount(setCount, stickerCount));
  await nextFrame();

  const startedAt = performance.now();
  render(<StickerPicker chatId={CHAT_ID} canSendStickers onStickerSelect={ignore} onBrowse={ignore} />, root);
  while (!root.querySelector('.StickerButton')) await nextFrame();
  return performance.now() - startedAt;
}

async function closePicker() {
  render(undefined, root);
  await nextFrame();
}

/** Returns the time of each frame while the picker scrolls. */
async function scrollPicker() {
  const list = root.querySelector('.picker-list')!;
  const frames: number[] = [];
  let last = await nextFrame();
  for (let step = 0; step < SCROLL_STEPS; step++) {
    // Sixty steps of 120 px ask for up to 7200 px. At the end of the list the browser clamps
    // scrollTop, and a frame is still noted for the step.
    list.scrollTop += SCROLL_STEP;
    const now = await nextFrame();
    frames.push(now - last);
    last = now;
  }
  return frames;
}

function makeAccount(setCount: number, stickerCount: number) {
  const key = `${setCount} ${stickerCount}`;
  const known = worlds.get(key);
  if (known) return known;

  const sets = Array.from({ length: setCount }, (_, index) => makeSet(`${index + 1}`, stickerCount));
  const global = makeGlobal({ chats: [makeChat({ id: CHAT_ID })] });
  const { stickers } = global;
  const account = {
    ...global,
    stickers: {
      ...stickers,
      setsById: Object.fromEntries(sets.map((set) => [set.id, set])),
      added: { setIds: sets.map(({ id }) => id) },
    },
  };
  worlds.set(key, account);
  return account;
}

function makeSet(id: string, count: number): AppStickerSet {
  // The sticker at index 7 of set 12 gets the id 1207. With 50 stickers in a set no two ids
  // coincide.
  const stickers = Array.from({ length: count }, (_, index) => makeSticker({ id: `${id}0${index}` }));
  return { id, accessHash: '1', title: `Set ${id}`, shortName: `set${id}`, count, installedDate: 1, stickers };
}

function nextFrame() {
  return new Promise<number>((resolve) => requestAnimationFrame(resolve));
}
