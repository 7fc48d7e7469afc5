/*
 * Runs the sticker and icon components with the real player and reads pixels back from the canvas.
 * The test animations carry their frame number in the red channel, so a colour tells which frame
 * is visible and two readings tell whether it moves. The tests render into one container, which is
 * emptied after each test to unmount the sticker.
 */
import { afterEach, expect, test, vi } from 'vitest';
import { makeColorAnimation, readColor } from '../../../../test/animations';
import { pageUpdated } from '../../../../test/page';
import { LOCAL_VXS_ANIMATIONS } from '../../../assets/localAnimations';
import Vexel, { render, startForegroundPlayback, startHeavyAnimation } from '../../../framework';
import AnimatedIcon from './AnimatedIcon';
import AnimatedSticker, { type AnimatedStickerProps } from './AnimatedSticker';

const container = document.body.appendChild(document.createElement('div'));

afterEach(() => render(undefined, container));

const makeUrl = (...options: Parameters<typeof makeColorAnimation>) =>
  URL.createObjectURL(new Blob([JSON.stringify(makeColorAnimation(...options))]));
const url = makeUrl(200);

/**
 * Repeated calls update the mounted sticker instead of creating another one. Props left out of a
 * later call are unset again, so `play` has to be repeated to keep it playing.
 */
function show(props: AnimatedStickerProps) {
  render(<AnimatedSticker vxsUrl={url} size={20} quality={1} {...props} />, container);
}

/** Returns the visible frame, or undefined before the first one. */
function getFrame() {
  const canvas = container.querySelector('canvas');
  const [red, , , alpha] = canvas ? readColor(canvas) : [];
  // Alpha decides whether anything is drawn, since red is also 0 on frame 0. Without a canvas both
  // values are undefined.
  return alpha ? red : undefined;
}

async function isMoving() {
  const frame = getFrame();
  await pageUpdated();
  return getFrame() !== frame;
}

test('a sticker appears when its player has been loaded, plays on request and takes another animation', async () => {
  const onLoad = vi.fn();
  show({ onLoad });
  await vi.waitUntil(() => getFrame() === 0);
  expect(onLoad).toHaveBeenCalledOnce();
  expect(await isMoving()).toBe(false);

  show({ play: true });
  await vi.waitFor(() => expect(getFrame()).toBeGreaterThan(20));
  show({ play: false });
  await pageUpdated();
  expect(await isMoving()).toBe(false);

  const canvas = container.querySelector('canvas');
  // Ten frames are numbered 0 to 9, so without a loop playback comes to rest at red 9. The canvas
  // stays the same because the existing player only gets new data.
  show({ vxsUrl: makeUrl(10), play: true, noLoop: true });
  await vi.waitFor(() => expect(getFrame()).toBe(9));
  expect(container.querySelector('canvas')).toBe(canvas);
});

test.each([
  ['a full-screen viewer plays', () => startForegroundPlayback()],
  ['a heavy animation runs', () => startHeavyAnimation(60_000)],
  [
    'the window has no focus',
    () => {
      window.dispatchEvent(new Event('blur'));
      return () => window.dispatchEvent(new Event('focus'));
    },
  ],
])('a sticker pauses while %s', async (_name, begin) => {
  show({ play: true });
  await vi.waitFor(() => expect(getFrame()).toBeGreaterThan(2));
  const end = begin();
  await pageUpdated();
  expect(await isMoving()).toBe(false);
  end();
  await vi.waitUntil(isMoving);

  show({ play: true, forceAlways: true });
  await pageUpdated();
  begin();
  await pageUpdated();
  await vi.waitUntil(isMoving);
  end();
});

test('with `forceOnHeavyAnimation`, a sticker continues during a heavy animation, but starts after it', async () => {
  // The heavy animation has to begin before the sticker is mounted: the first frame still appears,
  // but playback is refused until `end`. The second one begins when the sticker already moves and
  // doesn't pause it.
  const end = startHeavyAnimation(60_000);
  show({ play: true, forceOnHeavyAnimation: true });
  await vi.waitUntil(() => getFrame() === 0);
  expect(await isMoving()).toBe(false);
  end();
  await vi.waitUntil(isMoving);

  const endSecond = startHeavyAnimation(60_000);
  await pageUpdated();
  await vi.waitUntil(isMoving);
  endSecond();
});

test('stickers on a hidden canvas start when it becomes visible', async () => {
  const canvas = document.body.appendChild(document.createElement('canvas'));
  canvas.style.cssText = 'display: none; width: 40px; height: 20px';
  // With x at 0.5 of 40px, the 20px sticker covers 20 to 40, so x = 25 lies inside it and x = 5
  // outside. While hidden, the canvas has no size and the player isn't created.
  const shared = { sharedCanvas: canvas, sharedCanvasCoords: { x: 0.5, y: 0 }, isLowPriority: true };
  show({ ...shared, color: '#00ff00' });
  await pageUpdated();
  canvas.style.display = 'block';
  await vi.waitFor(() => expect(readColor(canvas, 25, 5)).toEqual([0, 255, 0, 255]));

  show({ ...shared, color: '#0000ff' });
  await vi.waitFor(() => expect(readColor(canvas, 25, 5)).toEqual([0, 0, 255, 255]));
  expect(readColor(canvas, 5, 5)[3]).toBe(0);
  render(undefined, container);
  await pageUpdated();
  expect(readColor(canvas, 25, 5)[3]).toBe(0);
  canvas.remove();
});

test('an icon fades in, plays once, and plays again after a click', async () => {
  const [onEnded, onClick] = [vi.fn(), vi.fn()];
  const icon = <AnimatedIcon vxsUrl={LOCAL_VXS_ANIMATIONS.CameraFlip} size={40} onEnded={onEnded} onClick={onClick} />;
  render(icon, container);
  const element = container.querySelector('.AnimatedSticker')!;
  expect(element.classList).toContain('not-open');
  await vi.waitFor(() => expect(onEnded).toHaveBeenCalledOnce());
  expect(element.classList).toContain('open');
  // After its single run the icon rests until the click starts a second one, hence the total of
  // two.
  expect(await isMoving()).toBe(false);

  element.dispatchEvent(new MouseEvent('click', { bubbles: true }));
  expect(onClick).toHaveBeenCalledOnce();
  await vi.waitFor(() => expect(onEnded).toHaveBeenCalledTimes(2));
});
