/*
 * Checks where `cutToMatch` cuts a text and how it moves the entities along with it.
 */
import { expect, test } from 'vitest';
import type { AppMessageEntity } from '../../../shared/types';
import { cutToMatch } from './cutToMatch';

const spoiler = (offset: number, length: number) =>
  ({ type: 'MessageEntitySpoiler', offset, length }) as AppMessageEntity;

test.each([
  ['a match near the beginning', 'Fog over the harbour', 'Fog over the harbour'],
  ['a match further on', 'Did you see the fog over the old harbour today?', '…fog over the old harbour today?'],
  ['a word that is longer than the line', `${'x'.repeat(40)}harbour`, '…harbour'],
  ['no match', 'Did you see the fog over the town?', 'Did you see the fog over the town?'],
])('%s is shown', (_what, text, shown) => {
  // The query is in capitals, so each match also depends on ignoring the case.
  expect(cutToMatch({ text }, 'HARBOUR').text).toBe(shown);
});

test('spoilers stay hidden, even if their text is cut', () => {
  const text = 'She says that the gift is a red boat in the harbour';
  // The match starts at 44, so the text is cut at 26 and positions move by 25. The first spoiler
  // vanishes, the second shrinks from 18 characters to the 10 that remain, and the last moves to
  // 19.
  const entities = [spoiler(0, 3), spoiler(text.indexOf('gift'), 18), spoiler(text.indexOf('harbour'), 7)];
  const cut = cutToMatch({ text, entities }, 'harbour');
  expect(cut.text).toBe('…a red boat in the harbour');
  expect(cut.entities!.map(({ offset, length }) => cut.text.slice(offset, offset + length))).toEqual([
    'a red boat',
    'harbour',
  ]);
});
