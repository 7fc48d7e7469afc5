import { useBlurredCanvas } from '../../../app/hooks/useBlurredCanvas';
import { HAS_CANVAS_FILTER, useLayoutFlags } from '../../../framework';
import { getMessageMediaThumbDataUri } from '../../../global/helpers';
import type { AppMessage } from '../../../shared/types';

/** Returns the ref for a canvas that shows a blurred preview until the media have loaded. */
export function useBlurredThumb(
  message: AppMessage,
  isDisabled = false,
  dataUri = getMessageMediaThumbDataUri(message),
) {
  const { isMobile } = useLayoutFlags();
  return useBlurredCanvas(dataUri, isDisabled, isMobile && !HAS_CANVAS_FILTER);
}
