import { IS_DEBUG } from '../../shared/constants';

export function isMediaPlaying(element: HTMLMediaElement) {
  return (
    element.currentTime > 0 &&
    !element.paused &&
    !element.ended &&
    element.readyState > HTMLMediaElement.HAVE_CURRENT_DATA
  );
}

/** Browsers refuse to play before the user has touched the page; that is no error of ours. */
export function playMediaSafely(element: HTMLMediaElement) {
  element.play().catch((error) => {
    if (IS_DEBUG) console.warn(error, element);
  });
}

/**
 * Safari stops a streamed video after its first part unless it has seen the end of it. On the first play the
 * video therefore jumps to its last second and back.
 */
export function applySafariVideoPatch(video: HTMLMediaElement) {
  if (video.dataset.patchedForSafari) return;
  video.dataset.patchedForSafari = 'true';

  video.addEventListener(
    'play',
    () => {
      const userTime = video.currentTime;
      video.dataset.patchForSafariInProgress = 'true';

      function jumpToEnd() {
        if (!video.buffered.length) return;
        video.removeEventListener('progress', jumpToEnd);
        video.currentTime = video.duration - 1;
        video.addEventListener('progress', () => returnToUserTime(userTime), { once: true });
      }
      video.addEventListener('progress', jumpToEnd);
    },
    { once: true },
  );

  function returnToUserTime(userTime: number) {
    delete video.dataset.patchForSafariInProgress;
    video.currentTime = userTime;
    if (video.paused && !video.dataset.preventPlayAfterPatch) playMediaSafely(video);
  }
}

/** Players ignore the pauses and time changes of the patch. */
export function isSafariVideoPatchRunning(video: HTMLMediaElement) {
  return Boolean(video.dataset.patchForSafariInProgress);
}
