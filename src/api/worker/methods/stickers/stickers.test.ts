/*
 * Runs the sticker, GIF and emoji methods against a stubbed server. `answerRequests` records what
 * is sent, and a mock in place of the update queue collects what the page would hear. Both the
 * collected updates and the record store are shared between tests, so they are reset before each
 * one.
 */
import { beforeEach, expect, test, vi } from 'vitest';
import { answerRequests } from '../../../../../test/answeringClient';
import { makeProtocolDocument } from '../../../../../test/protocolObjects';
import type { AppUpdate } from '../../../../shared/types';
import { Api } from '../../../kordex';
import { refillLocalDb } from '../../localDb';
import { fetchEmojiKeywords, fetchRecentEmojiStatuses } from './emoji';
import { saveGif, searchGifs } from './gifs';
import { faveSticker, fetchRecentStickers, removeRecentSticker } from './personalLists';
import { fetchStickers, installStickerSet, uninstallStickerSet } from './sets';

/**
 * Vitest moves `vi.mock` above the imports, so the array its factory uses has to be created just
 * as early, which `vi.hoisted` does.
 */
const updates = vi.hoisted((): AppUpdate[] => []);
vi.mock('../../updates/queue', () => ({ queueUpdate: (update: AppUpdate) => void updates.push(update) }));

beforeEach(() => {
  // Emptied in place, because the mock keeps pushing to this same array.
  updates.length = 0;
  refillLocalDb();
});

const setId = new Api.InputStickerSetID({ id: 12n, accessHash: 1n });
const makeSticker = (id: bigint) =>
  makeProtocolDocument({
    id,
    mimeType: 'image/webp',
    attributes: [new Api.DocumentAttributeSticker({ alt: '🙂', stickerset: setId })],
  });

test('a set brings its stickers, also by their emoji, and each can then be used', async () => {
  const set = new Api.StickerSet({ id: 12n, accessHash: 1n, title: 'Cats', shortName: 'cats', count: 2 });
  // The pack names documents 2 and 9, but the set brings only 1 and 2. The unknown 9 has to drop
  // out of the result.
  const packs = [new Api.StickerPack({ emoticon: '🙂', documents: [2n, 9n] })];
  const requests = answerRequests((request) =>
    request instanceof Api.messages.GetStickerSet
      ? new Api.messages.StickerSet({ set, packs, documents: [makeSticker(1n), makeSticker(2n)] })
      : true,
  );

  expect(await fetchStickers({ stickerSetInfo: { isMissing: true } })).toBeUndefined();
  expect(requests).toEqual([]);
  expect(await fetchStickers({ stickerSetInfo: { shortName: 'cats' } })).toMatchObject({
    set: { id: '12', title: 'Cats' },
    stickers: [{ id: '1' }, { id: '2' }],
    packs: { '🙂': [{ id: '2' }] },
  });

  // This works because `fetchStickers` has stored the document: from the id '1' alone the request
  // gets the full reference with 1n.
  await faveSticker({ sticker: { id: '1' } });
  expect(requests.at(-1)).toMatchObject({ id: { id: 1n }, unfave: false });
  expect(updates).toEqual([{ '@type': 'updateFavoriteStickers' }]);
});

test('the page hears at once that a set was added or removed', async () => {
  answerRequests((request) =>
    request instanceof Api.messages.InstallStickerSet ? new Api.messages.StickerSetInstallResultSuccess() : true,
  );
  await installStickerSet({ stickerSetId: '12', accessHash: '1' });
  await uninstallStickerSet({ stickerSetId: '12', accessHash: '1' });
  // `toStrictEqual` tells a key with the value `undefined` from a missing key, which `toEqual`
  // would not.
  expect(updates).toStrictEqual([
    { '@type': 'updateStickerSet', id: '12', stickerSet: { installedDate: expect.any(Number) } },
    { '@type': 'updateStickerSet', id: '12', stickerSet: { installedDate: undefined } },
  ]);
});

