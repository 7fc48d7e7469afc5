/*
 * Tests the player on a real page with a fake media worker, which notes each request in
 * `worker.calls` and answers it at once unless `isSlow` is set. It paints a frame's number as its
 * red value, so `getFrame` can read from the canvas which frame is visible. `start` makes a
 * container with a view, and `untilRest` waits until its player has stopped. The player registry
 * and the fake worker outlive a test, so `afterEach` destroys the players and then resets the
 * worker.
 */
import { afterEach, expect, test, vi } from 'vitest';
import { readColor } from '../../../test/animations';
import { pageUpdated } from '../../../test/page';
import RLottie, { type RLottieParams } from './RLottie';

type Call = { name: string; args: unknown[] };
type OnReady = (reduceFactor: number, msPerFrame: number, framesCount: number) => void;
type OnFrame = (index: number, bitmap: ImageBitmap) => void;

/** Replaces the media worker and answers when the test says so. The number of a frame is its picture's red value. */
const worker = vi.hoisted(() => ({
  calls: [] as Call[],
  framesCount: 30,
  reduceFactor: 1,
  isSlow: false,
  blue: 0,
  restartListeners: new Set<() => void>(),
}));

// The player asks for the pool while its module loads. `vi.hoisted` and the function declaration
// make sure that `worker` and `request` exist by then.
vi.mock('../../workers/mediaWorkerPool', () => ({
  getMediaWorkerPool: () => [{ connector: { request }, restartListeners: worker.restartListeners }],
}));

async function request(call: Call) {
  worker.calls.push(call);
  if (!worker.isSlow) answer(call);
}

function answer({ name, args }: Call) {
  if (name === 'rlottie:init' || name === 'rlottie:changeData') {
    const { reduceFactor, framesCount } = worker;
    // The handler is the last argument of both requests. At 60 frames a second, the usual 30
    // frames take half a second.
    (args.at(-1) as OnReady)(reduceFactor, 1000 / 60, framesCount);
  }
  if (name === 'rlottie:renderFrames') {
    const [, index, onFrame] = args as [string, number, OnFrame];
    const canvas = new OffscreenCanvas(20, 20);
    const context = canvas.getContext('2d')!;
    context.fillStyle = `rgb(${index}, 0, ${worker.blue})`;
    context.fillRect(0, 0, 20, 20);
    onFrame(index, canvas.transferToImageBitmap());
  }
}

function answerAll() {
  // Set first, so that requests which follow from these answers don't get stuck.
  worker.isSlow = false;
  for (const call of worker.calls) answer(call);
}

let idCount = 0;
let players: RLottie[] = [];
const page = document.body.appendChild(document.createElement('div'));

afterEach(() => {
  for (const player of players) player.destroy();
  players = [];
  page.replaceChildren();
  Object.assign(worker, { calls: [], framesCount: 30, reduceFactor: 1, isSlow: false, blue: 0 });
});

/**
 * A new render id makes a new player. With the id of a live one, `init` just adds a view:
 * `onEnded`, `onLoop` and all params but `coords` are then ignored.
 */
function start(params: RLottieParams = {}, renderId = `sticker${idCount++}`) {
  const container = page.appendChild(document.createElement('div'));
  const [onLoad, onEnded, onLoop] = [vi.fn(), vi.fn(), vi.fn()];
  const options = { size: 20, quality: 1, ...params };
  const viewId = `view${idCount++}`;
  const player = RLottie.init(
    'blob:animation',
    container,
    renderId,
    options,
    viewId,
    undefined,
    onLoad,
    onEnded,
    onLoop,
  );
  players.push(player);
  /** Returns the number of the visible frame. */
  const getFrame = () => {
    const canvas = container.querySelector('canvas');
    if (!canvas) return undefined;
    const [red, , , alpha] = readColor(canvas);
    // An empty canvas also has a red value of 0, so the alpha value tells it from frame 0.
    return alpha ? red : undefined;
  };
  return { player, container, viewId, renderId, onLoad, onEnded, onLoop, getFrame };
}

/**
 * `isPlaying` is also true while the player waits for a frame, so at rest the frame it stops on
 * has arrived.
 */
const untilRest = (player: RLottie) => vi.waitFor(() => expect(player.isPlaying()).toBe(false), { interval: 5 });

test('a player that nobody starts shows its first frame', async () => {
  const { player, getFrame, onLoad, container } = start();
  await untilRest(player);
  expect(getFrame()).toBe(0);
  expect(onLoad).toHaveBeenCalledOnce();
  expect(container.querySelector('canvas')!.style.width).toBe('20px');
});

