import { IS_DEBUG } from '../../shared/constants';
import type { NoneToVoid } from '../../shared/schedulers';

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
 * Safari stops a streamed video after its first part unless it has seen the end of the video. So on the first play the
 * video jumps to its last second and back, unless the end has already loaded. `onJump` is called before and after, so
 * that the caller can mute the video in between.
 */
export function applySafariVideoPatch(video: HTMLMediaElement, onJump: NoneToVoid) {
  if (video.dataset.patchedForSafari) return;
  video.dataset.patchedForSafari = 'true';
  video.addEventListener('play', () => video.addEventListener('progress', jumpUnlessLoaded), { once: true });

  function jumpUnlessLoaded() {
    const { buffered, duration } = video;
    if (!buffered.length) return;
    video.removeEventListener('progress', jumpUnlessLoaded);
    if (buffered.end(buffered.length - 1) < duration - 1) jumpToEnd();
  }

  function jumpToEnd() {
    const { currentTime, duration } = video;
    const jump = new AbortController();
    const options = { once: true, signal: jump.signal };
    const finish = () => {
      jump.abort();
      delete video.dataset.patchForSafariInProgress;
      onJump();
    };

    video.dataset.patchForSafariInProgress = 'true';
    onJump();
    video.currentTime = duration - 1;
    video.addEventListener('emptied', finish, options);
    video.addEventListener(
      'progress',
      () => {
        // If the user has moved the video during the jump, it stays there.
        const isMoved = video.currentTime < duration - 2;
        video.currentTime = isMoved ? video.currentTime : currentTime;
        video.addEventListener('seeked', finish, options);
        if (video.paused && !video.dataset.preventPlayAfterPatch) playMediaSafely(video);
      },
      options,
    );
  }
}

/** Players ignore pauses and time changes while `applySafariVideoPatch` moves the video. */
export function isSafariVideoPatchRunning(video: HTMLMediaElement) {
  return Boolean(video.dataset.patchForSafariInProgress);
}
