/*
 * Derives the three sources of an animated icon from one sticker: an inline thumbnail, a static
 * preview and the animation itself. The last two are looked up by media hash.
 */
import { useThumbnailDataUri } from '../../../app/hooks/useThumbnailDataUri';
import Vexel, { memo, useMediaHashUrl } from '../../../framework';
import { getStickerMediaHash } from '../../../global/helpers';
import type { AppSticker } from '../../../shared/types';
import type { AnimatedIconProps } from './AnimatedIcon';
import AnimatedIconWithThumb from './AnimatedIconWithThumb';

type OwnProps = Omit<AnimatedIconProps, 'vxsUrl'> & {
  sticker: AppSticker;
  /** Shows the sticker only if it's already loaded. */
  noLoad?: boolean;
  /** Loads the static preview even if `noLoad` is set. */
  forcePreview?: boolean;
};

/**
 * With `noLoad`, neither file is requested; adding `forcePreview` lifts this for the preview
 * alone, and the animation stays unrequested.
 */
const StickerIcon = ({ sticker, noLoad, forcePreview, ...iconProps }: OwnProps) => (
  <AnimatedIconWithThumb
    {...iconProps}
    thumbDataUri={useThumbnailDataUri(sticker)}
    previewUrl={useMediaHashUrl(getStickerMediaHash(sticker.id), noLoad && !forcePreview)}
    vxsUrl={useMediaHashUrl(`sticker${sticker.id}`, noLoad)}
  />
);

export default memo(StickerIcon);