test('a run that does not loop ends once, keeps its last frame and shows it to later views', async () => {
  const { player, renderId, onEnded, getFrame } = start({ noLoop: true });
  player.play();
  await untilRest(player);
  expect(getFrame()).toBe(29);

  const later = start({}, renderId);
  await pageUpdated();
  expect(later.player).toBe(player);
  expect(later.getFrame()).toBe(29);
  // The player is still on frame 29 and marked as ended, so this run finishes at once without a
  // second `onEnded`.
  player.play();
  await pageUpdated();
  expect(onEnded).toHaveBeenCalledOnce();

  // The clock stands still, since on a busy machine the whole animation could be over after four frames.
  const clock = vi.spyOn(performance, 'now').mockReturnValue(performance.now());
  // Restarting clears that mark, so `onEnded` can be called again.
  player.play(true);
  await pageUpdated();
  expect(getFrame()).toBeLessThan(29);
  clock.mockRestore();
  await untilRest(player);
  expect(onEnded).toHaveBeenCalledTimes(2);
});

test('a player that is paused while its first frame is on the way still shows it', async () => {
  worker.isSlow = true;
  const { player, getFrame, viewId } = start();
  player.play(false, viewId);
  // The first call is `rlottie:init`. Its answer makes the player ask for frame 0, which is the
  // second call.
  answer(worker.calls[0]);
  await pageUpdated();
  // The player is waiting, so the pause sets frame 0 as the one to stop on. When it arrives, even
  // the paused view gets it, since that view has shown nothing so far.
  player.pause(viewId);
  answer(worker.calls[1]);
  await pageUpdated();
  expect(getFrame()).toBe(0);
  expect(player.isPlaying()).toBe(false);
});

test('a segment stops on its last frame, also backwards, at the end, or asked for too early', async () => {
  worker.isSlow = true;
  worker.framesCount = 40;
  worker.reduceFactor = 2;
  const { player, getFrame, onLoop } = start();
  // The frame count isn't known yet, so the segment is kept until the worker answers. Segments use
  // the file's numbers: with a reduce factor of 2, 60 becomes frame 30.
  player.playSegment([0, 60]);
  answerAll();
  await untilRest(player);
  expect(getFrame()).toBe(30);

  player.playSegment([0, 60]);
  expect(await vi.waitUntil(() => !player.isPlaying() && getFrame())).toBe(30);
  player.playSegment([70, 20]);
  await untilRest(player);
  expect(getFrame()).toBe(10);
  // 80 would be frame 40, but the last of 40 frames is 39. The stop comes before the step that
  // would loop.
  player.playSegment([60, 80]);
  await untilRest(player);
  expect(getFrame()).toBe(39);
  expect(onLoop).not.toHaveBeenCalled();
});

test('a looping animation goes on, and one of a single frame rests', async () => {
  const { player, onLoop } = start();
  player.setSpeed(4);
  player.play();
  await vi.waitFor(() => expect(onLoop.mock.calls.length).toBeGreaterThan(1));
  expect(player.isPlaying()).toBe(true);

  worker.framesCount = 1;
  const still = start();
  still.player.play();
  await untilRest(still.player);
  expect(still.onLoop).not.toHaveBeenCalled();
  expect(still.getFrame()).toBe(0);
});

test('an animation with very many frames keeps only the first ones', async () => {
  const close = vi.spyOn(ImageBitmap.prototype, 'close');
  // An array would be slow to walk through, and has no place for such high numbers.
  worker.framesCount = 6e9;
  const { player } = start();
  player.playSegment([5e9, 5e9 + 10]);
  await untilRest(player);
  // Frames from 600 on are closed once another is shown, so at rest one is left open, until
  // `destroy`. A late tick may skip some of the 11 frames, hence the count of actual requests.
  const drawnCount = worker.calls.filter(({ name }) => name === 'rlottie:renderFrames').length;
  expect(close).toHaveBeenCalledTimes(drawnCount - 1);
  player.destroy();
  expect(close).toHaveBeenCalledTimes(drawnCount);
  close.mockRestore();
});

test('views share a player, which rests when all are paused and ends with the last', async () => {
  const first = start();
  const second = start({}, first.renderId);
  const { player } = first;
  player.play(false, first.viewId);
  await pageUpdated();
  player.pause(first.viewId);
  expect(player.isPlaying()).toBe(true);
  const pausedFrame = first.getFrame();
  await vi.waitFor(() => expect(second.getFrame()).not.toBe(pausedFrame));
  expect(first.getFrame()).toBe(pausedFrame);

  player.pause(second.viewId);
  await untilRest(player);

  // When the only playing view is removed, the player rests, since the other views are paused.
  const third = start({}, first.renderId);
  player.play(false, third.viewId);
  await pageUpdated();
  player.removeView(third.viewId);
  await untilRest(player);

  player.removeView(first.viewId);
  await pageUpdated();
  expect(first.container.children).toHaveLength(0);
  expect(worker.calls.at(-1)!.name).not.toBe('rlottie:destroy');
  player.removeView(second.viewId);
  expect(worker.calls.at(-1)).toEqual({ name: 'rlottie:destroy', args: [first.renderId] });
});

