// Short replacements for what browsers of the last years lack. They have to be
// there before other modules run. `compatibility.js` refuses browsers that lack more.

const urls = URL as { canParse?: typeof URL.canParse };
urls.canParse ??= (url, base) => {
  try {
    return Boolean(new URL(url, base));
  } catch {
    return false;
  }
};

/** Finds nearly all letters with accents, emoji with modifiers and flags. */
const CHARACTER = /(?:\p{RI}{2}|.)(?:[\p{M}\p{Emoji_Modifier}\u{e0020}-\u{e007f}]|\u200d.)*/gsu;

class SimpleSegmenter {
  segment(input: string) {
    const segments = Array.from(input.matchAll(CHARACTER), ({ 0: segment, index }) => ({ segment, index, input }));
    return Object.assign(segments, {
      containing: (place = 0) => segments.findLast(({ index }) => index <= place),
    });
  }
}

const international = Intl as { Segmenter?: unknown };
international.Segmenter ??= SimpleSegmenter;

export {};
