/*
 * Renders texts whose entities or characters are costly to lay out, and measures the time of each.
 * The runner calls `measure` through `window`. Each sample starts from an empty container, and its
 * text is checked only after the clock stops, so the check adds nothing to the time.
 */
import '../../src/styles/index.scss';
import { renderTextWithEntities } from '../../src/components/common/formattedText/renderTextWithEntities';
import Vexel, { render } from '../../src/framework';
import type { AppFormattedText, AppMessageEntity } from '../../src/shared/types';

const LENGTH = 4096;
const ENTITIES_COUNT = 5000;
const SAMPLES_COUNT = 15;

const words = 'Some words of a usual message, with a link. '.repeat(LENGTH).slice(0, LENGTH);
const makeEntities = (make: (index: number) => object) =>
  Array.from({ length: ENTITIES_COUNT }, (_, index) => make(index) as AppMessageEntity);
const makeLink = (index: number) => ({
  type: 'MessageEntityTextUrl',
  offset: 0,
  length: LENGTH,
  url: `example.org/${index}`,
});

/**
 * `repeat` rounds its count down, so some texts are slightly shorter than 4,096: the one with
 * scripts has 163 × 25 = 4,075 characters. The emoji takes five UTF-16 units, which gives 819 of
 * them.
 */
const TEXTS: Record<string, AppFormattedText> = {
  'A usual text of that length': { text: words, entities: [makeLink(0) as AppMessageEntity] },
  'One entity, 5,000 times': { text: words, entities: makeEntities(() => makeLink(0)) },
  '5,000 addresses for one range': { text: words, entities: makeEntities(makeLink) },
  '5,000 entities that cross each other': {
    text: words,
    entities: makeEntities((index) => ({ type: 'MessageEntityBold', offset: index, length: LENGTH / 2 })),
  },
  'Marks that turn the direction': { text: 'a\u202Eb\u2067'.repeat(LENGTH / 4) },
  'One word': { text: 'w'.repeat(LENGTH) },
  'Text that looks like scripts': { text: '<script>alert(1)</script>'.repeat(LENGTH / 25) },
  'Emoji only': { text: '👩‍🚀'.repeat(LENGTH / 5) },
};

Object.assign(window, { measure });

/** Median milliseconds from a text to its layout, and whether all of the text is shown. */
function measure() {
  const container = document.getElementById('root')!;
  container.style.width = '400px';

  return Object.entries(TEXTS).map(([name, text]) => {
    const times = Array.from({ length: SAMPLES_COUNT }, () => {
      const startedAt = performance.now();
      render(<div>{renderTextWithEntities(text)}</div>, container);
      // Reading the height forces the browser to lay out the page now, within the timed span.
      void container.offsetHeight;
      const time = performance.now() - startedAt;
      const isWhole = readShownText(container) === text.text;
      render(undefined, container);
      // NaN marks a sample with a wrong text, and a single one makes `isWhole` false.
      return isWhole ? time : Number.NaN;
    });
    return { name, milliseconds: times.sort((a, b) => a - b)[SAMPLES_COUNT >> 1], isWhole: !times.some(Number.isNaN) };
  });
}

function readShownText(container: HTMLElement) {
  // Emoji may be shown as images, so their `alt` is put back as text. The list is static, so
  // replacing images in the loop skips none.
  for (const image of container.querySelectorAll('img')) image.replaceWith(image.alt);
  // Spaces at the start of an element are shown as non-breaking ones.
  return container.textContent.replaceAll('\u00A0', ' ');
}
