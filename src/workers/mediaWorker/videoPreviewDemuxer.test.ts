import { readFile } from 'node:fs/promises';
import { expect, test } from 'vitest';
import { getFrameBlockSize, getStep, VideoPreviewDemuxer } from './videoPreviewDemuxer';

type Part = { start: number; end: number };

/** Has one of four workers look for the frames of a file, and notes what it loads and finds. */
async function demux(file: Uint8Array, { worker = 0, maxFrames = 80, onPart }: Options = {}) {
  const parts: Part[] = [];
  const configs: VideoDecoderConfig[] = [];
  const keyFrames: number[] = [];
  let frameCount = 0;
  const demuxer = new VideoPreviewDemuxer({
    url: 'video',
    maxFrames,
    stepOffset: worker,
    stepMultiplier: 4,
    async requestPart({ start, end }) {
      parts.push({ start, end });
      onPart?.(demuxer, parts.length);
      return file.slice(start, end + 1).buffer as ArrayBuffer;
    },
    onConfig: (config) => configs.push(config),
    onChunk({ type, timestamp }) {
      frameCount++;
      if (type === 'key') keyFrames.push(timestamp / 1_000_000);
    },
  });
  await demuxer.load();
  return { parts, configs, keyFrames, frameCount };
}
type Options = { worker?: number; maxFrames?: number; onPart?: (demuxer: VideoPreviewDemuxer, count: number) => void };

async function readVideo(name: string) {
  return new Uint8Array(await readFile(new URL(`../../../localServer/seed/media/${name}`, import.meta.url)));
}

test.each([
  [30, 80, 1],
  [600, 80, 9],
  [600, 40, 16],
])('a video of %d s in %d stills has one every %d s', (duration, maxFrames, step) => {
  expect(getStep(duration, maxFrames)).toBe(step);
});

test.each([
  [1_000_000, 83_968],
  [147_456, 13_312],
  [Number.NaN, 1024],
])('at %d bits a second a block has %d bytes', (bitrate, size) => {
  expect(getFrameBlockSize(bitrate)).toBe(size);
});

test('each worker loads its share of the key frames, and no more than once what it has', async () => {
  const video = await readVideo('tour.mp4');
  const results = await Promise.all([0, 1, 2, 3].map((worker) => demux(video, { worker })));
  const [first, second] = results;
  expect(first.configs).toMatchObject([{ codec: 'avc1.4d001f', codedWidth: 1920, codedHeight: 1080 }]);
  expect(first.keyFrames.slice(0, 3)).toEqual([0, 8, 16]);
  expect(second.keyFrames.slice(0, 3)).toEqual([2, 10, 18]);

  // Each needs the index, which takes two blocks.
  const starts = results.flatMap(({ parts }) => parts.slice(2).map(({ start }) => start));
  expect(starts.every((start) => start % 1024 === 0 && start < video.length)).toBe(true);
  expect(new Set(starts).size).toBe(starts.length);
});

test('a file that came whole with the first block is not asked for again and again', async () => {
  const { parts, frameCount } = await demux(await readVideo('animation.mp4'));
  expect(frameCount).toBeGreaterThan(0);
  expect(parts.length).toBeLessThan(4);
});

test('a damaged file is given up, and a closed preview loads nothing more', async () => {
  const clip = await readVideo('clip.mp4');
  const damaged = await demux(clip.map((byte, index) => (index > 3 ? byte ^ 0x55 : byte)));
  expect(damaged).toMatchObject({ configs: [], frameCount: 0 });
  expect(damaged.parts.length).toBeLessThan(3);

  const closed = await demux(clip, { onPart: (demuxer, count) => count === 2 && demuxer.close() });
  expect(closed.parts).toHaveLength(2);
});
