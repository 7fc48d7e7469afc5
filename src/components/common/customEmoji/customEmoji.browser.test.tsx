/*
 * Tests custom emoji in a real page, from the request for their data to the pixels on a canvas.
 * The API call and the media loader are mocked, while the global state, the action and the
 * components are real. Each test starts with a new global state and puts its emoji there directly,
 * except the first, which lets them arrive through the mocked API.
 */
import '../../../styles/index.scss';
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { makeColorAnimation, readColor } from '../../../../test/animations';
import { makeCustomEmoji, makeGlobal, makeMessage } from '../../../../test/makers';
import { pageUpdated, renderInPage } from '../../../../test/page';
import { callApi } from '../../../app/callApi';
import { fetchMedia, getMediaFromMemory } from '../../../app/media';
import Vexel, { configureFramework } from '../../../framework';
import { getActions, getGlobal, setGlobal } from '../../../global';
import '../../../actions/stickers/customEmojis';
import { ExposedPromise } from '../../../shared/schedulers';
import type { AppMessageEntity } from '../../../shared/types';
import MessageText from '../formattedText/MessageText';
import CustomEmojiView from './CustomEmojiView';
import { buildCustomEmojiHtmlFromEntity } from './customEmojiHtml';
import { refreshCustomEmojiPlaceholders as refresh } from './customEmojiRegistry';

// Vitest moves these calls above the imports, so the modules imported above already get the mocks.
vi.mock('../../../app/callApi', () => ({ callApi: vi.fn() }));
// By default, no media is in memory and a fetch finds nothing.
vi.mock('../../../app/media', () => ({
  fetchMedia: vi.fn(() => Promise.resolve(undefined)),
  getMediaFromMemory: vi.fn(),
}));

const PICTURE = 'data:image/gif;base64,R0lGODlhAQABAAAAACH5BAEKAAEALAAAAAABAAEAAAICTAEAOw==';

/**
 * Returns one array of ids for each request, so both the size of the groups and their order can be
 * checked.
 */
const requestedIds = () =>
  vi.mocked(callApi).mock.calls.map(([, args]) => (args as { documentId: string[] }).documentId);

beforeEach(() => {
  setGlobal(makeGlobal());
  // The framework has its own media lookup, separate from the mocked module. It finds a picture
  // for every hash here, so views don't wait for media.
  configureFramework({ getMediaFromMemory: () => PICTURE });
});

// This clears the recorded calls but keeps the implementations, so a return value set in one test
// still holds in the next.
afterEach(() => vi.clearAllMocks());

test('custom emoji are loaded in groups, shown when they arrive, and cached for the next start', async () => {
  // 250 ids make two full groups of 100 and a rest of 50.
  const ids = Array.from({ length: 250 }, (_, index) => String(index));
  vi.mocked(callApi).mockImplementation((async (_name: string, { documentId }: { documentId: string[] }) =>
    documentId.map((id) => makeCustomEmoji({ id }))) as never);

  const container = renderInPage(
    <div>
      {ids.map((id) => (
        <CustomEmojiView documentId={id} />
      ))}
    </div>,
  );
  const view = container.querySelector('.CustomEmojiView')!;
  // Only the placeholder can match, because the `alt` of the image for copying is empty until the
  // emoji is known.
  expect(view.querySelector('[alt="Emoji"]')).not.toBeNull();

  await vi.waitFor(() => expect(requestedIds().map(({ length }) => length)).toEqual([100, 100, 50]));
  // In order and complete: no id is lost at the border of a group or requested twice.
  expect(requestedIds().flat()).toEqual(ids);

  await vi.waitFor(() => expect(view.querySelector('.StickerView__media')).not.toBeNull());
  // The element must be updated in place and not replaced when the data arrives.
  expect(container.querySelector('.CustomEmojiView')).toBe(view);
  expect(view.querySelector('.CustomEmojiView__copy')!.getAttribute('alt')).toBe('🙂');
  const global = getGlobal();
  // The list is limited: 150 of the 250 ids are kept.
  expect(global.customEmojis.lastRendered).toHaveLength(150);

  // The same ids again must leave the very same state object, so that nothing is updated without
  // need.
  getActions().updateLastRenderedCustomEmojis({ ids });
  expect(getGlobal()).toBe(global);
});

