import { PLATFORM_IS_IOS, scaleWithText } from '../../framework';

/** iOS zooms the page if the text of a focused input is smaller than this. */
const MIN_COMPOSER_TEXT_SIZE = PLATFORM_IS_IOS ? 16 : 15;
const META_HEIGHT_TO_TEXT_SIZE = 1.3125;

/** Has to be called in the mutate phase. The size is in px, before scaling by the browser's text size. */
export function applyMessageTextSize(size: number) {
  const { documentElement: root } = document;
  root.style.setProperty('--composer-text-size', `${scaleWithText(Math.max(size, MIN_COMPOSER_TEXT_SIZE))}px`);
  root.style.setProperty('--message-meta-height', `${Math.floor(scaleWithText(size) * META_HEIGHT_TO_TEXT_SIZE)}px`);
  root.style.setProperty('--message-text-size', `${scaleWithText(size)}px`);
  root.setAttribute('data-message-text-size', String(size));
}