test('another animation or colour replaces all frames, also while the player rests', async () => {
  const { player, getFrame, container } = start();
  player.playSegment([0, 10]);
  await untilRest(player);

  worker.blue = 255;
  // A resting player stops on its present frame, so only frame 10 is drawn again, now in blue.
  player.setColor([0, 0, 255]);
  await untilRest(player);
  expect(readColor(container.querySelector('canvas')!)).toEqual([10, 0, 255, 255]);

  player.changeData('blob:other');
  await untilRest(player);
  expect(getFrame()).toBe(0);
  expect(worker.calls.filter(({ name }) => name === 'rlottie:changeData')).toHaveLength(1);

  // The new animation starts with its first frame, even after a long rest.
  const clock = vi.spyOn(performance, 'now').mockReturnValue(performance.now() + 60_000);
  // Without looping, a jump over the end stays visible as frame 29. A minute is 3,600 frames, so
  // counting the rest as playing time would end the run at once.
  player.setNoLoop(true);
  player.changeData('blob:third');
  player.play();
  await pageUpdated();
  expect(getFrame()).toBeLessThan(29);
  clock.mockRestore();
});

test('small animations move on the canvas that they share, without leaving anything behind', async () => {
  const canvas = page.appendChild(document.createElement('canvas'));
  canvas.style.cssText = 'display: block; width: 100px; height: 50px';
  const [left, right] = [0, 0.5].map((x) => {
    const params = { size: 20, quality: 1, isLowPriority: true, coords: { x, y: 0 } };
    const player = RLottie.init('blob:emoji', canvas, `emoji${idCount++}`, params, 'view');
    players.push(player);
    return player;
  });
  const isPainted = (x: number, y = 5) => readColor(canvas, x, y)[3] === 255;
  await Promise.all([untilRest(left), untilRest(right)]);
  // Coordinates are shares of the canvas size: 0.5 of 100 px puts the right one at 50 to 70.
  expect([5, 30, 55, 80].map((x) => isPainted(x))).toEqual([true, false, true, false]);
  expect(canvas.width).toBe(100);

  canvas.style.height = '80px';
  left.setSharedCanvasCoords('view', { x: 0.25, y: 0 });
  // Half of the new height of 80 px is 40, so the picture covers the point at 45.
  right.setSharedCanvasCoords('view', { x: 0.75, y: 0.5 });
  await pageUpdated();
  expect([5, 30, 55, 80].map((x) => isPainted(x))).toEqual([false, true, false, false]);
  expect(isPainted(80, 45)).toBe(true);

  left.removeView('view');
  // Checked without waiting: the removal must clear its own place at once and leave the other
  // picture.
  expect(isPainted(30)).toBe(false);
  expect(isPainted(80, 45)).toBe(true);
});

test('a container that is not on the page is refused', () => {
  const init = (element: HTMLElement) => RLottie.init('blob:animation', element, 'nowhere', { size: 20 });
  expect(() => init(document.createElement('div'))).toThrow('[RLottie] Container is not mounted');
  expect(() => init(document.createElement('canvas'))).toThrow('[RLottie] Shared canvas is not mounted');
});

test('when the worker is replaced, a player that rests keeps its frame and one that plays goes on', async () => {
  const resting = start();
  await vi.waitFor(() => expect(resting.getFrame()).toBe(0));
  await untilRest(resting.player);
  const playing = start();
  playing.player.play();
  await vi.waitFor(() => expect(playing.getFrame()).toBeGreaterThan(2));

  Object.assign(worker, { isSlow: true, calls: [] });
  // A looping player drops some frames in each round, so it has to ask again sooner or later. This
  // request stays unanswered, as if lost with the old worker.
  await vi.waitFor(() => expect(worker.calls.at(-1)?.name).toBe('rlottie:renderFrames'));
  Object.assign(worker, { isSlow: false, calls: [] });
  playing.onLoop.mockClear();
  for (const restart of worker.restartListeners) restart();
  expect(worker.calls.filter(({ name }) => name === 'rlottie:init')).toHaveLength(2);
  // A round needs the lost frame. It comes because the restart deletes the waiting marks; with the
  // mark left, the player wouldn't ask for it again.
  await vi.waitFor(() => expect(playing.onLoop).toHaveBeenCalled());
  await untilRest(resting.player);
  expect(resting.getFrame()).toBe(0);
});
