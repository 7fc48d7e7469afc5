import { expect, test } from 'vitest';
import type { ErrorDialog } from '../../global/types';
import { getReadableErrorText } from './apiErrorTexts';

const TOO_LONG = 'MESSAGE_TOO_LONG_PLEASE_REMOVE_CHARACTERS';

test.each<[string, ErrorDialog, string | undefined]>([
  ['a known code', { message: 'USER_ALREADY_PARTICIPANT' }, 'You already in the group'],
  ['an unknown code', { message: 'FLOOD_WAIT_7' }, undefined],
  ['a code like a property of every object', { message: 'constructor' }, undefined],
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
])('what the user reads: %s', (_case, error, text) => {
  expect(getReadableErrorText(error)).toBe(text);
});
