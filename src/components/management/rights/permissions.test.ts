/*
 * Checks the pure functions on ban records, in which a right set to true is forbidden and a
 * missing one is allowed. One table toggles a single right from a given starting state and
 * compares the whole result, so side effects on dependent rights count as well. The remaining
 * tests cover reading, comparing and listing such records.
 */
import { expect, test } from 'vitest';
import type { BannedRight } from '../../../global/helpers';
import type { AppChatBannedRights } from '../../../shared/types';
import { areRightsEqual, getRestrictionLabels, isPermitted, togglePermission } from './permissions';

const OTHER_MEDIA: BannedRight[] = [
  'sendPolls',
  'sendPhotos',
  'sendVideos',
  'sendRoundvideos',
  'sendVoices',
  'sendAudios',
  'sendDocs',
  'sendStickers',
  'sendGifs',
];
/**
 * The order matters to the table below: slice(0, -2) removes sendStickers and sendGifs, so that
 * toggling the stickers forbids the last two kinds at once.
 */
const MEDIA: BannedRight[] = ['embedLinks', ...OTHER_MEDIA];
const NOTHING_SENT: BannedRight[] = ['sendPlain', 'sendMedia', 'sendMessages', ...MEDIA];

const ban = (rights: BannedRight[]) => Object.fromEntries(rights.map((right) => [right, true])) as AppChatBannedRights;

test.each<[string, BannedRight[], BannedRight, BannedRight[]]>([
  ['forbidding text also forbids links', [], 'sendPlain', ['sendPlain', 'embedLinks']],
  ['allowing text does not allow links', ['sendPlain', 'embedLinks'], 'sendPlain', ['embedLinks']],
  ['allowing links also allows text', ['sendPlain', 'embedLinks'], 'embedLinks', []],
  ['forbidding links does not forbid text', [], 'embedLinks', ['embedLinks']],
  ['forbidding stickers also forbids GIFs', [], 'sendStickers', ['sendStickers', 'sendGifs']],
  ['forbidding media forbids all kinds of media', [], 'sendMedia', ['sendMedia', ...MEDIA]],
  ['without text and media, messages are forbidden', ['sendPlain', 'embedLinks'], 'sendMedia', NOTHING_SENT],
  ['allowing links also allows text if nothing else is allowed', NOTHING_SENT, 'embedLinks', OTHER_MEDIA],
  ['allowing media does not allow links without text', NOTHING_SENT, 'sendMedia', ['sendPlain', 'embedLinks']],
  ['forbidding the last kind of media forbids media', MEDIA.slice(0, -2), 'sendStickers', ['sendMedia', ...MEDIA]],
  ['other permissions have no effect on messages', ['sendPolls'], 'pinMessages', ['sendPolls', 'pinMessages']],
])('%s', (_title, banned, toggled, expected) => {
  // The date must come through unchanged. An allowed right must be missing from the result, since
  // toEqual accepts a missing key but not false.
  const before = { ...ban(banned), untilDate: 5 };
  expect(togglePermission(before, toggled)).toEqual({ ...ban(expected), untilDate: 5 });
});

test('stickers are only permitted if GIFs are, too', () => {
  expect([{}, { sendGifs: true }, { sendStickers: true }].map((banned) => isPermitted(banned, 'sendStickers'))).toEqual(
    [true, false, false],
  );
});

test('rights are equal if the same permissions are forbidden', () => {
  // A right that is false equals a missing one, and untilDate is left out of the comparison.
  expect(areRightsEqual({ sendPolls: true, sendGifs: false, untilDate: 1 }, { sendPolls: true })).toBe(true);
  expect(areRightsEqual({ sendPolls: true }, { sendPolls: true, sendGifs: true })).toBe(false);
  expect(areRightsEqual(undefined, { sendGifs: true })).toBe(false);
});

test('only permissions that others have are listed as restrictions of a member', () => {
  const banned = ban(['sendInline', 'viewMessages', 'sendPolls', 'sendPhotos']);
  // Polls are forbidden for everybody, and sendInline and viewMessages have no label, so only the
  // photos remain.
  expect(getRestrictionLabels(banned, { sendPolls: true })).toEqual(['UserRestrictionsNoSendPhotos']);
  expect(getRestrictionLabels({ sendPolls: true }, { sendPolls: true })).toEqual([]);
});
