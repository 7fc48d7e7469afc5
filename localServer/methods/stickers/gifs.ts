import { Api } from '../../schema';
import { documentOf } from '../media/incomingMedia';
import type { On } from '../registry';
import { KEPT_RECENT, noteChange, withDocument } from './personalLists';
import { documents, hashOf } from './sets';

/** Saved GIFs. */
export function addGifMethods(on: On): void {
  on(Api.messages.GetSavedGifs, (_request, call) => {
    const { savedGifs } = call.world.account(call.userId);
    return new Api.messages.SavedGifs({ hash: hashOf(savedGifs), gifs: documents(call, savedGifs) });
  });

  on(Api.messages.SaveGif, ({ id, unsave }, call) => {
    const account = call.world.account(call.userId);
    account.savedGifs = withDocument(account.savedGifs, documentOf(call, id).id, unsave, KEPT_RECENT);
    return noteChange(call, new Api.UpdateSavedGifs());
  });
}
