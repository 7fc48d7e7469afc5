import { HAS_NATIVE_EMOJI, queueMutateTask } from '../../framework';
import { EMOJI_REGEX } from '../../shared/emoji/emojiRegex.generated';
import { fixNonStandardEmoji } from '../../shared/emoji/fixNonStandardEmoji';
import { memoizeByArgs } from '../../shared/memoize';
import { cutAtMatches } from '../cutAtMatches';

const VARIATION_SELECTORS = /\uFE0F/g;
const ZERO_WIDTH_JOINER = '\u200D';
// Most texts of a chat list are found out by this, which costs a fraction of the search for emoji.
const NON_ASCII = /[^\0-\x7F]/;

/** Images that have been on the page before. They are in the browser's cache and need no fading in. */
export const loadedEmojiPaths = new Set<string>();

export function removeVariationSelectors(text: string) {
  return text.includes(ZERO_WIDTH_JOINER) ? text : text.replace(VARIATION_SELECTORS, '');
}

/** Empty for a text without characters of its own, such as a lone variation selector. */
export const emojiToImageName = memoizeByArgs((emoji: string) => {
  const codePoints = Array.from(removeVariationSelectors(emoji), (character) => character.codePointAt(0)!);
  return codePoints
    .filter((codePoint) => codePoints.length === 1 || !isSurrogate(codePoint))
    .map((codePoint) => codePoint.toString(16).padStart(4, '0'))
    .join('-');
});

/** Replaces the emoji by what stands for them; where the system draws them itself, the text stays as it is. */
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
  loadedEmojiPaths.add(currentTarget.dataset.path!);
  showEmoji(currentTarget);
}

/** What cannot be loaded shows its alternative text. */
export function handleEmojiError({ currentTarget }: { readonly currentTarget: HTMLImageElement }) {
  showEmoji(currentTarget);
}

function showEmoji(image: HTMLImageElement) {
  queueMutateTask(() => image.classList.add('open'));
}

function isSurrogate(codePoint: number) {
  return codePoint >= 0xd800 && codePoint <= 0xdfff;
}
