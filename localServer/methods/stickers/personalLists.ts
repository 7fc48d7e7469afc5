import { Api } from '../../schema';
import { documentOf } from '../media/incomingMedia';
import type { Call, On } from '../registry';
import { documents, hashOf, regularSets } from './sets';

export const KEPT_RECENT = 200;
const KEPT_FAVOURITES = 5;

/** Stickers that the user likes or has just used. */
export function addPersonalStickerMethods(on: On): void {
  on(Api.messages.GetRecentStickers, (_request, call) => {
    const { recentStickers } = call.world.account(call.userId);
    return new Api.messages.RecentStickers({ hash: hashOf(recentStickers), stickers: documents(call, recentStickers) });
  });

  on(Api.messages.GetFavedStickers, (_request, call) => {
    const { favedStickers } = call.world.account(call.userId);
    return new Api.messages.FavedStickers({ hash: hashOf(favedStickers), stickers: documents(call, favedStickers) });
  });

  on(Api.messages.GetStickers, ({ emoticon }, call) => {
    const found = regularSets(call).flatMap(({ packs }) =>
      packs.filter((pack) => emoticon.includes(pack.emoticon)).flatMap((pack) => pack.documents),
    );
    return new Api.messages.Stickers({ hash: hashOf(found), stickers: documents(call, found) });
  });

  on(Api.messages.FaveSticker, ({ id, unfave }, call) => {
    const account = call.world.account(call.userId);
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
}

export function withDocument(list: bigint[], id: bigint, isRemoved: boolean, limit: number): bigint[] {
  const others = list.filter((one) => one !== id);
  return isRemoved ? others : [id, ...others].slice(0, limit);
}

export function noteChange(call: Call, update: Api.TypeUpdate): true {
  call.world.accounts.changed(call.userId);
  call.news.tell(call.userId, update);
  return true;
}
