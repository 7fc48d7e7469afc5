import { type Ref, type Size, useEffectWithPrevious } from '../../../framework';
import type { MediaViewerOrigin } from '../../../shared/enums';
import { flyIn, flyOut } from '../../common/flight/flyingPicture';
import { getShownSize } from '../item/describeMedia';
import type { ViewedMedia } from '../item/useViewedMedia';
import { findSource } from './findSource';

type Options = {
  isOpen: boolean;
  /** Its video plays in a window of its own. */
  isHidden?: boolean;
  isAnimated: boolean;
  origin?: MediaViewerOrigin;
  shownIdRef: Ref<number>;
  media: ViewedMedia;
};

const PICTURE_SELECTOR = '#MediaViewer .MediaViewerSlide.active :is(.photo img, .VideoPlayer)';

/** Pictures come from where they were pressed, and go back when the viewer closes. */
export function useFlight({ isOpen, isHidden = false, isAnimated, origin, shownIdRef, media }: Options) {
  const isShown = isOpen && !isHidden;

  useEffectWithPrevious(
    ([wasShown, wasOpen, previousOrigin, previousId]) => {
      if (!isAnimated || isShown === Boolean(wasShown)) return;

      const mediaId = shownIdRef.current;
      if (isShown) {
        // It has only been away, in a window of its own.
        if (wasOpen && mediaId === previousId) return;
        const source = findSource({ origin, mediaId });
        if (source) flyIn(source, getMiddleBox(getShownSize(media)), media.imageUrl);
      } else if (!isOpen) {
        const picture = document.querySelector<HTMLElement>(PICTURE_SELECTOR);
        if (picture) flyOut(findSource({ origin: previousOrigin, mediaId }), picture);
      }
    },
    [isShown, isOpen, origin, shownIdRef.current],
  );
}

function getMiddleBox({ width, height }: Size) {
  const viewer = document.getElementById('MediaViewer')!;
  const top = viewer.offsetTop + (viewer.clientHeight - height) / 2;
  return { width, height, left: (viewer.clientWidth - width) / 2, top };
}
