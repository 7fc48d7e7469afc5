import { rangeChunkStream } from '../../../app/media/rangeChunkStream';
import { getMediaSourceType, isMediaSourceStreamSupported } from '../../../app/media/storyVideo';
import { queueMutateTask, type Ref, useDeferredEffect, useState } from '../../../framework';
import { IS_DEBUG } from '../../../shared/constants';
import type { NoneToVoid } from '../../../shared/schedulers';

const FADE_DELAY_MS = 100;

/**
 * Streams the file into the video element in browsers where playback starts sooner that
 * way. Returns whether it does. Otherwise, the element must have sources of its own.
 */
export function useMediaSourceStream(ref: Ref<HTMLVideoElement | undefined>, url: string | undefined, type: string) {
  const [refusedUrl, setRefusedUrl] = useState<string>();
  const isStreamed = isMediaSourceStreamSupported(type) && refusedUrl !== url;

  useDeferredEffect(() => {
    const video = ref.current;
    return video && url && isStreamed ? streamInto(video, url, type, () => setRefusedUrl(url)) : undefined;
  }, [url, type, isStreamed]);

  return isStreamed;
}

function streamInto(video: HTMLVideoElement, url: string, type: string, onRefused: NoneToVoid) {
  const source = new (getMediaSourceType()!)();
  const sourceUrl = URL.createObjectURL(source);
  const chunks = rangeChunkStream(url);

  async function appendNext(buffer: SourceBuffer) {
    const { value: chunk } = await chunks.next();
    if (source.readyState !== 'open') return;
    if (chunk) tryTo('append buffer', () => buffer.appendBuffer(chunk));
    else if (buffer.buffered.length) tryTo('end stream', () => source.endOfStream());
    // Some files can't be played as a stream, and the browser reports no error for them.
    else onRefused();
  }

  function start() {
    const buffer = source.addSourceBuffer(type);
    buffer.addEventListener('updateend', () => appendNext(buffer));
    buffer.addEventListener('error', onRefused);
    void appendNext(buffer).then(() => reveal(video));
  }

  source.addEventListener('sourceopen', start, { once: true });
  queueMutateTask(() => {
    Object.assign(video.style, { display: 'none', opacity: '0' });
    video.src = sourceUrl;
  });

  return () =>
    queueMutateTask(() => {
      source.removeEventListener('sourceopen', start);
      if (source.readyState === 'open') tryTo('end stream', () => source.endOfStream());
      video.pause();
      video.removeAttribute('src');
      video.load();
      URL.revokeObjectURL(sourceUrl);
    });
}

/** The video stays invisible for a moment, because the first frame of a new stream flickers. */
function reveal(video: HTMLVideoElement) {
  queueMutateTask(() => {
    video.style.display = 'block';
  });
  setTimeout(() => {
    queueMutateTask(() => {
      video.style.opacity = '1';
    });
  }, FADE_DELAY_MS);
}

function tryTo(name: string, run: () => void) {
  try {
    run();
  } catch (error) {
    if (IS_DEBUG) console.warn(`[Stream] failed to ${name}`, error);
  }
}
