/*
 * Runs the settings methods against a stubbed server. Each test hands `answerRequests` a handler
 * that builds the protocol answer, calls the method, and compares the returned records, in some
 * tests also the recorded requests. An error thrown in a handler plays the part of a failed
 * request. The record store is shared by the whole module, so it is refilled before each test.
 */
import { beforeEach, expect, test, vi } from 'vitest';
import { answerRequests } from '../../../../../test/answeringClient';
import { makeProtocolChannel, makeProtocolDocument } from '../../../../../test/protocolObjects';
import { Api } from '../../../kordex';
import { setAnsweredChangeHandler } from '../../client';
import { localDb, refillLocalDb } from '../../localDb';
import { fetchWallpapers } from './appearance';
import { fetchCountryList } from './countries';
import { fetchLangPack } from './languages';
import { fetchNotificationExceptions, fetchNotificationSettings, updateNotificationSettings } from './notifications';
import { terminateAuthorization } from './sessions';

beforeEach(() => refillLocalDb());

test("the first pack that has a text decides it, and a pack that can't be loaded is left out", async () => {
  const makeText = (key: string, value: string) => new Api.LangPackString({ key, value });
  const packs: Record<string, Api.TypeLangPackString[]> = {
    android: [makeText('Done', 'Done'), makeText('Edit', 'Edit')],
    ios: [makeText('Done', 'OK'), makeText('Swipe', 'Swipe')],
  };
  const requests = answerRequests((request) => {
    const { langPack, langCode } = request as Api.langpack.GetLangPack;
    // 'desktop' is no key of `packs`, so its request fails while those for 'android' and 'ios'
    // succeed.
    if (!(langPack in packs)) throw new Error('LANG_PACK_INVALID');
    return new Api.LangPackDifference({ langCode, strings: packs[langPack] });
  });

  // 'Done' is in both packs with different texts. 'android' stands before 'ios' in
  // `sourceLangPacks`, so its 'Done' wins over 'OK', and 'ios' only adds 'Swipe'.
  const expected = { langPack: { Done: 'Done', Edit: 'Edit', Swipe: 'Swipe' } };
  expect(await fetchLangPack({ sourceLangPacks: ['desktop', 'android', 'ios'], langCode: 'en' })).toEqual(expected);
  expect(requests[0]).toMatchObject({ langCode: 'en-raw' });

  // If no pack at all can be loaded, the result is `undefined` and not an empty pack.
  expect(await fetchLangPack({ sourceLangPacks: ['desktop'], langCode: 'de' })).toBeUndefined();
  expect(requests.at(-1)).toMatchObject({ langCode: 'de' });
});

test('countries stand in the order of the names that are shown, once for each of their codes', async () => {
  const makeCountry = (
    iso2: string,
    codes: string[],
    names: { defaultName: string; name?: string; hidden?: boolean },
  ) =>
    new Api.help.Country({
      iso2,
      ...names,
      countryCodes: codes.map((countryCode) => new Api.help.CountryCode({ countryCode })),
    });
  // The shown names sort as Dominican Republic, Frankreich, Österreich. The default names would
  // put Austria first, so the expected order proves that `name` goes before `defaultName`. The
  // hidden country must appear in neither list.
  const countries = [
    makeCountry('FR', ['33'], { defaultName: 'France', name: 'Frankreich' }),
    makeCountry('DO', ['1809', '1829', '1849'], { defaultName: 'Dominican Republic' }),
    makeCountry('AT', ['43'], { defaultName: 'Austria', name: 'Österreich' }),
    makeCountry('FT', ['888'], { defaultName: 'Anonymous', hidden: true }),
  ];
  answerRequests(() => new Api.help.CountriesList({ countries, hash: 0 }));
  const { phoneCodes, general } = (await fetchCountryList({ langCode: 'de' }))!;
  // `general` has one entry for each country, with its first code (1809 for DO), while
  // `phoneCodes` repeats DO for 1809, 1829 and 1849.
  expect(general.map(({ iso2, countryCode }) => `${iso2} ${countryCode}`)).toEqual(['DO 1809', 'FR 33', 'AT 43']);
  expect(phoneCodes.map(({ countryCode }) => countryCode)).toEqual(['1809', '1829', '1849', '33', '43']);
});

