import Vexel, { attachKeyHandlers, memo, useDeferredEffect, useStableCallback } from '../../../framework';
import type { ItemAddress } from '../item/selectViewedItem';
import MediaViewerContent from './MediaViewerContent';
import './MediaViewerSlides.scss';

type OwnProps = ItemAddress & {
  isOpen: boolean;
  isHidden?: boolean;
  withAnimation: boolean;
  getMediaId: (fromId: number | undefined, direction: -1 | 1) => number | undefined;
  selectMedia: (mediaId: number) => void;
  onClose: () => void;
  onFooterClick: () => void;
};

const MediaViewerSlides = ({ isOpen, isHidden, getMediaId, selectMedia, ...contentProps }: OwnProps) => {
  const page = useStableCallback((direction: -1 | 1) => {
    const id = getMediaId(contentProps.mediaId, direction);
    if (id !== undefined) selectMedia(id);
  });
  useDeferredEffect(
    () => (isOpen ? attachKeyHandlers({ onLeft: () => page(-1), onRight: () => page(1) }) : undefined),
    [isOpen],
  );

  return (
    <div className="MediaViewerSlides">
      <div className="MediaViewerSlide active">
        <MediaViewerContent {...contentProps} isActive={isOpen && !isHidden} />
      </div>
    </div>
  );
};

export default memo(MediaViewerSlides);
