import { BROWSER_IS_SAFARI, PLATFORM_IS_IOS, PLATFORM_IS_MACOS } from '../../framework';

export const STORY_VIDEO_HEVC_TYPE = 'video/mp4; codecs=hvc1.1.6.L63.00';
export const STORY_VIDEO_AVC_TYPE = 'video/mp4; codecs=avc1.64001E';

/** Newer versions of Safari only have `ManagedMediaSource`, which the browser can suspend. */
export function getMediaSourceType(): typeof MediaSource | undefined {
  const { ManagedMediaSource } = globalThis as { ManagedMediaSource?: typeof MediaSource };
  return ManagedMediaSource ?? globalThis.MediaSource;
}

/**
 * On Apple systems, streamed videos start faster if the page passes the data to the player itself. Other
 * systems with the same browser engine don't need this, and never finish the last part of ordinary files.
 */
export function isMediaSourceStreamSupported(type: string) {
  const isSafari = BROWSER_IS_SAFARI && (PLATFORM_IS_MACOS || PLATFORM_IS_IOS);
  return isSafari && Boolean(getMediaSourceType()?.isTypeSupported(type));
}
