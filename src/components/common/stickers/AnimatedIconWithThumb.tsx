import Vexel, {
  memo,
  useDelayedCall,
  useOpenClassNames,
  useRerender,
  useStableCallback,
  useState,
} from '../../../framework';
import { joinClassNames } from '../../../shared/classNames';
import AnimatedIcon, { type AnimatedIconProps } from './AnimatedIcon';
import './AnimatedIconWithThumb.scss';

type OwnProps = AnimatedIconProps & {
  /** A still picture of the animation. */
  previewUrl?: string;
  /** A tiny picture that is at hand. */
  thumbDataUri?: string;
};

const IMAGES_CLOSE_MS = 300;

// What the page has shown before is still decoded: it need not fade in again.
const loadedPreviewUrls = new Set<string>();

/** An animated icon that is never empty, however long its animation takes to load. */
const AnimatedIconWithThumb = ({ previewUrl, thumbDataUri, className, onLoad, ...iconProps }: OwnProps) => {
  const { size } = iconProps;
  const rerender = useRerender();
  const [isAnimationShown, setIsAnimationShown] = useState(false);
  const [areImagesGone, setAreImagesGone] = useState(false);

  const thumbClassNames = useOpenClassNames(thumbDataUri && !isAnimationShown);
  const previewClassNames = useOpenClassNames(previewUrl && loadedPreviewUrls.has(previewUrl) && !isAnimationShown);

  const handlePreviewLoad = useStableCallback(() => {
    loadedPreviewUrls.add(previewUrl!);
    rerender();
  });

  const handleAnimationLoad = useStableCallback(() => {
    setIsAnimationShown(true);
    onLoad?.();
  });

  useDelayedCall(() => setAreImagesGone(true), isAnimationShown ? IMAGES_CLOSE_MS : undefined);

  return (
    <div
      className={joinClassNames('AnimatedIconWithThumb', className)}
      style={size !== undefined ? `width: ${size}px; height: ${size}px` : undefined}
    >
      {thumbDataUri && !areImagesGone && (
        <img src={thumbDataUri} className={thumbClassNames} alt="" draggable={false} />
      )}
      {previewUrl && !areImagesGone && (
        <img src={previewUrl} className={previewClassNames} alt="" draggable={false} onLoad={handlePreviewLoad} />
      )}
      <AnimatedIcon {...iconProps} onLoad={handleAnimationLoad} />
    </div>
  );
};

export default memo(AnimatedIconWithThumb);
