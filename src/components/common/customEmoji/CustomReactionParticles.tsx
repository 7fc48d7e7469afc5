/*
 * Sends copies of a custom emoji along random paths, which the stylesheet receives as custom
 * properties. Lottie emoji are drawn by `CustomEmojiView`, others as a plain image of their
 * preview. The particles start together, and the first one alone reports the end, so that
 * `onEnded` isn't called once for each.
 */
import Vexel, { HAS_OFFSET_ROTATE, memo, useMediaHashUrl, useMemo } from '../../../framework';
import { getStickerMediaHash } from '../../../global/helpers';
import type { AppSticker } from '../../../shared/types';
import CustomEmojiView from './CustomEmojiView';
import './CustomReactionParticles.scss';

type OwnProps = {
  customEmoji: AppSticker;
  /** In px. */
  size: number;
  onEnded: () => void;
};

/**
 * With 0, the container stays empty.
 */
const PARTICLE_COUNT = HAS_OFFSET_ROTATE ? 7 : 0;

/** Copies of a custom emoji that fly up around it and fall down. */
const CustomReactionParticles = ({ customEmoji, size, onEnded }: OwnProps) => {
  const { id, isLottie } = customEmoji;
  const previewUrl = useMediaHashUrl(getStickerMediaHash(id), isLottie);
  // The paths are random, so they're kept until the size changes. Otherwise each render would move
  // the particles to other paths in mid-flight.
  const paths = useMemo(() => Array.from({ length: PARTICLE_COUNT }, () => makeFlightPath(size)), [size]);

  // A still emoji waits for its preview, so that no empty particles fly.
  if (!isLottie && !previewUrl) return undefined;
  return (
    <div className="CustomReactionParticles" style={`--particle-size: ${size}px`}>
      {paths.map((path, index) => (
        <div
          className="particle"
          style={`--offset-path: path('${path}')`}
          onAnimationEnd={index === 0 ? onEnded : undefined}
        >
          {isLottie ? (
            <CustomEmojiView documentId={id} size={size} withSharedAnimation />
          ) : (
            <img src={previewUrl} alt="" draggable={false} />
          )}
        </div>
      ))}
    </div>
  );
};

/** Returns a path that goes up to one side and ends below its start. */
function makeFlightPath(size: number) {
  const side = Math.random() > 0.5 ? 1 : -1;
  // For a size of 20, the particle lands 10 to 70 px to the side and, by the next line, 20 to 100
  // px below its start.
  const x = side * (size / 2 + Math.random() * 3 * size);
  const y = size + Math.random() * 4 * size;
  // The first control point is the start itself, and the second lies above the end, which bends
  // the curve upwards first. With a size of 20 and a `y` of 60, it's at -80, and the path ends at
  // 60.
  return `M 0 0 C 0 0 ${x} ${-y - size} ${x} ${y}`;
}

export default memo(CustomReactionParticles);