test('the user is told if the chosen document is not in the record store', async () => {
  const requests = answerRequests(() => true);
  const unknown = { id: '404' };
  await faveSticker({ sticker: unknown });
  await removeRecentSticker({ sticker: unknown });
  await saveGif({ gif: unknown });
  // Nothing may reach the server, and each of the three calls has to report one error. No update
  // of the favourites may slip in between.
  expect(requests).toEqual([]);
  expect(updates.map((update) => update['@type'])).toEqual(['error', 'error', 'error']);
});

test('of the recent stickers the first 20 are shown', async () => {
  // The ids run from 0 to 24, so the last sticker kept has index 19 and id '19'. This also shows
  // that the cut is made at the end of the list.
  const stickers = Array.from({ length: 25 }, (_, index) => makeSticker(BigInt(index)));
  answerRequests(() => new Api.messages.RecentStickers({ hash: -5n, stickers }));
  const recent = await fetchRecentStickers();
  expect(recent).toMatchObject({ hash: '-5', stickers: { length: 20, 19: { id: '19' } } });
});

test('without a custom emoji among the recent statuses none is asked for', async () => {
  // The one status has no document, so the list of ids is empty and `fetchCustomEmoji` returns
  // before a second request.
  const requests = answerRequests(
    () => new Api.account.EmojiStatuses({ hash: 3n, statuses: [new Api.EmojiStatusEmpty()] }),
  );
  expect(await fetchRecentEmojiStatuses()).toEqual({ hash: '3', emojiStatuses: undefined });
  expect(requests).toHaveLength(1);
});

test('a word that lost an emoji keeps the others', async () => {
  const makeTable = (keywords: Api.TypeEmojiKeyword[]) =>
    new Api.EmojiKeywordsDifference({ langCode: 'en', fromVersion: 0, version: 8, keywords });
  // Both words have lost an emoji. The full table still has 'cat' with another one, but no longer
  // has 'fax', which therefore ends up with an empty list.
  const changes = [
    new Api.EmojiKeywordDeleted({ keyword: 'cat', emoticons: ['🐯'] }),
    new Api.EmojiKeywordDeleted({ keyword: 'fax', emoticons: ['📠'] }),
  ];
  const table = [new Api.EmojiKeyword({ keyword: 'cat', emoticons: ['🐈'] })];
  // Version 7 is truthy and gets the changes, while version 0 asks for the full table.
  answerRequests((request) =>
    makeTable((request as Api.messages.GetEmojiKeywordsDifference).fromVersion ? changes : table),
  );
  expect(await fetchEmojiKeywords({ language: 'en', fromVersion: 7 })).toEqual({
    language: 'en',
    version: 8,
    keywords: { cat: ['🐈'], fax: [] },
  });

  // If the full table can't be loaded, the page has to keep its version and ask again later.
  answerRequests((request) => {
    if ((request as Api.messages.GetEmojiKeywordsDifference).fromVersion) return makeTable(changes);
    throw new Error('INTERNAL');
  });
  expect(await fetchEmojiKeywords({ language: 'en', fromVersion: 7 })).toBeUndefined();
});

test('the bot that finds GIFs is looked up once for each account', async () => {
  // The handler reads this variable at each request, so a later change acts like a switch to
  // another account.
  let accessHash = 1n;
  const requests = answerRequests((request) =>
    request instanceof Api.contacts.ResolveUsername
      ? new Api.contacts.ResolvedPeer({
          peer: new Api.PeerUser({ userId: 42n }),
          chats: [],
          users: [new Api.User({ id: 42n, accessHash })],
        })
      : new Api.messages.BotResults({ queryId: 1n, nextOffset: '0', results: [], cacheTime: 0, users: [] }),
  );
  const search = () => searchGifs({ query: 'cat' });

  expect(await search()).toEqual({ nextOffset: '0', gifs: [] });
  await search();
  // One lookup and two searches: the second search finds the bot in the record store.
  expect(requests).toHaveLength(3);

  // The refill removes user 42, though its id is still remembered. The next search has to look the
  // bot up again and send the new access hash 2n.
  refillLocalDb();
  accessHash = 2n;
  await search();
  expect(requests.at(-1)).toMatchObject({ bot: { accessHash: 2n } });
});
