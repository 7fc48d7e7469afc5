import { useBlurredCanvas } from '../../../app/hooks/useBlurredCanvas';
import { HAS_CANVAS_FILTER, useLayoutFlags } from '../../../framework';
import { getMessageMediaThumbDataUri } from '../../../global/helpers';
import type { AppMessage } from '../../../shared/types';

/** Gives the ref for a canvas that shows the media of a message before they are there. */
export function useBlurredThumb(
  message: AppMessage,
  isDisabled = false,
  dataUri = getMessageMediaThumbDataUri(message),
) {
  const { isMobile } = useLayoutFlags();
  return useBlurredCanvas(dataUri, isDisabled, isMobile && !HAS_CANVAS_FILTER);
}
