/*
 * Checks that the hook appends the chunks of a stream in order, and that it falls back to
 * `<source>` elements when a stream fails. The media source and the chunk stream are replaced, and
 * `log` records the size of each appended chunk and the end of the stream. The URL passed to
 * `Player` selects the chunks.
 */
import { beforeEach, expect, test, vi } from 'vitest';
import { renderInPage } from '../../../../test/page';
import Vexel, { usePersistentRef } from '../../../framework';
import { useMediaSourceStream } from './useMediaSourceStream';

/**
 * Calls of `vi.mock` are moved above the imports, so what their factories use must be hoisted as
 * well.
 */
const { log, makeSourceType } = vi.hoisted(() => {
  const log: (number | string)[] = [];

  /** Accepts one chunk at a time, like the buffer of the browsers that use this stream. */
  class Buffer extends EventTarget {
    isBusy = false;
    buffered = { length: 0 };

    appendBuffer({ byteLength }: ArrayBuffer) {
      log.push(this.isBusy ? 'too early' : byteLength);
      this.isBusy = true;
      setTimeout(() => {
        this.isBusy = false;
        if (byteLength === 1) this.dispatchEvent(new Event('error'));
        // The size of a chunk decides the outcome: 1 gives an error, 2 is accepted but leaves
        // nothing buffered, and larger chunks make the buffer playable.
        if (byteLength > 2) this.buffered.length = 1;
        this.dispatchEvent(new Event('updateend'));
      });
    }
  }
  const makeSourceType = () =>
    class extends MediaSource {
      override addSourceBuffer() {
        return new Buffer() as unknown as SourceBuffer;
      }

      override endOfStream() {
        log.push('end');
      }
    };
  return { log, makeSourceType };
});

vi.mock('../../../app/media/storyVideo', () => ({
  isMediaSourceStreamSupported: () => true,
  getMediaSourceType: makeSourceType,
}));
vi.mock('../../../app/media/rangeChunkStream', () => ({
  async *rangeChunkStream(url: string) {
    for (const size of { sound: [30, 20, 10], damaged: [1], ordinary: [2] }[url]!) yield new ArrayBuffer(size);
  },
}));

const Player = ({ url }: { url: string }) => {
  const ref = usePersistentRef<HTMLVideoElement>();
  const isStreamed = useMediaSourceStream(ref, url, 'video/mp4');
  return <video ref={ref}>{!isStreamed && <source src="data:video/mp4," />}</video>;
};

beforeEach(() => {
  // Empties the array in place, because the fake classes keep a reference to it.
  log.length = 0;
});

test('the chunks of a video are appended one after the other, up to the end', async () => {
  const video = renderInPage(<Player url="sound" />).querySelector('video')!;
  await expect.poll(() => log).toEqual([30, 20, 10, 'end']);
  await expect.poll(() => video.style.opacity).toBe('1');
  expect(video.src).toMatch(/^blob:/);
});

test.each([
  ['gives an error', 'damaged'],
  ['leaves the player with nothing to show', 'ordinary'],
])('a video that %s as a stream is played from the `<source>` elements', async (_, url) => {
  const video = renderInPage(<Player url={url} />).querySelector('video')!;
  await expect.poll(() => video.querySelector('source')).not.toBeNull();
  // The attribute must go, since a `src` on the element takes precedence over its `<source>`
  // children.
  await expect.poll(() => video.hasAttribute('src')).toBe(false);
});
