/*
 * Checks that a text with entities comes back unchanged from the HTML of the message input:
 * formattedTextToEditorHtml writes it, formattedTextFromHtml reads it, and the result has to equal
 * what went in. The first test does this with random texts from numbered seeds, so a failure names
 * the seed that repeats it. The second uses fixed texts in which the limits of a piece of code are
 * easily lost.
 */
import { expect, test } from 'vitest';
import { SeededRandom } from '../../../../test/simulation/simulatedTime';
import type { AppFormattedText, AppMessageEntity } from '../../../shared/types';
import { formattedTextFromHtml } from '../../../text/formattedTextFromHtml';
import { formattedTextToEditorHtml } from './editorHtml';

const WORDS = [
  'a',
  'b c',
  'ö',
  '😀',
  '👨‍👩‍👧',
  '<b>',
  '&amp;',
  '"',
  "'",
  '*',
  '_',
  '|',
  '  d',
  '\n',
  '\n\n',
  'مرحبا',
  'x_y',
];
/** Texts that would be markdown elsewhere, but have to stay as they are. */
const LITERAL_WORDS = ['**a**', '__b__', '||c||', '~~d~~', '[e](customEmoji:5)'];
/**
 * Stars, underscores and pipes look like markdown here too, and the quotes and & have to be
 * escaped inside an attribute.
 */
const ADDRESSES = ['https://a.org', 'b.org/__c__?d=||e||&f="g"', 'https://h.org/**i**'];

/** Creates random texts in which entities are nested in all possible ways. */
function makeText(random: SeededRandom): AppFormattedText {
  const entities: AppMessageEntity[] = [];
  let text = '>';

  function add(meaning: object, write: () => void) {
    // The entity enters the list before its content is written, so a parent comes before its
    // children. The comparison depends on this order. The length is only known after write() has
    // extended the text.
    const entity = { ...meaning, offset: text.length, length: 0 } as AppMessageEntity;
    entities.push(entity);
    write();
    entity.length = text.length - entity.offset;
  }

  function addPieces(depth: number, isLink = false) {
    for (let count = 1 + random.below(4); count > 0; count--) addPiece(depth, isLink);
  }

  function addPiece(depth: number, isLink: boolean) {
    // Links can't contain other links.
    const kind = depth > 4 ? 0 : random.below(isLink ? 10 : 14);
    // Kind 0 looks up index -1 and kinds above 6 look past the end, so both give undefined and go
    // on to the branches below. Kind 1 is bold and 6 is a quote.
    const type = [
      'MessageEntityBold',
      'MessageEntityItalic',
      'MessageEntityUnderline',
      'MessageEntityStrike',
      'MessageEntitySpoiler',
      'MessageEntityBlockquote',
    ][kind - 1];
    if (type) {
      add({ type }, () => addPieces(depth + 1, isLink));
    } else if (kind === 7) {
      add({ type: 'MessageEntityCode' }, () => {
        text += random.pick(LITERAL_WORDS);
      });
    } else if (kind === 8) {
      add({ type: 'MessageEntityCustomEmoji', documentId: '5' }, () => {
        text += '😀';
      });
    } else if (kind === 11) {
      add({ type: 'MessageEntityTextUrl', url: random.pick(ADDRESSES) }, () => addPieces(depth + 1, true));
    } else if (kind === 12) {
      add({ type: 'MessageEntityUrl' }, () => {
        text += random.pick(ADDRESSES);
      });
    } else if (kind === 13) {
      add({ type: 'MessageEntityMentionName', userId: '7' }, () => {
        text += random.pick(LITERAL_WORDS);
      });
    } else {
      // Kinds 0, 9 and 10 end here. Depths above 4 force kind 0, which ends the recursion.
      text += random.pick(WORDS);
    }
    // Separates characters that would have a meaning together.
    text += '.';
  }

  addPieces(1);
  return entities.length ? { text, entities } : { text };
}

test('a text that is edited without changes stays the same', () => {
  for (let seed = 0; seed < 3000; seed++) {
    const formattedText = makeText(new SeededRandom(seed));
    // Parses and serializes the HTML once, as the message input does.
    const input = document.createElement('template');
    // Reading innerHTML back gives the HTML as the browser writes it, which can differ from the
    // string that was assigned.
    input.innerHTML = formattedTextToEditorHtml(formattedText);
    expect(formattedTextFromHtml(input.innerHTML), `Seed ${seed}`).toEqual(formattedText);
  }
});

// The first two blocks include a line break at their end: length 2 covers 'a\n'. The last one
// contains the sign for code itself, so it can't be written in the typed form.
test.each<[text: string, ...entities: AppMessageEntity[]]>([
  ['a\n\nb', { type: 'MessageEntityPre', offset: 0, length: 2, language: 'js' }],
  ['see a\n\nb', { type: 'MessageEntityPre', offset: 4, length: 2, language: 'js' }],
  ['see **a** now', { type: 'MessageEntityPre', offset: 4, length: 5 }],
  ['**a**\n  b`c`', { type: 'MessageEntityPre', offset: 0, length: 12, language: '' }],
  ['`a`', { type: 'MessageEntityCode', offset: 1, length: 1 }],
  ['type ```js\n```\nb', { type: 'MessageEntityPre', offset: 0, length: 14, language: 'md' }],
])('the code in %j stays the same after editing', (text, ...entities) => {
  expect(formattedTextFromHtml(formattedTextToEditorHtml({ text, entities }))).toEqual({ text, entities });
});
