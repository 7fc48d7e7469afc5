/*
 * Checks the texts for error codes and slow mode, first in English and then with a small Polish
 * language pack. The mocked callApi supplies that pack when setLanguage asks for it. The language
 * stays set afterwards, so the English cases have to run first.
 */
import { expect, test, vi } from 'vitest';
import type { ErrorDialog } from '../../global/types';
import { setLanguage } from '../localization';
import { getReadableErrorText } from './apiErrorTexts';

// Vitest moves this call above the imports, so the localization module already gets the mock when
// it loads.
vi.mock('../callApi', () => ({
  callApi: async () => ({
    langPack: {
      'You were blocked by this user': 'Ten użytkownik Cię zablokował',
      'A wait of %d seconds is required': { fewValue: 'Odczekaj %d sekundy', manyValue: 'Odczekaj %d sekund' },
      'The provided message is too long. Please remove {EXTRA_CHARS_COUNT} character{PLURAL_S}.': {
        fewValue: 'Usuń {EXTRA_CHARS_COUNT} znaki',
        manyValue: 'Usuń {EXTRA_CHARS_COUNT} znaków',
      },
    },
  }),
}));

const TOO_LONG = 'MESSAGE_TOO_LONG_PLEASE_REMOVE_CHARACTERS';

test.each<[string, ErrorDialog, string | undefined]>([
  ['a known code', { message: 'USER_ALREADY_PARTICIPANT' }, 'You already in the group'],
  ['an unknown code', { message: 'FLOOD_WAIT_7' }, undefined],
  ['a code with the name of an inherited property', { message: 'constructor' }, undefined],
  [
    'a text with gaps',
    { message: TOO_LONG, textParams: { '{EXTRA_CHARS_COUNT}': '3', '{PLURAL_S}': 's' } },
    'The provided message is too long. Please remove 3 characters.',
  ],
  [
    'slow mode, without the name of the request',
    { message: 'A wait of 9 seconds is required (caused by messages.SendMessage)', isSlowMode: true },
    'A wait of 9 seconds is required',
  ],
  ['slow mode in words of the page', { message: 'Wait for 0:09', isSlowMode: true }, 'Wait for 0:09'],
])('the text for the user: %s', (_case, error, text) => {
  expect(getReadableErrorText(error)).toBe(text);
});

// Polish has separate forms for few and many: 2 and 3 take fewValue, 5 and 25 take manyValue.
test("the text is in the user's language, with the right plural form", async () => {
  vi.stubGlobal('document', { documentElement: {} });
  await setLanguage('pl');
  // The request name has to be cut off before the lookup, because the key in the pack ends with
  // 'required'.
  const wait = (seconds: number) =>
    getReadableErrorText({
      message: `A wait of ${seconds} seconds is required (caused by SendMessage)`,
      isSlowMode: true,
    });
  // The Polish texts have no {PLURAL_S}, so that parameter is passed but leaves no trace in the
  // result.
  const tooLong = (count: number) =>
    getReadableErrorText({
      message: TOO_LONG,
      textParams: { '{EXTRA_CHARS_COUNT}': String(count), '{PLURAL_S}': 's' },
    });
  expect([getReadableErrorText({ message: 'USER_IS_BLOCKED' }), wait(3), wait(25), tooLong(2), tooLong(5)]).toEqual([
    'Ten użytkownik Cię zablokował',
    ...['Odczekaj 3 sekundy', 'Odczekaj 25 sekund', 'Usuń 2 znaki', 'Usuń 5 znaków'],
  ]);
});
