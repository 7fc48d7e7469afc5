import { isLocalMessageId } from '../../../../shared/messageIds';
import type { AppMessage, AppUpdateOf } from '../../../../shared/types';
import { addActionHandler, addGlobalListener, getActions, getGlobal } from '../../..';
import { isChatChannel } from '../../../helpers';
import { selectChat, selectChatMessage } from '../../../selectors';
import type { GlobalState } from '../../../types';

// After an interruption the server may tell of a message from here before it confirms it, and nothing says that it is the
// one that is still shown as being sent. So what looks like one of these waits until they have arrived or failed.

const waiting = new Set<AppUpdateOf<'newMessage'>>();

/** Says whether the update has to wait. It comes again unless the confirmation has brought its message. */
export function waitForConfirmation(global: GlobalState, update: AppUpdateOf<'newMessage'>) {
  const isWaiting = isLikeUnconfirmed(global, update.message);
  if (isWaiting) waiting.add(update);
  return isWaiting;
}

function isLikeUnconfirmed(global: GlobalState, { id, chatId, content, isOutgoing }: AppMessage) {
  const chat = selectChat(global, chatId);
  // A channel itself is the author of its posts.
  if (isLocalMessageId(id) || !chat || !(isOutgoing || isChatChannel(chat))) return false;
  return Object.values(global.outbox).some(
    (entry) =>
      entry.chatId === chatId &&
      entry.localIds?.some((localId) => {
        const local = selectChatMessage(global, chatId, localId);
        return local && local.content.text?.text === content.text?.text;
      }),
  );
}

addGlobalListener(() => {
  for (const update of waiting) {
    const global = getGlobal();
    if (isLikeUnconfirmed(global, update.message)) continue;
    waiting.delete(update);
    if (!selectChatMessage(global, update.chatId, update.id)) getActions().apiUpdate(update);
  }
});

addActionHandler('reset', () => waiting.clear());
