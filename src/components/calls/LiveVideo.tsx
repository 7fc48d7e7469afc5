/*
 * Plays a live stream in a muted video element. An effect sets srcObject, as markup has no
 * attribute for a stream, and clears it when the stream changes or the component goes.
 */
import Vexel, { memo, playMediaSafely, type Ref, useMutatePhaseEffect, usePersistentRef } from '../../framework';

type OwnProps = {
  ref?: Ref<HTMLVideoElement | undefined>;
  stream?: MediaStream;
  className?: string;
  onCanPlay?: () => void;
};

/** Shows the camera or screen of a participant. The sound is played elsewhere. */
const LiveVideo = ({ ref, stream, className, onCanPlay }: OwnProps) => {
  const ownRef = usePersistentRef<HTMLVideoElement>();
  const videoRef = ref ?? ownRef;

  useMutatePhaseEffect(() => {
    const video = videoRef.current!;
    video.srcObject = stream ?? null;
    if (stream) playMediaSafely(video);
    return () => {
      // Uses the element found at the start, since the ref may already be empty.
      video.srcObject = null;
    };
  }, [stream]);

  return (
    <video
      ref={videoRef}
      className={className}
      autoPlay
      muted
      playsInline
      disablePictureInPicture
      onCanPlay={onCanPlay}
    />
  );
};

export default memo(LiveVideo);
