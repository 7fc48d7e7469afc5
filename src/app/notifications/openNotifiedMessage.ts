/*
 * Opens the chat of a notification, at its message if there is an id, as soon as the app has
 * synced and the main bundle is there. Without a chat id, nothing happens.
 */
import { getActions } from '../../global';
import type { NotifiedMessage } from '../../shared/serviceWorkerMessages';
import { Bundles, ensureBundleLoaded } from '../bundles';
import { runWhenSynced } from '../session/runWhenSynced';

export function openNotifiedMessage({ chatId, messageId, shouldReplaceHistory }: NotifiedMessage) {
  if (!chatId) return;
  runWhenSynced('notification', async () => {
    await ensureBundleLoaded(Bundles.Main);
    if (messageId) getActions().focusMessage({ chatId, messageId, shouldReplaceHistory });
    else getActions().openChat({ id: chatId, shouldReplaceHistory });
  });
}
