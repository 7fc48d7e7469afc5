/*
 * Stores the caller's recent and favourite stickers as lists of document ids on the account, and
 * finds stickers by emoji. Reads hash the ids and load the documents only if the client's hash
 * differs. Writes replace the list with the result of withDocument and then go through noteChange,
 * which reports the account and tells the user. The GIF methods and the recording of sent stickers
 * reuse withDocument, so these lists share one order: newest first.
 */
import { Api } from '../../schema';
import type { StickerSetRow } from '../../world/types';
import { documentOf } from '../media/incomingMedia';
import type { Call, On } from '../registry';
import { documents, hasEffect, hashOf, regularSets } from './sets';

export const KEPT_RECENT = 200;
const ALL_EFFECTS = '⭐️⭐️';
const OWN_EFFECTS = '📂⭐️';
const KEPT_FAVOURITES = { free: 5, premium: 10 };

/** The user's recent and favourite stickers. */
export function addPersonalStickerMethods(on: On): void {
  on(Api.messages.GetRecentStickers, ({ hash: known }, call) => {
    const { recentStickers } = call.world.account(call.userId);
    const hash = hashOf(recentStickers);
    // A hash of 0 means that the client has no list yet. An empty list also hashes to 0, so it is
    // answered in full.
    if (known && known === hash) return new Api.messages.RecentStickersNotModified();
    return new Api.messages.RecentStickers({ hash, stickers: documents(call, recentStickers) });
  });

  on(Api.messages.GetFavedStickers, ({ hash: known }, call) => {
    const { favedStickers } = call.world.account(call.userId);
    const hash = hashOf(favedStickers);
    if (known && known === hash) return new Api.messages.FavedStickersNotModified();
    return new Api.messages.FavedStickers({ hash, stickers: documents(call, favedStickers) });
  });

  on(Api.messages.GetStickers, ({ emoticon, hash: known }, call) => {
    const found = stickersFor(call, emoticon);
    const hash = hashOf(found);
    if (known && known === hash) return new Api.messages.StickersNotModified();
    return new Api.messages.Stickers({ hash, stickers: documents(call, found) });
  });

  on(Api.messages.FaveSticker, ({ id, unfave }, call) => {
    const account = call.world.account(call.userId);
    // The limit is applied when a sticker is added, not when premium ends. A user with ten
    // favourites who loses premium keeps them until the next addition cuts the list to five.
    const limit = call.user.isPremium ? KEPT_FAVOURITES.premium : KEPT_FAVOURITES.free;
    account.favedStickers = withDocument(account.favedStickers, documentOf(call, id).id, unfave, limit);
    return noteChange(call, new Api.UpdateFavedStickers());
  });

  on(Api.messages.SaveRecentSticker, ({ id, unsave }, call) => {
    const account = call.world.account(call.userId);
    account.recentStickers = withDocument(account.recentStickers, documentOf(call, id).id, unsave, KEPT_RECENT);
    return noteChange(call, new Api.UpdateRecentStickers());
  });

  on(Api.messages.ClearRecentStickers, (_request, call) => {
    // A new array replaces the old one, and its hash becomes 0.
    call.world.account(call.userId).recentStickers = [];
    return noteChange(call, new Api.UpdateRecentStickers());
  });
}

/**
 * Finds stickers by an emoji. Two special signs stand for all stickers with an effect, and for those of the user's own
 * sets.
 */
function stickersFor(call: Call, sign: string): bigint[] {
  // Sets with a purpose and emoji sets are left out before the sign is looked at, so neither
  // special sign can bring them in.
  const sets = regularSets(call).filter(({ set }) => !set.emojis);
  const { installedSets } = call.world.account(call.userId);
  const withEffects = (rows: StickerSetRow[]) =>
    documents(
      call,
      rows.flatMap(({ documentIds }) => documentIds),
    )
      .filter(hasEffect)
      .map(({ id }) => id);
  // Both special signs must be handled before the search through packs, because they contain a
  // star and would otherwise match packs for that emoji.
  if (sign === ALL_EFFECTS) return withEffects(sets);
  if (sign === OWN_EFFECTS) return withEffects(sets.filter(({ set }) => installedSets.includes(set.id)));
  // The test asks whether the sign contains the pack's emoji, not whether they are equal. A heart
  // sent with a variation selector thus still finds a pack stored under the bare heart. A sticker
  // in two matching packs is listed twice.
  return sets.flatMap(({ packs }) =>
    packs.filter((pack) => sign.includes(pack.emoticon)).flatMap((pack) => pack.documents),
  );
}

/**
 * Returns a new array, so the caller must store the result. The id is taken out first, which
 * prevents duplicates and lets a repeated addition move it to the front. With a limit of 5, adding
 * 6 to [1, 2, 3, 4, 5] gives [6, 1, 2, 3, 4], and adding 3 gives [3, 1, 2, 4, 5]. Removing an
 * absent id leaves the contents as they were.
 */
export function withDocument(list: bigint[], id: bigint, isRemoved: boolean, limit: number): bigint[] {
  const others = list.filter((one) => one !== id);
  return isRemoved ? others : [id, ...others].slice(0, limit);
}

/**
 * Call this after the account has been altered. The constant true is the reply that the handlers
 * pass on to the client.
 */
export function noteChange(call: Call, update: Api.TypeUpdate): true {
  call.world.accounts.changed(call.userId);
  call.news.tell(call.userId, update);
  return true;
}
