/*
 * Answers requests about sticker sets: looking one up, listing installed ones, offering others,
 * searching, installing and removing. Handlers find a row through setOf or collect rows through
 * regularSets, then turn them into views for the caller, since whether a set is installed differs
 * by account. The account's installedSets holds the ids of sticker and emoji sets in one ordered
 * list, with the latest installed first. List answers carry a hash of their ids, which the client
 * sends back to learn whether its copy is still current.
 */
import { Api } from '../../schema';
import type { StickerSetRow } from '../../world/types';
import { badRequest } from '../failure';
import type { Call, On } from '../registry';

const EFFECT_SIZE = 'f';

/** Sets that clients ask for by their purpose, not by an id. */
const PURPOSES: Record<string, string> = {
  InputStickerSetAnimatedEmoji: 'AnimatedEmoji',
  InputStickerSetAnimatedEmojiAnimations: 'AnimatedEmojiAnimations',
  InputStickerSetEmojiGenericAnimations: 'EmojiGenericAnimations',
  InputStickerSetPremiumGifts: 'PremiumGifts',
  InputStickerSetEmojiDefaultTopicIcons: 'EmojiDefaultTopicIcons',
  InputStickerSetEmojiDefaultStatuses: 'EmojiDefaultStatuses',
};

export function addStickerSetMethods(on: On): void {
  on(Api.messages.GetStickerSet, ({ stickerset }, call) => fullSet(call, setOf(call, stickerset)));

  on(Api.messages.GetAllStickers, ({ hash }, call) => answerInstalled(call, hash, false));

  on(Api.messages.GetEmojiStickers, ({ hash }, call) => answerInstalled(call, hash, true));

  on(Api.messages.GetFeaturedStickers, ({ hash }, call) => answerFeatured(call, hash, false));

  on(Api.messages.GetFeaturedEmojiStickers, ({ hash }, call) => answerFeatured(call, hash, true));

  on(Api.messages.SearchStickerSets, ({ q, hash: known }, call) => {
    const query = q.trim().toLowerCase();
    // An empty query makes the condition falsy for each row, so a blank search finds nothing
    // instead of listing all sets. Otherwise a set matches by part of its title, or by a pack
    // whose emoji equals the text as typed.
    const found = regularSets(call).filter(
      ({ set, packs }) =>
        !set.emojis &&
        query &&
        (set.title.toLowerCase().includes(query) || packs.some(({ emoticon }) => emoticon === q)),
    );
    const hash = hashOf(found.map(({ set }) => set.id));
    if (known && known === hash) return new Api.messages.FoundStickerSetsNotModified();
    return new Api.messages.FoundStickerSets({ hash, sets: found.map((row) => covered(call, row)) });
  });

  on(Api.messages.InstallStickerSet, ({ stickerset }, call) => {
    const { set } = setOf(call, stickerset);
    const account = call.world.account(call.userId);
    // Installing a set again moves it to the top without a duplicate: with [3, 7] installed,
    // installing 7 gives [7, 3].
    account.installedSets = [set.id, ...account.installedSets.filter((id) => id !== set.id)];
    call.world.accounts.changed(call.userId);
    call.news.tell(call.userId, new Api.UpdateStickerSets({ emojis: set.emojis }));
    return new Api.messages.StickerSetInstallResultSuccess();
  });

  on(Api.messages.UninstallStickerSet, ({ stickerset }, call) => {
    const { set } = setOf(call, stickerset);
    const account = call.world.account(call.userId);
    // Removing a set that is not installed changes nothing in the list but still succeeds and
    // sends the update.
    account.installedSets = account.installedSets.filter((id) => id !== set.id);
    call.world.accounts.changed(call.userId);
    call.news.tell(call.userId, new Api.UpdateStickerSets({ emojis: set.emojis }));
    return true;
  });
}

/**
 * Resolves a client's reference by purpose, id or short name, the last without regard to case.
 * Returns the first matching row and fails if there is none, so callers need no check for a
 * missing set.
 */
