import type { ThemeKey } from '../../../../global/types';

const BUBBLE_COLORS: Record<ThemeKey, { own: string; other: string }> = {
  light: { own: 'rgb(238,255,222)', other: 'rgb(255,255,255)' },
  dark: { own: 'rgb(135,116,225)', other: 'rgb(33,33,33)' },
};

/** The colour with which the tail of a bubble goes on: that of the photo's corner, or that of the bubble. */
export async function bubbleAppendixColor(
  imageUrl: string,
  isOwn: boolean,
  shouldUseThemeColor?: boolean,
  theme: ThemeKey = 'light',
) {
  if (shouldUseThemeColor) return BUBBLE_COLORS[theme][isOwn ? 'own' : 'other'];

  const image = new Image();
  image.crossOrigin = 'anonymous';
  image.src = imageUrl;
  await image.decode();

  // Only that one pixel: a canvas as large as the photo would cost megabytes.
  const context = new OffscreenCanvas(1, 1).getContext('2d')!;
  const x = isOwn ? image.naturalWidth - 1 : 0;
  context.drawImage(image, x, image.naturalHeight - 1, 1, 1, 0, 0, 1, 1);
  const [red, green, blue, alpha] = context.getImageData(0, 0, 1, 1).data;
  return `rgba(${[red, green, blue, alpha / 255].join(',')})`;
}
