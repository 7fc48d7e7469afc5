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

/** Whether the browser turned out to be unable to play a video. It says so to the user unless it is to keep quiet. */
export function useVideoSupportCheck(ref: Ref<HTMLVideoElement | undefined>, isQuiet = false, isDisabled = false) {
  const translate = useTranslateFunction();
  const [isUnsupported, setIsUnsupported] = useState(false);

  const report = useStableCallback(() => {
    setIsUnsupported(true);
    if (isQuiet) return;
    const message = translate(PLATFORM_IS_MOBILE ? 'Video.Unsupported.Mobile' : 'Video.Unsupported.Desktop');
    getActions().showNotification({ message, duration: NOTICE_DURATION_MS });
  });

  // A source on this device has failed before a deferred effect would listen.
  useMutatePhaseEffect(() => {
    const video = ref.current;
    if (isDisabled || !video) return undefined;

    const check = () => {
      if (!canBePlayed(video)) report();
    };
    // Where there are several sources to choose from, each tells for itself that it can't be played.
    const checkSource = ({ target }: Event) => {
      if (target === video) check();
      else if (target === video.querySelector('source:last-of-type')) report();
    };
    // What is on this device may have failed by now.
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
  // The sound of some videos can be played without their picture.
  return readyState < HTMLMediaElement.HAVE_FUTURE_DATA || Boolean(videoWidth && videoHeight);
}
