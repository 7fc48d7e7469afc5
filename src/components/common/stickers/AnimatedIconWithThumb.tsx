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
  /** The URL of a static picture of the animation. */
  previewUrl?: string;
  /** A tiny preview that doesn't have to be loaded. */
  thumbDataUri?: string;
};

const IMAGES_CLOSE_MS = 300;

// Previews that the page has already shown are still decoded, so they aren't faded in again.
const loadedPreviewUrls = new Set<string>();

/** An animated icon with a preview, which is shown until the animation has loaded. */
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
