/*
 * Moves a video into picture-in-picture and tracks whether it is there. An effect on mount checks
 * the support and listens to the element. Its events, not the call to enter, change the state, so
 * leaving by the browser's own buttons is noticed as well. applyChange then informs the component,
 * the shared signal and the viewer.
 */
import {
  IS_INSTALLED_APP,
  IS_YA_BROWSER,
  PLATFORM_IS_IOS,
  playMediaSafely,
  type Ref,
  useDeferredEffect,
  useStableCallback,
  useState,
} from '../../../framework';
import { getActions } from '../../../global';
import { IS_DEBUG } from '../../../shared/constants';
import { setIsPictureInPicture } from './videoControls';

/** Some browsers only support picture-in-picture by these properties. */
type PresentableVideo = HTMLVideoElement & {
  webkitPresentationMode?: string;
  webkitSetPresentationMode?: (mode: 'picture-in-picture' | 'inline') => void;
  autoPictureInPicture?: boolean;
};

/** Shows a video in picture-in-picture. During that time, the viewer is hidden, so that the user can read chats. */
export function usePictureInPicture(videoRef: Ref<HTMLVideoElement | undefined>) {
  const [isSupported, setIsSupported] = useState(false);
  const [isActive, setIsActive] = useState(false);

  // The signal is set before the viewer is hidden, so a playback check caused by the hiding
  // already finds it true and doesn't pause the video.
  const applyChange = useStableCallback((isNowActive: boolean) => {
    setIsActive(isNowActive);
    setIsPictureInPicture(isNowActive);
    if (!IS_YA_BROWSER) getActions().setMediaViewerHidden({ isHidden: isNowActive });
  });

  useDeferredEffect(() => {
    const video = videoRef.current as PresentableVideo | undefined;
    if (!video || !canLeavePage(video)) return undefined;

    setIsSupported(true);
    video.autoPictureInPicture = true;
    const listeners = new AbortController();
    const { signal } = listeners;
    video.addEventListener('enterpictureinpicture', () => applyChange(true), { signal });
    video.addEventListener('leavepictureinpicture', () => applyChange(false), { signal });
    video.addEventListener(
      'webkitpresentationmodechanged',
      () => applyChange(video.webkitPresentationMode === 'picture-in-picture'),
      { signal },
    );
    return () => {
      // With the listeners gone, no event can clear the shared signal any more, so it is cleared
      // by hand.
      listeners.abort();
      setIsPictureInPicture(false);
    };
  }, []);

  const enter = useStableCallback(async () => {
    const video = videoRef.current as PresentableVideo;
    // Read before the switch, which may pause the video, so that one the user had paused isn't
    // started afterwards.
    const wasPlaying = !video.paused;
    try {
      if (document.pictureInPictureElement) await document.exitPictureInPicture();
      if (video.webkitSetPresentationMode) video.webkitSetPresentationMode('picture-in-picture');
      else await video.requestPictureInPicture();
    } catch (error) {
      if (IS_DEBUG) console.error('[MV] PictureInPicture Error', error);
    }
    if (wasPlaying) playMediaSafely(video);
  });

  return { isSupported, isActive, enter };
}

function canLeavePage(video: PresentableVideo) {
  if (PLATFORM_IS_IOS && IS_INSTALLED_APP) return false;
  // Browsers without the standard API leave pictureInPictureEnabled undefined, and then the webkit
  // method decides.
  const isStandard = document.pictureInPictureEnabled && !video.disablePictureInPicture;
  return isStandard || Boolean(video.webkitSetPresentationMode);
}