test('loading the notification defaults fails without those of a kind of chat, but not without the sign-up notice', async () => {
  // `muteUntil` counts seconds, hence the division by 1000. The mute ends 1000 seconds from now,
  // so it still holds while the test runs.
  const later = Math.floor(Date.now() / 1000) + 1000;
  // Compared with the class of the request and with that of its peer, so that one variable can
  // make either the sign-up request or one kind of chat fail.
  let failing: unknown = Api.account.GetContactSignUpNotification;
  answerRequests((request) => {
    const { peer } = request as Api.account.GetNotifySettings;
    if (failing === request.constructor || failing === peer.constructor) throw new Error('INTERNAL');
    if (peer instanceof Api.InputNotifyUsers) return new Api.PeerNotifySettings({ showPreviews: true });
    return new Api.PeerNotifySettings(peer instanceof Api.InputNotifyChats ? { muteUntil: later } : { silent: true });
  });
  // The sign-up request has failed, yet its setting is on. Groups are off because of `muteUntil`,
  // channels because of `silent`, and both lack previews because their answers don't set
  // `showPreviews`.
  expect(await fetchNotificationSettings()).toEqual({
    hasContactJoinedNotifications: true,
    hasPrivateChatsNotifications: true,
    hasPrivateChatsMessagePreview: true,
    hasGroupNotifications: false,
    hasGroupMessagePreview: false,
    hasBroadcastNotifications: false,
    hasBroadcastMessagePreview: false,
  });
  failing = Api.InputNotifyChats;
  expect(await fetchNotificationSettings()).toBe(false);
});

// The larger number is the highest signed 32-bit integer, the latest time the field can hold, so
// the mute has no practical end. Zero lies in the past and lifts it.
test.each([
  [true, 2_147_483_647],
  [false, 0],
])('silent %s is muted until %i', async (isSilent, muteUntil) => {
  const requests = answerRequests(() => true);
  await updateNotificationSettings('group', { isSilent, shouldShowPreviews: false });
  // Matching against a list of one also checks that a single request was sent.
  expect(requests).toMatchObject([{ settings: { silent: isSilent, muteUntil, showPreviews: false } }]);
});

test('exceptions are returned as a list and not also processed as updates', async () => {
  const handleNews = vi.fn();
  // This handler would be called if the answer, which is an `Updates` object, were also processed
  // as news.
  setAnsweredChangeHandler(handleNews);
  const channel = makeProtocolChannel();
  const peer = new Api.NotifyPeer({ peer: new Api.PeerChannel({ channelId: channel.id }) });
  const notifySettings = new Api.PeerNotifySettings({ muteUntil: 2_147_483_647 });
  // The first update is about one chat, the second about all users. The second is a default and no
  // exception, so the expected list has one entry.
  answerRequests(
    () =>
      new Api.Updates({
        updates: [
          new Api.UpdateNotifySettings({ peer, notifySettings }),
          new Api.UpdateNotifySettings({ peer: new Api.NotifyUsers(), notifySettings }),
        ],
        users: [],
        chats: [channel],
        date: 1,
        seq: 1,
      }),
  );
  expect(await fetchNotificationExceptions()).toMatchObject([{ chatId: '-1001234567890', isMuted: true }]);
  expect(handleNews).not.toHaveBeenCalled();
  expect(localDb.chats['-1001234567890']).toBe(channel);
});

test('a session that another device has ended counts as ended', async () => {
  answerRequests(() => {
    throw new Error('HASH_INVALID');
  });
  expect(await terminateAuthorization('7')).toBe(true);
});

test('patterns are left out of the wallpapers', async () => {
  const makeWallpaper = (slug: string, mimeType: string, pattern?: boolean) =>
    new Api.WallPaper({ slug, pattern, document: makeProtocolDocument({ mimeType }) });
  // 'stars' is a pattern by its flag, 'waves' by its MIME type alone, and the last wallpaper has
  // no document. That leaves 'hills'.
  const wallpapers = [
    makeWallpaper('hills', 'image/jpeg'),
    makeWallpaper('stars', 'image/png', true),
    makeWallpaper('waves', 'application/x-vxwallpattern'),
    new Api.WallPaperNoFile({ id: 5n }),
  ];
  answerRequests(() => new Api.account.WallPapers({ hash: 0n, wallpapers }));
  expect(await fetchWallpapers()).toMatchObject({ wallpapers: [{ slug: 'hills' }] });
});
