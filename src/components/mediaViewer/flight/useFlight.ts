import { type Ref, type Size, useEffectWithPrevious } from '../../../framework';
import type { MediaViewerOrigin } from '../../../shared/enums';
import { flyIn, flyOut } from '../../common/flight/flyingPicture';
import { getShownSize } from '../item/describeMedia';
import type { ViewedMedia } from '../item/useViewedMedia';
import { findSource } from './findSource';

type Options = {
  isOpen: boolean;
  /** The viewer is hidden while its video plays in picture-in-picture. */
  isHidden?: boolean;
  isAnimated: boolean;
  origin?: MediaViewerOrigin;
  shownIdRef: Ref<number>;
  media: ViewedMedia;
};

const PICTURE_SELECTOR = '#MediaViewer .MediaViewerSlide.active :is(.photo img, .VideoPlayer)';

/** Animates a picture from the clicked element into the viewer, and back when the viewer closes. */
export function useFlight({ isOpen, isHidden = false, isAnimated, origin, shownIdRef, media }: Options) {
  const isShown = isOpen && !isHidden;

  useEffectWithPrevious(
    ([wasShown, wasOpen, previousOrigin, previousId]) => {
      if (!isAnimated || isShown === Boolean(wasShown)) return;

      const mediaId = shownIdRef.current;
      if (isShown) {
        // The viewer returns from picture-in-picture, so there is no animation.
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
