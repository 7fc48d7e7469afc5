import { expect, test } from 'vitest';
import { addLanguageSample, findChatLanguage } from './chatLanguage';

// Each sign is a message: a language, one that tells none, or one without a text.
test.each([
  ['too few messages', 'ddddddd', undefined],
  ['the language of most', 'ddeedddd', 'd'],
  ['the one that came first among equals', 'eddeedde', 'e'],
  ['hardly any text', 'dd......', undefined],
  ['too many that tell none', 'dddd????', undefined],
  ['the last 150 messages', 'd'.repeat(150) + 'e'.repeat(100), 'e'],
])('a chat has %s', (name, messages, expected) => {
  for (const [index, sign] of [...messages].entries()) {
    const detectedLanguage = /\w/.test(sign) ? sign : undefined;
    addLanguageSample(name, { id: index, isTranslatable: sign !== '.', detectedLanguage });
  }
  expect(findChatLanguage(name)).toBe(expected);
});
