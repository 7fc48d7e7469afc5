/*
 * Runs `VideoPreviewDemuxer` on files from the disk, with `requestPart` cutting byte ranges out of
 * memory. The tests check which ranges were asked for, which decoder settings came out and in
 * which seconds the passed-on frames begin. Runs with the indexes 0 to 3 act as the workers that
 * share one video; a single run takes index 0.
 */
import { readFile } from 'node:fs/promises';
import { expect, test } from 'vitest';
import { getStep, VideoPreviewDemuxer } from './videoPreviewDemuxer';

type Part = { start: number; end: number };

/** Runs one of four workers over a file. Returns the parts that it has loaded and the frames that it has found. */
async function demux(file: Uint8Array, { worker = 0, maxFrames = 80, onPart }: Options = {}) {
  const parts: Part[] = [];
  const configs: VideoDecoderConfig[] = [];
  const seconds: number[] = [];
  const demuxer = new VideoPreviewDemuxer({
    url: 'video',
    maxFrames,
    stepOffset: worker,
    stepMultiplier: 4,
    async requestPart({ start, end }) {
      parts.push({ start, end });
      onPart?.(demuxer, parts.length);
      // `end` is the last byte of the range, hence the 1. Past the end of the file, the part comes
      // out shorter or empty.
      return file.slice(start, end + 1).buffer as ArrayBuffer;
    },
    onConfig: (config) => configs.push(config),
    onChunk: ({ timestamp }) => seconds.push(Math.floor(timestamp / 1_000_000)),
  });
  await demuxer.load();
  return { parts, configs, seconds };
}
type Options = { worker?: number; maxFrames?: number; onPart?: (demuxer: VideoPreviewDemuxer, count: number) => void };

/**
 * The copy matters: `slice` on a `Uint8Array` copies just the range, while on a Node `Buffer` it
 * returns a view of shared memory.
 */
async function readVideo(name: string) {
  return new Uint8Array(await readFile(new URL(`../../../localServer/seed/media/${name}`, import.meta.url)));
}

// For 600 s and 80 stills, 680 / 80 = 8.5 rounds to 9. For 90 s, 2.125 rounds to 2, which becomes
// 1.
test.each([
  [30, 80, 1],
  [90, 80, 1],
  [600, 80, 9],
  [600, 40, 16],
])('a video of %d s in %d stills has one every %d s', (duration, maxFrames, step) => {
  expect(getStep(duration, maxFrames)).toBe(step);
});

test.each([
  ['short video has a still of each second', 80, 1, 20],
  ['long video has one now and then', 6, 16, 10],
])('a %s, and the workers load no part twice', async (_, maxFrames, step, maxRequests) => {
  const video = await readVideo('tour.mp4');
  const results = await Promise.all([0, 1, 2, 3].map((worker) => demux(video, { worker, maxFrames })));
  expect(results[0].configs).toMatchObject([{ codec: 'avc1.4d001f', codedWidth: 1920, codedHeight: 1080 }]);
  const seconds = new Set(results.flatMap((result) => result.seconds));
  for (let second = 0; second < 90; second += step) expect(seconds).toContain(second);

  // Each worker loads the index of the file first, which takes two blocks.
  const parts = results.flatMap((result) => result.parts.slice(2));
  expect(parts.length).toBeLessThan(maxRequests);
  expect(parts.every(({ start }) => start % 1024 === 0 && start < video.length)).toBe(true);
  expect(new Set(parts.map(({ start }) => start)).size).toBe(parts.length);
});

test('a short file that came whole with the first block is not asked for again', async () => {
  const { parts, seconds } = await demux(await readVideo('animation.mp4'));
  // The frames fit in one block, so `findStretches` joins them into a single stretch, and worker 0
  // alone finds all the seconds.
  expect(new Set(seconds)).toEqual(new Set([0, 1, 2]));
  expect(parts).toHaveLength(1);
});

test('a file is read as far as it goes, however many frames it claims to have', async () => {
  const clip = await readVideo('animation.mp4');
  const sizes = Buffer.from(clip.buffer).indexOf('stsz');
  // The second number overwritten here is the count of rows, which becomes 4294967295. `readTable`
  // still ends where the box does.
  clip.fill(255, sizes + 8, sizes + 16);
  expect(new Set((await demux(clip)).seconds)).toEqual(new Set([0, 1, 2]));
});

test('the codec is named with its profile if decoders need to know that', async () => {
  const { configs } = await demux(await readVideo('stories/tide.mp4'));
  expect(configs).toMatchObject([{ codec: 'hvc1.1.6.L63.90', codedWidth: 360, codedHeight: 640 }]);
});

test('a damaged file is given up, and a closed preview loads nothing more', async () => {
  const clip = await readVideo('clip.mp4');
  // The first box keeps its length and is skipped. If the next length began with a zero byte, it
  // now begins with 0x55, which means over 1.4 GB, so the following read finds no header.
  const damaged = await demux(clip.map((byte, index) => (index > 3 ? byte ^ 0x55 : byte)));
  expect(damaged).toMatchObject({ configs: [], seconds: [] });
  expect(damaged.parts.length).toBeLessThan(3);

  const closed = await demux(clip, { onPart: (demuxer, count) => count === 2 && demuxer.close() });
  expect(closed.parts).toHaveLength(2);
});
