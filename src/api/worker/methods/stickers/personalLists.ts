/*
 * Loads the recent and favourite stickers and those for an emoji, and changes the first two lists.
 * Each load sends the hash of the list the caller has. An answer that isn't a full list gives
 * `undefined`, so the caller has to keep what it has.
 */
import type { AppSticker } from '../../../../shared/types';
import { Api } from '../../../kordex';
import { toAppStickers } from '../../builders/media';
import { invokeRequest } from '../../client';
import { queueUpdate } from '../../updates/queue';
import { toChosenDocument } from './chosenDocument';

const RECENT_STICKERS_LIMIT = 20;

type StoredSticker = Pick<AppSticker, 'id'>;

export async function fetchRecentStickers({ hash = '0' }: { hash?: string } = {}) {
  const answer = await invokeRequest(new Api.messages.GetRecentStickers({ hash: BigInt(hash) }));
  return answer instanceof Api.messages.RecentStickers ? takeStickers(answer, RECENT_STICKERS_LIMIT) : undefined;
}

export async function fetchFavoriteStickers({ hash = '0' }: { hash?: string } = {}) {
  const answer = await invokeRequest(new Api.messages.GetFavedStickers({ hash: BigInt(hash) }));
  return answer instanceof Api.messages.FavedStickers ? takeStickers(answer) : undefined;
}

export async function fetchStickersForEmoji({ emoji, hash = '0' }: { emoji: string; hash?: string }) {
  const answer = await invokeRequest(new Api.messages.GetStickers({ emoticon: emoji, hash: BigInt(hash) }));
  return answer instanceof Api.messages.Stickers ? takeStickers(answer) : undefined;
}

/**
 * Without a limit, `slice(0, undefined)` keeps the whole list. The hash becomes a string, such as
 * '-5' for -5n, which the next load turns back with `BigInt`.
 */
function takeStickers({ hash, stickers }: { hash: bigint; stickers: Api.TypeDocument[] }, limit?: number) {
  return { hash: hash.toString(), stickers: toAppStickers(stickers.slice(0, limit)) };
}

export async function faveSticker({ sticker, unfave = false }: { sticker: StoredSticker; unfave?: boolean }) {
  const id = toChosenDocument(sticker);
  const isDone = id && (await invokeRequest(new Api.messages.FaveSticker({ id, unfave })));
  // Queued after success only, so a failed request or an unknown document leaves the page's
  // favourites alone.
  if (isDone) queueUpdate({ '@type': 'updateFavoriteStickers' });
  return isDone;
}

/**
 * There is no request just for removal: the one that saves a sticker is sent with `unsave`. No
 * update is queued here.
 */
export async function removeRecentSticker({ sticker }: { sticker: StoredSticker }) {
  const id = toChosenDocument(sticker);
  // placeholder
  return id && invokeRequest(new Api.messages.SaveRecentSticker({ id, unsave: true }));
}

export function clearRecentStickers() {
  return invokeRequest(new Api.messages.ClearRecentStickers());
}
