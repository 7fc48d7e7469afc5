import { REM } from '../../../framework';
import type { AppDimensions } from '../../../shared/types';

/** Positions in px, from the end of the line and from the top. */
const COPIES = [
  { inline: 22, block: 38, opacity: 0.35, scale: 0.75 },
  { inline: 32, block: 12, opacity: 0.3, scale: 1 },
  { inline: 60, block: 22, opacity: 0.25, scale: 0.75 },
  { inline: 75, block: 44, opacity: 0.25, scale: 1 },
  { inline: 75, block: 2, opacity: 0.2, scale: 0.625 },
  { inline: 95, block: 18, opacity: 0.2, scale: 1 },
  { inline: 115, block: 38, opacity: 0.2, scale: 0.625 },
  { inline: 125, block: 12, opacity: 0.1, scale: 0.75 },
];

type Pattern = {
  image: CanvasImageSource;
  /** In the form #rrggbb. */
  color: string;
  isRtl?: boolean;
  /** Outlines of animated emoji are thinner, so they get a stronger colour. */
  isAnimated?: boolean;
  pixelRatio: number;
  size: AppDimensions;
};

export function drawEmojiPattern(canvas: HTMLCanvasElement, pattern: Pattern) {
  const { image, color, isRtl, isAnimated, pixelRatio, size } = pattern;
  // Setting the size also clears the canvas.
  canvas.width = Math.round(size.width * pixelRatio);
  canvas.height = Math.round(size.height * pixelRatio);
  canvas.style.width = `${size.width}px`;
  canvas.style.height = `${size.height}px`;

  const context = canvas.getContext('2d')!;
  context.scale(pixelRatio, pixelRatio);
  for (const { inline, block, opacity, scale } of COPIES) {
    const side = REM * scale;
    const x = isRtl ? inline : size.width - inline;
    context.globalAlpha = opacity;
    context.drawImage(image, x - side / 2, block - side / 2, side, side);
  }

  context.globalAlpha = 1;
  context.globalCompositeOperation = 'source-atop';
  context.fillStyle = `${color}${isAnimated ? 'ff' : 'bb'}`;
  context.fillRect(0, 0, size.width, size.height);
}
