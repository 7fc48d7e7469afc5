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
const MEDIA: BannedRight[] = ['embedLinks', ...OTHER_MEDIA];
const NOTHING_SENT: BannedRight[] = ['sendPlain', 'sendMedia', 'sendMessages', ...MEDIA];

const ban = (rights: BannedRight[]) => Object.fromEntries(rights.map((right) => [right, true])) as AppChatBannedRights;

test.each<[string, BannedRight[], BannedRight, BannedRight[]]>([
  ['text takes links with it', [], 'sendPlain', ['sendPlain', 'embedLinks']],
  ['text comes back without links', ['sendPlain', 'embedLinks'], 'sendPlain', ['embedLinks']],
  ['links bring text back', ['sendPlain', 'embedLinks'], 'embedLinks', []],
  ['links go alone', [], 'embedLinks', ['embedLinks']],
  ['GIFs go with stickers', [], 'sendStickers', ['sendStickers', 'sendGifs']],
  ['media are all kinds of them', [], 'sendMedia', ['sendMedia', ...MEDIA]],
  ['without text and media nothing is left to send', ['sendPlain', 'embedLinks'], 'sendMedia', NOTHING_SENT],
  ['links among nothing else', NOTHING_SENT, 'embedLinks', OTHER_MEDIA],
  ['all media but links, as text stays forbidden', NOTHING_SENT, 'sendMedia', ['sendPlain', 'embedLinks']],
  ['the last kind of media', MEDIA.slice(0, -2), 'sendStickers', ['sendMedia', ...MEDIA]],
  ['what has nothing to do with messages', ['sendPolls'], 'pinMessages', ['sendPolls', 'pinMessages']],
])('%s', (_title, banned, toggled, expected) => {
  const before = { ...ban(banned), untilDate: 5 };
  expect(togglePermission(before, toggled)).toEqual({ ...ban(expected), untilDate: 5 });
});

test('stickers are allowed where GIFs are too', () => {
  expect([{}, { sendGifs: true }, { sendStickers: true }].map((banned) => isPermitted(banned, 'sendStickers'))).toEqual(
    [true, false, false],
  );
});

test('rights differ by what is forbidden', () => {
  expect(areRightsEqual({ sendPolls: true, sendGifs: false, untilDate: 1 }, { sendPolls: true })).toBe(true);
  expect(areRightsEqual({ sendPolls: true }, { sendPolls: true, sendGifs: true })).toBe(false);
  expect(areRightsEqual(undefined, { sendGifs: true })).toBe(false);
});

test('of a member is told what others may do', () => {
  const banned = ban(['sendInline', 'viewMessages', 'sendPolls', 'sendPhotos']);
  expect(getRestrictionLabels(banned, { sendPolls: true })).toEqual(['UserRestrictionsNoSendPhotos']);
  expect(getRestrictionLabels({ sendPolls: true }, { sendPolls: true })).toEqual([]);
});
