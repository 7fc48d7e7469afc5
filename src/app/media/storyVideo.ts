import { BROWSER_IS_SAFARI } from '../../framework';

export const STORY_VIDEO_HEVC_TYPE = 'video/mp4; codecs=hvc1.1.6.L63.00';
export const STORY_VIDEO_AVC_TYPE = 'video/mp4; codecs=avc1.64001E';

/** Newer Safari has only a kind that it may put to rest by itself. */
export function getMediaSourceType(): typeof MediaSource | undefined {
  const { ManagedMediaSource } = globalThis as { ManagedMediaSource?: typeof MediaSource };
  return ManagedMediaSource ?? globalThis.MediaSource;
}

/** Safari starts a streamed video late. It is quicker when the page hands over the pieces. */
export function isMediaSourceStreamSupported(type: string) {
  return BROWSER_IS_SAFARI && Boolean(getMediaSourceType()?.isTypeSupported(type));
}