test('placeholders in the input are replaced when the custom emoji and its picture have loaded', async () => {
  const container = renderInPage(<div />);
  const input = container.firstElementChild!;
  input.innerHTML = ['1', '2']
    .map((documentId) =>
      buildCustomEmojiHtmlFromEntity('🙂', { type: 'MessageEntityCustomEmoji', offset: 0, length: 2, documentId }),
    )
    .join('');
  // The first emoji needs a picture, the second is an animation in the colour of the text.
  const [still, animated] = input.querySelectorAll('img');
  expect(still.className).toBe('custom-emoji emoji emoji-small placeholder');

  // The test itself decides when the picture arrives, so it can check the state in which the emoji
  // is known but its picture isn't.
  const pictureLoad = new ExposedPromise<string>();
  vi.mocked(fetchMedia).mockReturnValue(pictureLoad.promise);
  refresh();
  const global = getGlobal();
  const byId = { 1: makeCustomEmoji(), 2: makeCustomEmoji({ id: '2', isLottie: true, shouldUseTextColor: true }) };
  setGlobal({ ...global, customEmojis: { ...global.customEmojis, byId } });

  // The animated emoji doesn't wait for the picture, so it loses its placeholder class while the
  // still one keeps it.
  await vi.waitFor(() => expect(animated.className).toBe('custom-emoji emoji emoji-small colorable'));
  expect(animated.dataset.uniqueId).toBeTruthy();
  expect(still.classList).toContain('placeholder');

  // The picture must be in memory before the promise resolves, so that code which reacts to the
  // promise finds it there.
  vi.mocked(getMediaFromMemory).mockReturnValue(PICTURE);
  pictureLoad.resolve(PICTURE);
  await vi.waitFor(() => expect(still.src).toBe(PICTURE));
  expect(still.classList).not.toContain('placeholder');
  await pageUpdated();
});

test('a missing picture of a custom emoji is only requested once', async () => {
  const global = getGlobal();
  setGlobal({ ...global, customEmojis: { ...global.customEmojis, byId: { 1: makeCustomEmoji() } } });
  // The previous test left a picture in memory, which would make a request unnecessary.
  vi.mocked(getMediaFromMemory).mockReturnValue(undefined);
  vi.mocked(fetchMedia).mockResolvedValue(undefined);
  const entity = { type: 'MessageEntityCustomEmoji', offset: 0, length: 2, documentId: '1' } as const;
  renderInPage(<div />).firstElementChild!.innerHTML = buildCustomEmojiHtmlFromEntity('🙂', entity);

  // Placeholders are checked twice a second.
  await new Promise((resolve) => setTimeout(resolve, 1200));
  // At least two checks fit into the 1200 ms, so a repeated request would show up as a second
  // call.
  expect(fetchMedia).toHaveBeenCalledOnce();
});

test('the animated emoji of a text share a canvas, with each at its position', async () => {
  const animationUrl = URL.createObjectURL(new Blob([JSON.stringify(makeColorAnimation(200))]));
  // Hashes that end in `?size=m` find nothing, and all others lead to the animation.
  configureFramework({ getMediaFromMemory: (hash) => (hash.endsWith('?size=m') ? undefined : animationUrl) });
  const global = getGlobal();
  const byId = { 1: makeCustomEmoji({ isLottie: true }) };
  setGlobal({ ...global, customEmojis: { ...global.customEmojis, byId } });

  const text = '🙂\n🙂\n🙂';
  // Each emoji is two UTF-16 units long and followed by a line break, so the next one starts 3
  // units later.
  const entities = [0, 3, 6].map((offset): AppMessageEntity => {
    return { type: 'MessageEntityCustomEmoji', offset, length: 2, documentId: '1' };
  });
  const container = renderInPage(
    <div style="position: relative; width: 100px">
      <MessageText messageOrStory={makeMessage({ content: { text: { text, entities } } })} />
    </div>,
  );

  // Two canvases serve all three emoji. The pixels are read from the first one.
  const [canvas, ...others] = container.querySelectorAll('canvas');
  expect(others).toHaveLength(1);
  const views = Array.from(container.querySelectorAll<HTMLElement>('.CustomEmojiView'));
  const ratio = window.devicePixelRatio;
  await vi.waitFor(() => {
    const opacities = views.map(({ offsetLeft, offsetTop }) => {
      // Offsets are in CSS pixels and the canvas in device pixels, hence the ratio. The point is 8
      // px inside each emoji, and index 3 is the opacity.
      return readColor(canvas, (offsetLeft + 8) * ratio, (offsetTop + 8) * ratio)[3];
    });
    expect(opacities).toEqual([255, 255, 255]);
  });
  // This point is beside the first emoji, on the same line. It must stay transparent, which shows
  // that the animation is confined to its position.
  expect(readColor(canvas, 60 * ratio, 8 * ratio)[3]).toBe(0);
  // Counted again after the drawing, because no emoji may have added a canvas of its own.
  expect(container.querySelectorAll('canvas')).toHaveLength(2);
});
