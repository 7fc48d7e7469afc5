/*
 * Applies the sticker and emoji rules around sending a message. checkPremiumContent looks at a
 * draft, and either throws or edits its entities in place. noteUse records what was used on the
 * sender's account: the recent stickers and, on request, the order of the installed sets. Both
 * find the sticker with stickerIn, which ignores media that is not a sticker document.
 */
import { Api } from '../../schema';
import { userKey } from '../../world/peers';
import type { Draft } from '../../world/posting';
import { forbidden } from '../failure';
import type { Call } from '../registry';
import { KEPT_RECENT, withDocument } from './personalLists';
import { hasEffect } from './sets';

/** Without premium, stickers with an effect are refused, and paid custom emoji become plain ones. */
export function checkPremiumContent(call: Call, draft: Draft): void {
  const { user, world } = call;
  if (user.isPremium) return;
  const sticker = stickerIn(draft.media);
  if (sticker && hasEffect(sticker)) throw forbidden('PREMIUM_ACCOUNT_REQUIRED');
  // In the chat with oneself, paid custom emoji stay. The exemption comes after the sticker check,
  // so stickers with an effect are refused there too.
  if (draft.to === userKey(user.id)) return;
  // Dropping the entity leaves the text alone, which is how the emoji becomes a plain one. Other
  // entities pass through, and a draft without entities stays without them.
  draft.entities = draft.entities?.filter((entity) => {
    if (!(entity instanceof Api.MessageEntityCustomEmoji)) return true;
    return isFreeEmoji(world.documents.get(entity.documentId));
  });
}

/**
 * An unknown document counts as not free, so an emoji that cannot be looked up loses its entity.
 */
export function isFreeEmoji(document: Api.Document | undefined): boolean {
  return Boolean(document?.attributes.some((one) => one instanceof Api.DocumentAttributeCustomEmoji && one.free));
}

/** Adds a sent sticker to the recent ones. With `movesSets`, its set moves to the top of the user's list. */
export function noteUse(call: Call, { media, entities = [] }: Draft, movesSets = false): void {
  const { world, news, userId } = call;
  const account = world.account(userId);
  const sticker = stickerIn(media);
  if (sticker) {
    account.recentStickers = withDocument(account.recentStickers, sticker.id, false, KEPT_RECENT);
    world.accounts.changed(userId);
    news.tell(userId, new Api.UpdateRecentStickers());
  }
  if (!movesSets) return;

  const emoji = entities.flatMap((one) =>
    one instanceof Api.MessageEntityCustomEmoji ? (world.documents.get(one.documentId) ?? []) : [],
  );
  // Sets are moved one after another, so the last one used ends on top. With [C, A, B] installed,
  // emoji from A and then B give [A, C, B] and finally [B, A, C].
  for (const document of [...(sticker ? [sticker] : []), ...emoji]) moveSetToTop(call, document);
}

function moveSetToTop({ world, news, userId }: Call, document: Api.Document): void {
  const account = world.account(userId);
  const id = setIdOf(document);
  const set = id === undefined ? undefined : world.stickerSets.get(id)?.set;
  // Using a sticker or emoji from a set that the user has not installed must not install it.
  if (!set || !account.installedSets.includes(set.id)) return;
  // Sticker and emoji sets share one list, so "on top" is judged within the set's own kind. With
  // emoji set 9 before sticker set 4, the latter is already the first of its kind, and no update
  // is sent.
  const sameKind = account.installedSets.filter((one) => world.stickerSets.get(one)?.set.emojis === set.emojis);
  if (sameKind[0] === set.id) return;
  account.installedSets = [set.id, ...account.installedSets.filter((one) => one !== set.id)];
  world.accounts.changed(userId);
  news.tell(userId, new Api.UpdateMoveStickerSetToTop({ emojis: set.emojis, stickerset: set.id }));
}

function stickerIn(media: Api.TypeMessageMedia | undefined): Api.Document | undefined {
  if (!(media instanceof Api.MessageMediaDocument) || !(media.document instanceof Api.Document)) return undefined;
  const isSticker = media.document.attributes.some((one) => one instanceof Api.DocumentAttributeSticker);
  return isSticker ? media.document : undefined;
}

/**
 * A document names its set in its sticker or custom emoji attribute. A reference that is not by id
 * is passed over, and the caller then moves nothing.
 */
function setIdOf({ attributes }: Api.Document): bigint | undefined {
  for (const one of attributes) {
    const isOfSet = one instanceof Api.DocumentAttributeSticker || one instanceof Api.DocumentAttributeCustomEmoji;
    if (isOfSet && one.stickerset instanceof Api.InputStickerSetID) return one.stickerset.id;
  }
  return undefined;
}
