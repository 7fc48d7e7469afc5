/*
 * Covers the two steps before an animation is drawn: parsing the file, which refuses what is too
 * large or has too many parts, and planning which frames to keep. The refused files are built here
 * and are small themselves, as their size only shows once they are unpacked or their references
 * are followed.
 */
import { gzipSync } from 'node:zlib';
import { expect, test } from 'vitest';
import { parseAnimation } from './animationFile';
import { planFrames } from './planFrames';

// Each plan lists the reduce factor, the milliseconds per frame and the frame count. For 120 a
// second, the factor is 120 / 60 = 2, and 181 / 2 is rounded up to 91.
test.each([
  ['60 a second, small', { fr: 60 }, 180, true, [2, 1000 / 30, 90]],
  ['120 a second', { fr: 120 }, 181, false, [2, 1000 / 60, 91]],
  ['30 a second, which does not divide', { fr: 30 }, 60, false, [1, 1000 / 30, 60]],
  ['a billion a second, which no screen can show', { fr: 6e8 + 1 }, 6e9, false, [1e7, 1000 / (60 + 1e-7), 600]],
  ['no rate', {}, 60, true, [1, 1000 / 30, 60]],
  ['a rate that makes no sense', { fr: -5 }, 60, false, [1, 1000 / 60, 60]],
])('plans the frames of an animation with %s', (_name, animation, frameCount, isLowPriority, plan) => {
  const { reduceFactor, msPerFrame, framesCount } = planFrames(animation, frameCount, isLowPriority);
  expect([reduceFactor, msPerFrame, framesCount]).toEqual(plan);
});

test('reads compressed and plain files, and removes expressions', () => {
  // The last object has `x` twice. `JSON.parse` keeps only the later one, a string, so the object
  // ends up empty.
  const text = '{"fr":60,"ks":{"p":{"k":[1,2],"x":"while(true);"}},"list":[{"x":{"k":3},"x":"while(true);"}]}';
  const expected = { fr: 60, ks: { p: { k: [1, 2] } }, list: [{}] };
  expect(parseAnimation(new TextEncoder().encode(text))).toEqual(expected);
  expect(parseAnimation(gzipSync(text))).toEqual(expected);
});

const layer = { ty: 0, refId: 'a' };
/**
 * Multiplies the list it is in: the two shapes there count as 2 × 1e9 parts.
 */
const copies = { ty: 'rp', c: { a: 0, k: 1e9 } };

test.each([
  ['is empty', new Uint8Array(), /JSON/],
  ['unpacks to far more than any sticker', gzipSync(Buffer.alloc(17 * 1024 ** 2, ' ')), /too large/],
  ['shows lists of lists of layers', unfold(9), /too many parts/],
  ['holds itself', pack({ assets: [{ id: 'a', layers: [layer] }], layers: [layer] }), /too many parts/],
  ['repeats a shape without end', pack({ layers: [{ ty: 4, shapes: [{ ty: 'rc' }, copies] }] }), /too many parts/],
  ['holds something else', new TextEncoder().encode('5'), /no animation/],
])('refuses a file that %s', (_name, file, message) => {
  expect(() => parseAnimation(file)).toThrow(message);
});

test('takes a large sticker whose layers share lists of others', () => {
  expect(() => parseAnimation(unfold(3))).not.toThrow();
});

function pack(animation: object) {
  return new TextEncoder().encode(JSON.stringify(animation));
}

/** Makes lists of layers, each of which contains the previous one ten times. */
function unfold(depth: number) {
  // Asset 0 counts 10 parts, asset 1 has 10 × (1 + 10) = 110 and asset 2 has 1110. With the outer
  // layer, depth 3 gives 1111, far below the limit of 50,000, while depth 9 gives over a billion.
  const assets = Array.from({ length: depth }, (_, id) => ({
    id: String(id),
    layers: Array.from({ length: 10 }, () => (id ? { ty: 0, refId: String(id - 1) } : { ty: 4 })),
  }));
  return pack({ assets, layers: [{ ty: 0, refId: String(depth - 1) }] });
}
