import Vexel, { memo, useMediaReleaseOnUnmount, usePersistentRef } from '../../../framework';
import type { AppDimensions } from '../../../shared/types';

type OwnProps = {
  url?: string;
  isGif?: boolean;
  posterUrl?: string;
  posterSize: AppDimensions;
  /** From 0 to 1. */
  loadProgress: number;
  /** In bytes. */
  fileSize: number;
  isMediaViewerOpen: boolean;
  /** The slide is on its way out. */
  noPlay?: boolean;
  volume: number;
  isMuted: boolean;
  playbackRate: number;
  isProtected?: boolean;
  isForceMobileVersion?: boolean;
  /** It stands for a photo, and photos close when they are clicked. */
  shouldCloseOnClick?: boolean;
  /** The click belongs to a drag. */
  isClickDisabled?: boolean;
  isPreviewDisabled?: boolean;
  onClose: () => void;
};

const VideoPlayer = ({ url, isGif, posterUrl, posterSize, noPlay, isMediaViewerOpen }: OwnProps) => {
  const videoRef = usePersistentRef<HTMLVideoElement>();
  useMediaReleaseOnUnmount(videoRef, []);

  return (
    <div className="VideoPlayer" style={`width: ${posterSize.width}px; height: ${posterSize.height}px`}>
      <video
        ref={videoRef}
        src={url}
        poster={posterUrl}
        controls={!isGif}
        autoPlay={!noPlay && isMediaViewerOpen}
        loop={isGif}
        muted={isGif}
        playsInline
      />
    </div>
  );
};

export default memo(VideoPlayer);
