import {
  PLATFORM_IS_MOBILE,
  type Ref,
  useMutatePhaseEffect,
  useStableCallback,
  useState,
  useTranslateFunction,
} from '../../../framework';
import { getActions } from '../../../global';

const NOTICE_DURATION_MS = 8000;

/** Returns whether the browser was unable to play a video. Unless `isQuiet` is set, the user is told so. */
export function useVideoSupportCheck(ref: Ref<HTMLVideoElement | undefined>, isQuiet = false, isDisabled = false) {
  const translate = useTranslateFunction();
  const [isUnsupported, setIsUnsupported] = useState(false);

  const report = useStableCallback(() => {
    setIsUnsupported(true);
    if (isQuiet) return;
    const message = translate(PLATFORM_IS_MOBILE ? 'Video.Unsupported.Mobile' : 'Video.Unsupported.Desktop');
    getActions().showNotification({ message, duration: NOTICE_DURATION_MS });
  });

  // This doesn't wait for a deferred effect, since a local file may have failed by then.
  useMutatePhaseEffect(() => {
    const video = ref.current;
    if (isDisabled || !video) return undefined;

    const check = () => {
      if (!canBePlayed(video)) report();
    };
    // If there are several sources, each reports its own error. Only the last one counts.
    const checkSource = ({ target }: Event) => {
      if (target === video) check();
      else if (target === video.querySelector('source:last-of-type')) report();
    };
    // A local file may have failed before the listeners were added.
    check();
    video.addEventListener('error', checkSource, true);
    video.addEventListener('canplay', check);
    return () => {
      video.removeEventListener('error', checkSource, true);
      video.removeEventListener('canplay', check);
    };
  }, [ref, isDisabled]);

  return isUnsupported;
}

function canBePlayed({ error, readyState, videoWidth, videoHeight }: HTMLVideoElement) {
  if (error) return error.code !== MediaError.MEDIA_ERR_DECODE && error.code !== MediaError.MEDIA_ERR_SRC_NOT_SUPPORTED;
  // For some videos, browsers only play the sound. These have no width and height.
  return readyState < HTMLMediaElement.HAVE_FUTURE_DATA || Boolean(videoWidth && videoHeight);
}
