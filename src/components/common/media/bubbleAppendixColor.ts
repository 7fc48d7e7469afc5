import { isCanvasReadable } from '../../../framework';
import type { ThemeKey } from '../../../global/types';

const BUBBLE_COLORS: Record<ThemeKey, { own: string; other: string }> = {
  light: { own: 'rgb(238,255,222)', other: 'rgb(255,255,255)' },
  dark: { own: 'rgb(135,116,225)', other: 'rgb(33,33,33)' },
};

/**
 * Returns the colour for the tail of a bubble: that of the photo's corner, or that of the bubble.
 * @param shownRatio the ratio of width to height of the visible part in the middle of the photo; without it, the whole
 * photo is visible
 */
export async function bubbleAppendixColor(
  imageUrl: string,
  isOwn: boolean,
  shouldUseThemeColor?: boolean,
  theme: ThemeKey = 'light',
  shownRatio?: number,
) {
  if (shouldUseThemeColor || !isCanvasReadable()) return BUBBLE_COLORS[theme][isOwn ? 'own' : 'other'];

  const image = new Image();
  image.crossOrigin = 'anonymous';
  image.src = imageUrl;
  await image.decode();

  const { naturalWidth, naturalHeight } = image;
  const ratio = shownRatio ?? naturalWidth / naturalHeight;
  const hiddenAtSide = Math.max(0, Math.floor((naturalWidth - naturalHeight * ratio) / 2));
  const hiddenBelow = Math.max(0, Math.floor((naturalHeight - naturalWidth / ratio) / 2));

  // Only this pixel is drawn, since a canvas with the size of the photo would need several megabytes.
  const context = new OffscreenCanvas(1, 1).getContext('2d')!;
  const x = isOwn ? naturalWidth - 1 - hiddenAtSide : hiddenAtSide;
  context.drawImage(image, x, naturalHeight - 1 - hiddenBelow, 1, 1, 0, 0, 1, 1);
  const [red, green, blue, alpha] = context.getImageData(0, 0, 1, 1).data;
  return `rgba(${[red, green, blue, alpha / 255].join(',')})`;
}
