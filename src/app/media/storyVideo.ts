import { BROWSER_IS_SAFARI, PLATFORM_IS_IOS, PLATFORM_IS_MACOS } from '../../framework';

export const STORY_VIDEO_HEVC_TYPE = 'video/mp4; codecs=hvc1.1.6.L63.00';
export const STORY_VIDEO_AVC_TYPE = 'video/mp4; codecs=avc1.64001E';

/** Newer Safari has only a kind that it may put to rest by itself. */
export function getMediaSourceType(): typeof MediaSource | undefined {
  const { ManagedMediaSource } = globalThis as { ManagedMediaSource?: typeof MediaSource };
  return ManagedMediaSource ?? globalThis.MediaSource;
}

/**
 * Safari starts a streamed video late. It is quicker when the page hands over the pieces. The browsers with its engine
 * on other systems aren't late, and never finish with the last piece of an ordinary file.
 */
export function isMediaSourceStreamSupported(type: string) {
  const isSafari = BROWSER_IS_SAFARI && (PLATFORM_IS_MACOS || PLATFORM_IS_IOS);
  return isSafari && Boolean(getMediaSourceType()?.isTypeSupported(type));
}
