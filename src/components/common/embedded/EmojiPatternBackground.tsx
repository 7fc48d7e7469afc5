/*
 * Draws a pattern from copies of one custom emoji on a canvas that fills in behind other content.
 * The preview image, the text colour and the emoji's details arrive separately, and a change in
 * any of them draws the pattern again. So does a change in the size of the container.
 */
import Vexel, {
  loadImageElement,
  memo,
  queueMutateTask,
  useComputedColor,
  useDeferredEffect,
  useMediaHashUrl,
  usePersistentRef,
  usePixelRatio,
  useSharedResizeObserver,
  useStableCallback,
  useState,
  useTranslateFunction,
} from '../../../framework';
import { getStickerMediaHash } from '../../../global/helpers';
import { joinClassNames } from '../../../shared/classNames';
import type { AppDimensions } from '../../../shared/types';
import { useCustomEmoji } from '../customEmoji/useCustomEmoji';
import { drawEmojiPattern } from './drawEmojiPattern';
import './EmojiPatternBackground.scss';

type OwnProps = { emojiDocumentId: string; className?: string };

/** Shows copies of the custom emoji that a person has chosen as their background pattern. */
const EmojiPatternBackground = ({ emojiDocumentId, className }: OwnProps) => {
  const containerRef = usePersistentRef<HTMLDivElement>();
  const canvasRef = usePersistentRef<HTMLCanvasElement>();
  const { isRtl } = useTranslateFunction();
  const pixelRatio = usePixelRatio();
  const color = useComputedColor(containerRef);
  const { customEmoji } = useCustomEmoji(emojiDocumentId);

  // The pattern uses the still preview, even for an animated emoji.
  const previewUrl = useMediaHashUrl(getStickerMediaHash(emojiDocumentId));
  const [image, setImage] = useState<HTMLImageElement | undefined>(undefined);
  useDeferredEffect(() => {
    // If the emoji can't be loaded, the background stays plain.
    if (previewUrl) loadImageElement(previewUrl).then(setImage, () => {});
  }, [previewUrl]);

  const draw = useStableCallback((size: AppDimensions) => {
    const canvas = canvasRef.current;
    // Until the image and the colour are both known there is nothing to draw, and the effect below
    // tries again when they change.
    if (!canvas || !image || !color) return;
    queueMutateTask(() =>
      drawEmojiPattern(canvas, { image, color, isRtl, pixelRatio, size, isAnimated: customEmoji?.isLottie }),
    );
  });

  // Passes the new size along, so the container needn't be measured again.
  useSharedResizeObserver(containerRef, ({ contentRect }) => draw(contentRect));
  // These changes don't resize the container, so the observer wouldn't report them and the size is
  // read here.
  useDeferredEffect(() => {
    const { clientWidth: width, clientHeight: height } = containerRef.current!;
    draw({ width, height });
  }, [image, color, isRtl, pixelRatio, customEmoji]);

  return (
    <div ref={containerRef} className={joinClassNames('EmojiPatternBackground', className)}>
      <canvas ref={canvasRef} />
    </div>
  );
};

export default memo(EmojiPatternBackground);
