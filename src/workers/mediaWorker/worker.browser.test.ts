/*
 * Sends calls through the connector of a pooled media worker and checks the answers and the pixels
 * that come back. In these animations, the red value of a drawn frame equals its number in the
 * file, so a colour tells which frame of the file was drawn. The tests share one worker, so they
 * use different ids.
 */
import { expect, test } from 'vitest';
import { makeColorAnimation, readColor } from '../../../test/animations';
import { getMediaWorkerPool } from '../mediaWorkerPool';
import type { TintColor } from './stickerMethods';

const [{ connector, restartListeners }] = getMediaWorkerPool();

/**
 * Resolves with the three arguments of `OnAnimationReady`. If the sticker is destroyed or replaced
 * while loading, `loadInto` returns without that call, and the promise stays pending.
 */
function load(renderId: string, animation: object | string, { isLowPriority = false, color }: LoadOptions = {}) {
  const text = typeof animation === 'string' ? animation : JSON.stringify(animation);
  const url = URL.createObjectURL(new Blob([text]));
  return new Promise<number[]>((resolve, reject) => {
    connector
      .request({
        name: 'rlottie:init',
        args: [renderId, url, 20, isLowPriority, color, (...plan) => resolve(plan)],
      })
      .catch(reject);
  });
}
type LoadOptions = { isLowPriority?: boolean; color?: TintColor };

function draw(renderId: string, frame: number) {
  return new Promise<number[]>((resolve, reject) => {
    connector
      .request({
        name: 'rlottie:renderFrames',
        args: [renderId, frame, (_index, bitmap) => resolve(readColor(bitmap))],
      })
      .catch(reject);
  });
}

test('draws the requested frames, and leaves some out at a low priority', async () => {
  expect(await load('plain', makeColorAnimation(180))).toEqual([1, 1000 / 60, 180]);
  expect(await load('reduced', makeColorAnimation(180), { isLowPriority: true })).toEqual([2, 1000 / 30, 90]);
  expect(await draw('plain', 100)).toEqual([100, 0, 0, 255]);
  // Frame 89 is the last of the 90 shown, and 89 * 2 = 178 in the file.
  expect(await draw('reduced', 89)).toEqual([178, 0, 0, 255]);
});

test('a colour covers the shape and keeps its transparency', async () => {
  await load('tinted', makeColorAnimation(10, { opacity: 50 }), { color: [255, 255, 255] });
  const [red, green, blue, alpha] = await draw('tinted', 5);
  expect([red, green, blue]).toEqual([255, 255, 255]);
  // `tint` leaves the fourth byte of each pixel alone. Half of 255 is about 128, and a precision
  // of -1 accepts a difference below 5.
  expect(alpha).toBeCloseTo(128, -1);

  await connector.request({ name: 'rlottie:setColor', args: ['tinted', [0, 0, 255]] });
  expect((await draw('tinted', 5)).slice(0, 3)).toEqual([0, 0, 255]);
});

test('an animation takes the place of another, and an id can be used again at once', async () => {
  // Neither call is awaited, so this file may still be loading when the id is taken again.
  // `loadInto` then finds another sticker under the id and drops the renderer. Frame 55 below
  // exists only in the file with 60 frames.
  void load('reused', makeColorAnimation(50));
  void connector.request({ name: 'rlottie:destroy', args: ['reused'] });
  expect(await load('reused', makeColorAnimation(60))).toEqual([1, 1000 / 60, 60]);
  expect(await draw('reused', 55)).toEqual([55, 0, 0, 255]);

  const url = URL.createObjectURL(new Blob([JSON.stringify(makeColorAnimation(70))]));
  const plan = await new Promise((resolve) => {
    void connector.request({
      name: 'rlottie:changeData',
      args: ['reused', url, false, (...answer) => resolve(answer)],
    });
  });
  expect(plan).toEqual([1, 1000 / 60, 70]);
  expect(await draw('reused', 65)).toEqual([65, 0, 0, 255]);
});

test.each([
  ['is empty', ''],
  ['is no animation', '{"fr":60}'],
  ['runs backwards', { ...makeColorAnimation(10), ip: 10, op: 0 }],
])('a file that %s is refused, and the worker goes on', async (name, animation) => {
  await expect(load(name, animation)).rejects.toEqual({ message: expect.any(String) });
  await load(`after ${name}`, makeColorAnimation(10));
  expect(await draw(`after ${name}`, 9)).toEqual([9, 0, 0, 255]);
});

test('expressions in an animation do not run', async () => {
  const animation = makeColorAnimation(10);
  // If this expression ran, its loop would never end, and no frame would arrive.
  Object.assign(animation.layers[0].ks.r, { x: 'var $bm_rt; while (true) {}' });
  await load('hostile', animation);
  expect(await draw('hostile', 7)).toEqual([7, 0, 0, 255]);
});

test('a file that never finishes only interrupts other animations for a moment, and is refused from then on', async () => {
  // Listening starts before the file is loaded, so that the restart cannot be missed.
  const restart = new Promise<void>((resolve) => restartListeners.add(resolve));
  // The name makes each run's file unique, since the browser remembers refused files.
  const animation = { ...makeColorAnimation(10), nm: String(Math.random()) };
  const [{ shapes }] = animation.layers;
  const still = (k: number | number[]) => ({ a: 0, k });
  // A dash and a gap of length 1 each, on a circle 1e8 wide, make about 157 million dashes.
  const dashes = ['d', 'g'].map((n) => ({ n, v: still(1) }));
  const line = { ty: 'st', c: still([1, 0, 0, 1]), o: still(100), w: still(1), d: dashes };
  // Dashes on a curve only take time. Those on straight lines would fill the
  // memory, and the file would be refused for that.
  Object.assign(shapes[0], { it: [{ ty: 'el', p: still([0, 0]), s: still([1e8, 1e8]) }, line] });
  void load('endless', animation);
  await restart;

  await load('next', makeColorAnimation(10));
  expect(await draw('next', 9)).toEqual([9, 0, 0, 255]);
  // The URL is new on each load, but the fingerprint is taken from the file itself. `loadInto`
  // checks it before parsing, so this attempt fails without stopping the worker again.
  await expect(load('endless', animation)).rejects.toEqual({ message: expect.stringContaining('stopped a worker') });
});
