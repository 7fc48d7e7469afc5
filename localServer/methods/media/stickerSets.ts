/*
 * Answers requests about sticker sets, custom emoji, favourites and saved GIFs, from the sets of
 * the world and the id lists of the caller's account. The account holds bare ids, newest first,
 * and reading turns them into documents plus a hash of the list. A change assigns a new list, then
 * reports the account as changed and tells the caller with an update. Sets with a purpose stay out
 * of searches and featured lists and are reached through setOf.
 */
import { Api } from '../../schema';
import type { StickerSetRow } from '../../world/types';
import { badRequest } from '../failure';
import type { Call, On } from '../registry';
import { documentOf } from './incomingMedia';

/**
 * Limits the recent stickers and the saved GIFs alike.
 */
const KEPT_RECENT = 200;
const KEPT_FAVOURITES = 5;

/** The sets that clients ask for by what they are for. */
const PURPOSES: Record<string, string> = {
  InputStickerSetAnimatedEmoji: 'AnimatedEmoji',
  InputStickerSetAnimatedEmojiAnimations: 'AnimatedEmojiAnimations',
  InputStickerSetEmojiGenericAnimations: 'EmojiGenericAnimations',
  InputStickerSetPremiumGifts: 'PremiumGifts',
  InputStickerSetEmojiDefaultTopicIcons: 'EmojiDefaultTopicIcons',
  InputStickerSetEmojiDefaultStatuses: 'EmojiDefaultStatuses',
};

