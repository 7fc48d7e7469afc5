import {
  PLATFORM_IS_MOBILE,
  type Ref,
  useDeferredEffect,
  useStableCallback,
  useState,
  useTranslateFunction,
} from '../../../../framework';
import { getActions } from '../../../../global';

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

  useDeferredEffect(() => {
    const video = ref.current;
    if (isDisabled || !video) return undefined;

    function handleError() {
      const code = video!.error?.code;
      if (code === MediaError.MEDIA_ERR_DECODE || code === MediaError.MEDIA_ERR_SRC_NOT_SUPPORTED) report();
    }
    // The sound of some videos can be played without their picture.
    function handleCanPlay() {
      if (!video!.videoWidth || !video!.videoHeight) report();
    }

    video.addEventListener('error', handleError);
    video.addEventListener('canplay', handleCanPlay);
    return () => {
      video.removeEventListener('error', handleError);
      video.removeEventListener('canplay', handleCanPlay);
    };
  }, [ref, isDisabled]);

  return isUnsupported;
}
