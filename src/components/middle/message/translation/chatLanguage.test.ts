/*
 * Feeds made-up messages to the language samples and checks which language is found. The samples
 * are kept for the whole module, so each case uses its name as a chat id of its own.
 */
import { expect, test } from 'vitest';
import { addLanguageSample, findChatLanguage } from './chatLanguage';

// Each sign is a message: a letter for its language, "?" for an unknown language, "." for no text.
test.each([
  ['too few messages is unknown', 'ddddddd', undefined],
  ['several languages is the most frequent one', 'ddeedddd', 'd'],
  ['equally frequent languages is the one that was found first', 'eddeedde', 'e'],
  ['hardly any text is unknown', 'dd......', undefined],
  ['too many undetected languages is unknown', 'dddd????', undefined],
  ['more than 150 messages only depends on the last ones', 'd'.repeat(150) + 'e'.repeat(100), 'e'],
])('the language of a chat with %s', (name, messages, expected) => {
  // The index serves as the message id. Of the 250 messages in the last case, the first 100 are
  // dropped, which leaves 50 "d" against 100 "e".
  for (const [index, sign] of [...messages].entries()) {
    const detectedLanguage = /\w/.test(sign) ? sign : undefined;
    addLanguageSample(name, { id: index, isTranslatable: sign !== '.', detectedLanguage });
  }
  expect(findChatLanguage(name)).toBe(expected);
});