/** Stickers, custom emoji and saved GIFs. */
export function addStickerMethods(on: On): void {
  on(Api.messages.GetStickerSet, ({ stickerset }, call) => fullSet(call, setOf(call, stickerset)));

  on(Api.messages.GetAllStickers, ({ hash }, call) => answerInstalled(call, hash, false));
  on(Api.messages.GetEmojiStickers, ({ hash }, call) => answerInstalled(call, hash, true));

  on(Api.messages.GetRecentStickers, (_request, call) => {
    const { recentStickers } = call.world.account(call.userId);
    return new Api.messages.RecentStickers({ hash: hashOf(recentStickers), stickers: documents(call, recentStickers) });
  });

  on(Api.messages.GetFavedStickers, (_request, call) => {
    const { favedStickers } = call.world.account(call.userId);
    return new Api.messages.FavedStickers({ hash: hashOf(favedStickers), stickers: documents(call, favedStickers) });
  });

  on(Api.messages.GetStickers, ({ emoticon }, call) => {
    // The test asks whether the requested text contains the pack's emoticon, so a heart followed
    // by a variation selector still finds the pack of the plain heart. The search covers regular
    // sets whether or not the caller has installed them.
    const found = regularSets(call).flatMap(({ packs }) =>
      packs.filter((pack) => emoticon.includes(pack.emoticon)).flatMap((pack) => pack.documents),
    );
    return new Api.messages.Stickers({ hash: hashOf(found), stickers: documents(call, found) });
  });

  on(Api.messages.GetFeaturedStickers, (_request, call) => answerFeatured(call, false));
  on(Api.messages.GetFeaturedEmojiStickers, (_request, call) => answerFeatured(call, true));

  on(Api.messages.SearchStickerSets, ({ q }, call) => {
    // An empty query is part of every title, so it finds all regular sets.
    const found = regularSets(call).filter(({ set }) => set.title.toLowerCase().includes(q.toLowerCase()));
    return new Api.messages.FoundStickerSets({
      hash: hashOf(found.map(({ set }) => set.id)),
      sets: found.map((row) => covered(call, row)),
    });
  });

  on(Api.messages.InstallStickerSet, ({ stickerset }, call) => {
    // An unknown set throws here, before the account is touched.
    const { set } = setOf(call, stickerset);
    const account = call.world.account(call.userId);
    // Taking the id out before putting it in front avoids duplicates and moves a set that is
    // installed again to the top: installing 3 into [1, 2, 3] gives [3, 1, 2].
    account.installedSets = [set.id, ...account.installedSets.filter((id) => id !== set.id)];
    call.world.accounts.changed(call.userId);
    call.news.tell(call.userId, new Api.UpdateStickerSets({ emojis: set.emojis }));
    return new Api.messages.StickerSetInstallResultSuccess();
  });

  on(Api.messages.UninstallStickerSet, ({ stickerset }, call) => {
    const { set } = setOf(call, stickerset);
    const account = call.world.account(call.userId);
    // Removing a set that isn't installed leaves the same ids and still counts as success.
    account.installedSets = account.installedSets.filter((id) => id !== set.id);
    call.world.accounts.changed(call.userId);
    call.news.tell(call.userId, new Api.UpdateStickerSets({ emojis: set.emojis }));
    return true;
  });

  on(Api.messages.FaveSticker, ({ id, unfave }, call) => {
    const account = call.world.account(call.userId);
    // documentOf throws for an unknown document or a reference it rejects, and the list then stays
    // as it was. A sixth favourite pushes out the oldest.
    account.favedStickers = withDocument(account.favedStickers, documentOf(call, id).id, unfave, KEPT_FAVOURITES);
    return noteChange(call, new Api.UpdateFavedStickers());
  });

  on(Api.messages.SaveRecentSticker, ({ id, unsave }, call) => {
    const account = call.world.account(call.userId);
    account.recentStickers = withDocument(account.recentStickers, documentOf(call, id).id, unsave, KEPT_RECENT);
    return noteChange(call, new Api.UpdateRecentStickers());
  });

  on(Api.messages.ClearRecentStickers, (_request, call) => {
    call.world.account(call.userId).recentStickers = [];
    return noteChange(call, new Api.UpdateRecentStickers());
  });

  on(Api.messages.GetSavedGifs, (_request, call) => {
    const { savedGifs } = call.world.account(call.userId);
    return new Api.messages.SavedGifs({ hash: hashOf(savedGifs), gifs: documents(call, savedGifs) });
  });

  on(Api.messages.SaveGif, ({ id, unsave }, call) => {
    const account = call.world.account(call.userId);
    account.savedGifs = withDocument(account.savedGifs, documentOf(call, id).id, unsave, KEPT_RECENT);
    return noteChange(call, new Api.UpdateSavedGifs());
  });

  // Unknown ids are skipped, so the answer can be shorter than the request and positions in the
  // two need not match.
  on(Api.messages.GetCustomEmojiDocuments, ({ documentId }, call) => documents(call, documentId));

  on(Api.messages.GetEmojiKeywordsDifference, ({ langCode, fromVersion }) => {
    // A client at version 0 gets the whole table, and one that names a later version gets no
    // keywords. While the version below stays 1, such a client doesn't learn of edits to KEYWORDS.
    const keywords = fromVersion
      ? []
      : KEYWORDS.map(([keyword, ...emoticons]) => new Api.EmojiKeyword({ keyword, emoticons }));
    return new Api.EmojiKeywordsDifference({ langCode, fromVersion, version: 1, keywords });
  });

  on(Api.messages.GetAvailableReactions, (_request, call) => {
    // Without a set for this purpose the answer is an empty list, not an error.
    const set = [...call.world.stickerSets.values()].find(({ purpose }) => purpose === 'Reactions');
    const reactions = (set?.packs ?? []).map(({ emoticon, documents: ids }) => {
      // The first document of a pack serves as all its animations, and also as the still icon if
      // the set has none for that emoticon.
      const [animation] = documents(call, ids);
      return new Api.AvailableReaction({
        reaction: emoticon,
        title: REACTION_TITLES[emoticon] ?? emoticon,
        staticIcon: call.world.documents.get(set?.stills?.[emoticon] ?? 0n) ?? animation,
        appearAnimation: animation,
        selectAnimation: animation,
        activateAnimation: animation,
        effectAnimation: animation,
        aroundAnimation: animation,
        centerIcon: animation,
      });
    });
    return new Api.messages.AvailableReactions({ hash: reactions.length, reactions });
  });
}

/**
 * The first entry of a row is the keyword and the rest are its emoticons. The table is read when a
 * request runs, after the module has loaded, so it can stand below the function that uses it.
 */
const KEYWORDS = [
  ['happy', '😀', '😃', '😄'],
  ['love', '❤', '😍'],
  ['sad', '😢', '😞'],
  ['party', '🎉', '🥳'],
  ['sun', '☀', '🌞'],
  ['tree', '🌳', '🌲'],
  ['yes', '👍', '✅'],
  ['no', '👎', '❌'],
];

/**
 * A reaction that is missing here gets its emoticon as its title.
 */
const REACTION_TITLES: Record<string, string> = {
  '👍': 'Thumbs Up',
  '👎': 'Thumbs Down',
  '❤': 'Red Heart',
  '🔥': 'Fire',
  '🎉': 'Party Popper',
  '😁': 'Beaming Face',
  '🤔': 'Thinking Face',
  '😢': 'Crying Face',
  '👏': 'Clapping Hands',
  '🤩': 'Star-Struck',
};