export function setOf(call: Call, input: Api.TypeInputStickerSet): StickerSetRow {
  const purpose = PURPOSES[input.className];
  for (const row of call.world.stickerSets.values()) {
    // The check for a defined purpose matters: references by id or name have none, and neither do
    // regular sets, so without it undefined would equal undefined and the first regular set would
    // be returned.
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
 * Sets with a purpose serve the client itself, so they are kept out of search, featured lists and
 * stickers found by emoji.
 */
export function regularSets({ world }: Call): StickerSetRow[] {
  return [...world.stickerSets.values()].filter(({ purpose }) => !purpose);
}

function viewOf(call: Call, { set }: StickerSetRow): Api.StickerSet {
  const isInstalled = call.world.account(call.userId).installedSets.includes(set.id);
  // Class metadata of the stored object is dropped, so that just its data fields go into the new
  // one. Building a copy keeps the caller's installed state out of the row that all users share.
  const { className: _name, CONSTRUCTOR_ID: _id, SUBCLASS_OF_ID: _type, classType: _kind, ...fields } = set;
  // The date is a mark and not a real time: 1 for an installed set, undefined for others.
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
  // The result follows the order of installedSets, and ids without a stored set fall out through
  // the empty array.
  const sets = call.world
    .account(call.userId)
    .installedSets.flatMap((id) => call.world.stickerSets.get(id) ?? [])
    .filter(({ set }) => Boolean(set.emojis) === isEmoji);
  // The hash depends on order too, so moving a set to the top makes the client's copy outdated
  // even though the same sets are installed.
  const current = hashOf(sets.map(({ set }) => set.id));
  if (hash && hash === current) return new Api.messages.AllStickersNotModified();
  return new Api.messages.AllStickers({ hash: current, sets: sets.map((row) => viewOf(call, row)) });
}

function answerFeatured(call: Call, known: bigint, isEmoji: boolean): Api.messages.TypeFeaturedStickers {
  const { installedSets } = call.world.account(call.userId);
  // Installed sets are not offered, so installing or removing one changes this list and its hash
  // as well. The Boolean conversion lets a missing emojis flag count as false.
  const sets = regularSets(call).filter(
    ({ set }) => Boolean(set.emojis) === isEmoji && !installedSets.includes(set.id),
  );
  const hash = hashOf(sets.map(({ set }) => set.id));
  if (known && known === hash) return new Api.messages.FeaturedStickersNotModified();
  return new Api.messages.FeaturedStickers({
    hash,
    sets: sets.map((row) => covered(call, row)),
  });
}

/**
 * An emoji set is sent whole, with its packs, while a sticker set shows at most its first five
 * documents as a preview.
 */
function covered(call: Call, row: StickerSetRow): Api.TypeStickerSetCovered {
  const set = viewOf(call, row);
  const all = documents(call, row.documentIds);
  if (set.emojis) return new Api.StickerSetFullCovered({ set, packs: row.packs, documents: all });
  return new Api.StickerSetMultiCovered({ set, covers: all.slice(0, 5) });
}

/**
 * Keeps the order of the ids and silently leaves out those without a stored document, so the
 * result can be shorter than the input.
 */
export function documents({ world }: Call, ids: bigint[]): Api.Document[] {
  return ids.flatMap((id) => world.documents.get(id) ?? []);
}

/** Stickers with an effect play an animation around themselves when they are sent. */
export function hasEffect({ videoThumbs = [] }: Api.Document): boolean {
  // Documents without video thumbnails get an empty list by default and so have no effect.
  return videoThumbs.some((size) => size instanceof Api.VideoSize && size.type === EFFECT_SIZE);
}

/** A number that changes with the list, so that clients can tell whether theirs is current. An empty list has 0. */
export function hashOf(ids: readonly bigint[]): bigint {
  let hash = 0n;
  // Multiplying before adding makes the order count: [5, 7] gives 6 * 1000003 + 8 = 6000026, but
  // [7, 5] gives 8000030. Adding 1 keeps an id of 0 from leaving the hash at 0. Cutting to 62
  // signed bits after each step keeps the number bounded, however long the list is.
  for (const id of ids) hash = BigInt.asIntN(62, hash * 1_000_003n + id + 1n);
  return hash;
}
