/*
 * Checks the builders for settings: notifications, website logins, language strings, colours and
 * JSON values. The clock is frozen because whether a mute still lasts depends on the present time,
 * and the local database is refilled after each test because the login test stores a bot.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { Api } from '../../kordex';
import { localDb, refillLocalDb } from '../localDb';
import { toAppLangStrings, toAppNotifySettings, toAppUrlAuthResult, toColorList, toPlainJson } from './settings';

const NOW = 1_700_000_000;

beforeEach(() => {
  // Fake timers count in milliseconds, while the protocol's mute times are in seconds.
  vi.useFakeTimers({ now: NOW * 1000 });
});
afterEach(() => {
  vi.useRealTimers();
  refillLocalDb();
});

const ringtone = new Api.NotificationSoundRingtone({ id: 1n });

// The mutes lie one second before and after the frozen time, right at the limit. The case without
// fields expects isMuted to be undefined, not false, so that a peer without its own setting can be
// told from an unmuted one.
test.each([
  ['a mute that has passed', { muteUntil: NOW - 1, otherSound: ringtone }, { isMuted: false, muteUntil: NOW - 1 }],
  ['a mute that lasts', { muteUntil: NOW + 1, otherSound: ringtone }, { isMuted: true, muteUntil: NOW + 1 }],
  ['nothing of its own', {}, { isMuted: undefined, isSilent: true }],
  [
    'no sound at all, no previews',
    { silent: true, showPreviews: false, otherSound: new Api.NotificationSoundNone() },
    { isMuted: true, isSilent: true, shouldShowPreviews: false },
  ],
])('notification settings: %s', (_, fields, expected) => {
  const peer = new Api.PeerChat({ chatId: 5n });
  expect(toAppNotifySettings(new Api.PeerNotifySettings(fields), peer)).toEqual({ chatId: '-5', ...expected });
});

test('a site that asks for a login brings its bot, which later requests name again', () => {
  const bot = new Api.User({ id: 9n, bot: true, accessHash: 3n });
  expect(toAppUrlAuthResult(new Api.UrlAuthResultRequest({ domain: 'a.example', bot }))).toMatchObject({
    type: 'request',
    domain: 'a.example',
    bot: { id: '9' },
  });
  // The very same protocol object is stored, so its access hash is at hand for later requests.
  expect(localDb.users[9]).toBe(bot);

  // An empty user can't be shown or named in a request, so there is no result at all.
  const withoutBot = new Api.UrlAuthResultRequest({ domain: 'a.example', bot: new Api.UserEmpty({ id: 9n }) });
  expect(toAppUrlAuthResult(withoutBot)).toBeUndefined();
});

test('language strings are plain, in plural forms, or deleted', () => {
  const strings = [
    new Api.LangPackString({ key: 'Cancel', value: 'Abbrechen' }),
    new Api.LangPackStringPluralized({ key: 'Ducks', oneValue: '%d Ente', otherValue: '%d Enten' }),
    new Api.LangPackStringDeleted({ key: 'Gone' }),
  ];
  const pack = toAppLangStrings({ strings });
  expect(pack).toEqual({
    Cancel: 'Abbrechen',
    Ducks: { oneValue: '%d Ente', otherValue: '%d Enten' },
    Gone: undefined,
  });
  // toEqual treats an undefined field like a missing one, so the presence of the deleted key needs
  // its own check.
  expect('Gone' in pack).toBe(true);
});

test('colours keep their leading zeros', () => {
  // 255 is just "ff" in hexadecimal and needs four zeros in front.
  expect(toColorList(new Api.help.PeerColorSet({ colors: [255, 0xff8000] }))).toEqual(['#0000ff', '#ff8000']);
});

// The sample nests an array in an object and includes false and an empty string, which must not be
// lost as falsy values.
test('JSON of the server becomes plain at every depth', () => {
  const json = new Api.JsonObject({
    value: [
      new Api.JsonObjectValue({ key: 'none', value: new Api.JsonNull() }),
      new Api.JsonObjectValue({
        key: 'list',
        value: new Api.JsonArray({
          value: [
            new Api.JsonNumber({ value: 1.5 }),
            new Api.JsonBool({ value: false }),
            new Api.JsonString({ value: '' }),
          ],
        }),
      }),
    ],
  });
  expect(toPlainJson(json)).toEqual({ none: undefined, list: [1.5, false, ''] });
});
