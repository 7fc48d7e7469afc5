/*
 * Keeps the caller's saved GIFs as document ids, newest first, and answers with the full documents
 * or a short "not modified" when the client's hash still fits.
 */
import { Api } from '../../schema';
import { documentOf } from '../media/incomingMedia';
import type { On } from '../registry';
import { KEPT_RECENT, noteChange, withDocument } from './personalLists';
import { documents, hashOf } from './sets';

export function addGifMethods(on: On): void {
  on(Api.messages.GetSavedGifs, ({ hash: known }, call) => {
    const { savedGifs } = call.world.account(call.userId);
    const hash = hashOf(savedGifs);
    if (known && known === hash) return new Api.messages.SavedGifsNotModified();
    return new Api.messages.SavedGifs({ hash, gifs: documents(call, savedGifs) });
  });

  on(Api.messages.SaveGif, ({ id, unsave }, call) => {
    const account = call.world.account(call.userId);
    // Saving a GIF again moves it to the front, and beyond 200 entries the last one drops out.
    account.savedGifs = withDocument(account.savedGifs, documentOf(call, id).id, unsave, KEPT_RECENT);
    return noteChange(call, new Api.UpdateSavedGifs());
  });
}
