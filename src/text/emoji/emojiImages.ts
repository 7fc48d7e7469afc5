import { HAS_NATIVE_EMOJI, queueMutateTask } from '../../framework';
import { EMOJI_REGEX } from '../../shared/emoji/emojiRegex.generated';
import { fixNonStandardEmoji } from '../../shared/emoji/fixNonStandardEmoji';
import { memoizeByArgs } from '../../shared/memoize';
import { cutAtMatches } from '../cutAtMatches';

const VARIATION_SELECTORS = /\uFE0F/g;
const ZERO_WIDTH_JOINER = '\u200D';
// A quick check that spares most texts the much slower search for emoji.
const NON_ASCII = /[^\0-\x7F]/;
const DRAWN_TEXT = 'data:image/svg+xml,';

/** Images that have been on the page before. They are in the browser's cache, so they don't fade in again. */
export const loadedEmojiPaths = new Set<string>();

export function removeVariationSelectors(text: string) {
  return text.includes(ZERO_WIDTH_JOINER) ? text : text.replace(VARIATION_SELECTORS, '');
}

/** Returns an empty name for texts without visible characters, such as a lone variation selector. */
export const emojiToImageName = memoizeByArgs((emoji: string) => {
  const codePoints = Array.from(removeVariationSelectors(emoji), (character) => character.codePointAt(0)!);
  return codePoints
    .filter((codePoint) => codePoints.length === 1 || !isSurrogate(codePoint))
    .map((codePoint) => codePoint.toString(16).padStart(4, '0'))
    .join('-');
});

/**
 * Splits the text at its emoji, and replaces each by its image.
 * Where the system draws emoji itself, the text stays whole.
 */
export function replaceEmoji<Image>(
  text: string,
  makeImage: (emoji: string, path: string) => Image,
  size: 64 | 160 = 64,
): (string | Image)[] {
  if (HAS_NATIVE_EMOJI || !NON_ASCII.test(text)) return [text];

  return cutAtMatches(fixNonStandardEmoji(text), EMOJI_REGEX, (emoji) => {
    const name = emojiToImageName(emoji);
    return name ? makeImage(emoji, `./img-apple-${size}/${name}.png`) : emoji;
  });
}

export function handleEmojiLoad({ currentTarget }: { readonly currentTarget: HTMLImageElement }) {
  if (!currentTarget.src.startsWith(DRAWN_TEXT)) loadedEmojiPaths.add(currentTarget.dataset.path!);
  queueMutateTask(() => currentTarget.classList.add('open'));
}

/** If the image of an emoji can't be loaded, shows the emoji of the system, as a picture of the same size. */
export function handleEmojiError({ currentTarget }: { readonly currentTarget: HTMLImageElement }) {
  const text = `<text x="10" y="16" font-size="16" text-anchor="middle">${currentTarget.alt}</text>`;
  const svg = `<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 20 20">${text}</svg>`;
  queueMutateTask(() => {
    currentTarget.src = DRAWN_TEXT + encodeURIComponent(svg);
  });
}

/** Tells whether the image couldn't be loaded, even if the emoji of the system is shown instead. */
export function isEmojiMissing({ complete, naturalWidth, src }: HTMLImageElement) {
  return src.startsWith(DRAWN_TEXT) || (complete && !naturalWidth);
}

function isSurrogate(codePoint: number) {
  return codePoint >= 0xd800 && codePoint <= 0xdfff;
}
