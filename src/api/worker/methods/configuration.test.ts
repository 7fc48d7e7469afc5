/*
 * Checks how `fetchAppConfig` turns the server's JSON configuration into the page's one. Each test
 * writes a plain object, which `toJsonValue` wraps in protocol types and a mock client returns as
 * the answer. The configuration's result and the documents left in `localDb` are then compared
 * with what is expected.
 */
import { afterEach, expect, test } from 'vitest';
import { Api, type ParlevoxClient } from '../../kordex';
import { setClient } from '../client';
import { localDb, refillLocalDb } from '../localDb';
import { fetchAppConfig } from './configuration';

// The sounds of a configuration are written to the shared `localDb`, so it is reset between tests.
afterEach(() => refillLocalDb());

/**
 * `undefined` stands for the JSON null of the protocol.
 */
type Json = undefined | boolean | number | string | Json[] | { [key: string]: Json };

function toJsonValue(value: Json): Api.TypeJSONValue {
  if (value === undefined) return new Api.JsonNull();
  if (typeof value === 'boolean') return new Api.JsonBool({ value });
  if (typeof value === 'number') return new Api.JsonNumber({ value });
  if (typeof value === 'string') return new Api.JsonString({ value });
  // Arrays have to be caught before `Object.entries`, which would turn them into objects with the
  // keys "0", "1" and so on.
  if (Array.isArray(value)) return new Api.JsonArray({ value: value.map(toJsonValue) });
  const entries = Object.entries(value).map(
    ([key, item]) => new Api.JsonObjectValue({ key, value: toJsonValue(item) }),
  );
  return new Api.JsonObject({ value: entries });
}

async function fetchFrom(config: Json, hash?: number) {
  const answer = new Api.help.AppConfig({ hash: 7, config: toJsonValue(config) });
  // The answer has hash 7, so a call with 7 is told that nothing has changed, while a call with no
  // hash gets the whole configuration.
  const invoke = async (request: Api.help.GetAppConfig) =>
    request.hash === answer.hash ? new Api.help.AppConfigNotModified() : answer;
  setClient({ invoke } as unknown as ParlevoxClient);
  return fetchAppConfig(hash);
}

test('what the server leaves out takes its usual value, and only limits treat 0 as left out', async () => {
  expect(await fetchFrom({})).toMatchObject({
    hash: 7,
    emojiSounds: {},
    autologinDomains: [],
    urlAuthDomains: [],
    storyExpirePeriod: 86400,
    storyViewersExpirePeriod: 86400,
    storyChangelogUserId: '777000',
    limits: { captionLength: [1024, 2048] },
  });
  const config = {
    autologin_domains: ['example.org'],
    premium_purchase_blocked: undefined,
    caption_length_limit_default: 0,
    caption_length_limit_premium: 4096,
    story_expire_period: 0,
    stories_changelog_user_id: 0,
  };
  // The caption limit of 0 falls back to 1024, and 4096 is taken as given. The story period and
  // the user id keep their 0, since it is a real value there. The upload limit is absent and gets
  // its usual pair.
  expect(await fetchFrom(config)).toMatchObject({
    autologinDomains: ['example.org'],
    isPremiumPurchaseBlocked: undefined,
    storyExpirePeriod: 0,
    storyChangelogUserId: '0',
    limits: { captionLength: [1024, 4096], uploadMaxFileparts: [4000, 8000] },
  });
});

test('the sounds of emoji can be loaded as documents', async () => {
  // This id is 2^53 + 1, which a number can't hold exactly. It survives only if it goes from
  // string to bigint directly.
  const sound = { id: '9007199254740993', access_hash: '-5' };
  const config = await fetchFrom({ emojies_sounds: { '🎃': sound } });
  expect(config!.emojiSounds).toEqual({ '🎃': sound.id });
  expect(localDb.documents[sound.id]).toMatchObject({
    id: 9007199254740993n,
    accessHash: -5n,
    mimeType: 'audio/ogg',
  });
});

test('a configuration that the page has already is not sent again', async () => {
  expect(await fetchFrom({}, 7)).toBeUndefined();
});