export function setOf(call: Call, input: Api.TypeInputStickerSet): StickerSetRow {
  // Undefined for a set that is asked for by id or short name.
  const purpose = PURPOSES[input.className];
  for (const row of call.world.stickerSets.values()) {
    // Without the first half of this test, an input without a purpose would match the first set
    // without one, because undefined equals undefined.
    if (purpose && row.purpose === purpose) return row;
    if (input instanceof Api.InputStickerSetID && row.set.id === input.id) return row;
    if (
      input instanceof Api.InputStickerSetShortName &&
      row.set.shortName.toLowerCase() === input.shortName.toLowerCase()
    )
      return row;
  }
  throw badRequest('STICKERSET_INVALID');
}

/**
 * Leaves out the sets that serve a purpose, such as the reactions.
 */
function regularSets({ world }: Call): StickerSetRow[] {
  return [...world.stickerSets.values()].filter(({ purpose }) => !purpose);
}

function viewOf(call: Call, { set }: StickerSetRow): Api.StickerSet {
  const isInstalled = call.world.account(call.userId).installedSets.includes(set.id);
  // The members that belong to the class are split off, so that just the data of the set reaches
  // the constructor. The result is a new object because the installed mark depends on the caller,
  // while the stored set is shared by all accounts.
  const { className: _name, CONSTRUCTOR_ID: _id, SUBCLASS_OF_ID: _type, classType: _kind, ...fields } = set;
  // The account keeps no time of installation, so 1 simply stands for installed.
  return new Api.StickerSet({ ...fields, installedDate: isInstalled ? 1 : undefined });
}

function fullSet(call: Call, row: StickerSetRow): Api.messages.StickerSet {
  return new Api.messages.StickerSet({
    set: viewOf(call, row),
    packs: row.packs,
    documents: documents(call, row.documentIds),
  });
}

function answerInstalled(call: Call, hash: bigint, isEmoji: boolean): Api.messages.TypeAllStickers {
  // Follows the account's order, and an id whose set no longer exists drops out through the empty
  // array.
  const sets = call.world
    .account(call.userId)
    .installedSets.flatMap((id) => call.world.stickerSets.get(id) ?? [])
    .filter(({ set }) => Boolean(set.emojis) === isEmoji);
  const current = hashOf(sets.map(({ set }) => set.id));
  // The hash of an empty list is 0, which is also what a client without a list sends. The first
  // test makes sure that such a client gets a real list and not the answer that nothing has
  // changed.
  if (hash && hash === current) return new Api.messages.AllStickersNotModified();
  return new Api.messages.AllStickers({ hash: current, sets: sets.map((row) => viewOf(call, row)) });
}

function answerFeatured(call: Call, isEmoji: boolean): Api.messages.FeaturedStickers {
  const { installedSets } = call.world.account(call.userId);
  const sets = regularSets(call).filter(
    ({ set }) => Boolean(set.emojis) === isEmoji && !installedSets.includes(set.id),
  );
  return new Api.messages.FeaturedStickers({
    hash: hashOf(sets.map(({ set }) => set.id)),
    sets: sets.map((row) => covered(call, row)),
  });
}

function covered(call: Call, row: StickerSetRow): Api.TypeStickerSetCovered {
  const set = viewOf(call, row);
  const all = documents(call, row.documentIds);
  if (set.emojis) return new Api.StickerSetFullCovered({ set, packs: row.packs, documents: all });
  // Other sets show their first five documents as covers, while emoji sets above come complete
  // with their packs.
  return new Api.StickerSetMultiCovered({ set, covers: all.slice(0, 5) });
}

/**
 * Keeps the order of the ids and leaves out those without a document.
 */
function documents({ world }: Call, ids: bigint[]): Api.Document[] {
  return ids.flatMap((id) => world.documents.get(id) ?? []);
}

/**
 * Returns a new list with the id in front, or without it. With a limit of 5, adding 6 to [5, 4, 3,
 * 2, 1] gives [6, 5, 4, 3, 2], and adding 3 to the same list gives [3, 5, 4, 2, 1]. Removing an id
 * that isn't there changes nothing.
 */
function withDocument(list: bigint[], id: bigint, isRemoved: boolean, limit: number): bigint[] {
  const others = list.filter((one) => one !== id);
  return isRemoved ? others : [id, ...others].slice(0, limit);
}

function noteChange(call: Call, update: Api.TypeUpdate): true {
  call.world.accounts.changed(call.userId);
  call.news.tell(call.userId, update);
  return true;
}

/** Any change of the list changes the number, and an empty list has none. */
function hashOf(ids: readonly bigint[]): bigint {
  let hash = 0n;
  // Multiplying before adding makes the order count: [1, 2] gives 2000009 and [2, 1] gives
  // 3000011. The added 1 lets an id of 0 count too, and the cut to 62 bits keeps the number within
  // a signed 64-bit field.
  for (const id of ids) hash = BigInt.asIntN(62, hash * 1_000_003n + id + 1n);
  return hash;
}
