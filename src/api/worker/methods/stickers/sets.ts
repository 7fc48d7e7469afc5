/*
 * Loads sticker and custom emoji sets, searches for them, and installs or removes them. The
 * loading methods turn the protocol's sets into records for the page and keep raw sets in
 * `localDb.stickerSets` under their decimal id, because pictures are downloaded through them.
 * Lists of installed sets share `takeInstalledSets`, while featured and found sets share
 * `takeCoveredSets`. Installing and removing report their success through the update queue and not
 * through a return value.
 */
import { serverNowSeconds } from '../../../../shared/serverTime';
import type { AppStickerSetInfo } from '../../../../shared/types';
import { Api } from '../../../kordex';
import { toInputStickerSet } from '../../builders/input/inputObjects';
import { toAppCoveredStickerSet, toAppStickerPacks, toAppStickerSet, toAppStickers } from '../../builders/media';
import { invokeRequest } from '../../client';
import { localDb } from '../../localDb';
import { queueUpdate } from '../../updates/queue';

type SetReference = { stickerSetId: string; accessHash: string };

export async function fetchStickers({ stickerSetInfo: info }: { stickerSetInfo: AppStickerSetInfo }) {
  // A set known to be missing costs no request.
  if (info.isMissing) return undefined;

  // The short name wins if there is one, even if the id is known too. The id needs its access
  // hash.
  const stickerset =
    info.shortName === undefined
      ? toInputStickerSet(info.id, info.accessHash)
      : new Api.InputStickerSetShortName({ shortName: info.shortName });
  // With `shouldThrow`, a failed request rejects this call, so callers have to be ready for an
  // error as well as for `undefined`.
  const answer = await invokeRequest(new Api.messages.GetStickerSet({ stickerset, hash: 0 }), { shouldThrow: true });
  if (!(answer instanceof Api.messages.StickerSet)) return undefined;

  localDb.stickerSets[answer.set.id.toString()] = answer.set;
  // `toAppStickerPacks` needs the stickers in the record store, so `toAppStickers` stores them first.
  const stickers = toAppStickers(answer.documents);
  return { set: toAppStickerSet(answer.set), stickers, packs: toAppStickerPacks(answer.packs) };
}

export async function fetchStickerSets({ hash = '0' }: { hash?: string } = {}) {
  return takeInstalledSets(await invokeRequest(new Api.messages.GetAllStickers({ hash: BigInt(hash) })));
}

export async function fetchCustomEmojiSets({ hash = '0' }: { hash?: string } = {}) {
  return takeInstalledSets(await invokeRequest(new Api.messages.GetEmojiStickers({ hash: BigInt(hash) })));
}

/**
 * A failed request arrives here as `undefined`, which `instanceof` turns down just like an answer
 * of another class.
 */
function takeInstalledSets(answer: Api.messages.TypeAllStickers | undefined) {
  if (!(answer instanceof Api.messages.AllStickers)) return undefined;

  for (const set of answer.sets) addThumbnailToLocalDb(set);
  return { hash: answer.hash.toString(), sets: answer.sets.map(toAppStickerSet) };
}

/** The small picture of a set is downloaded through the set. */
function addThumbnailToLocalDb(set: Api.StickerSet) {
  // Covers a missing list of thumbnails as well as an empty one. A set without any picture is not
  // stored here.
  if (set.thumbs?.length || set.thumbDocumentId) localDb.stickerSets[set.id.toString()] = set;
}

export async function fetchFeaturedStickers({ hash = '0' }: { hash?: string } = {}) {
  return takeFeaturedSets(await invokeRequest(new Api.messages.GetFeaturedStickers({ hash: BigInt(hash) })));
}

/**
 * Asks with hash 0 each time, so the hash of the answer is of no use to the caller and is left
 * out.
 */
export async function fetchFeaturedEmojiStickers() {
  const featured = takeFeaturedSets(await invokeRequest(new Api.messages.GetFeaturedEmojiStickers({ hash: 0n })));
  return featured && { isPremium: featured.isPremium, sets: featured.sets };
}

function takeFeaturedSets(answer: Api.messages.TypeFeaturedStickers | undefined) {
  if (!(answer instanceof Api.messages.FeaturedStickers)) return undefined;
  // The flag is optional in the answer, and `Boolean` turns a missing one into `false`.
  return { isPremium: Boolean(answer.premium), ...takeCoveredSets(answer) };
}

export async function searchStickers({ query, hash = '0' }: { query: string; hash?: string }) {
  const answer = await invokeRequest(new Api.messages.SearchStickerSets({ q: query, hash: BigInt(hash) }));
  return answer instanceof Api.messages.FoundStickerSets ? takeCoveredSets(answer) : undefined;
}

function takeCoveredSets({ hash, sets }: { hash: bigint; sets: Api.TypeStickerSetCovered[] }) {
  for (const { set } of sets) addThumbnailToLocalDb(set);
  return { hash: hash.toString(), sets: sets.map(toAppCoveredStickerSet) };
}

export async function installStickerSet({ stickerSetId: id, accessHash }: SetReference) {
  const stickerset = toInputStickerSet(id, accessHash);
  const answer = await invokeRequest(new Api.messages.InstallStickerSet({ stickerset, archived: false }));
  // The date comes from `serverNowSeconds` and not from the answer, so that the page can show the
  // set as installed without loading it again.
  if (answer) queueUpdate({ '@type': 'updateStickerSet', id, stickerSet: { installedDate: serverNowSeconds() } });
}

export async function uninstallStickerSet({ stickerSetId: id, accessHash }: SetReference) {
  const stickerset = toInputStickerSet(id, accessHash);
  const isDone = await invokeRequest(new Api.messages.UninstallStickerSet({ stickerset }));
  // `installedDate` is named with the value `undefined` on purpose: if the key were left out,
  // merging the update would keep the old date.
  if (isDone) queueUpdate({ '@type': 'updateStickerSet', id, stickerSet: { installedDate: undefined } });
}
