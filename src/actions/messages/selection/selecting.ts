/*
 * Keeps track of which messages are selected in a tab. The handlers find the chat through the
 * tab's current message list and leave the actual change to the selection reducers. What they
 * return becomes the new state, while undefined leaves it as it is, for example when no list is
 * open. Toggling also explains the context menu for as long as the state asks for that hint.
 */
import { translate } from '../../../app/localization';
import { HAS_COARSE_POINTER } from '../../../framework';
import { addActionHandler } from '../../../global';
import { clearSelectedMessages, replaceSelectedMessages, toggleSelectedMessage } from '../../../global/reducers';
import { selectCurrentMessageList } from '../../../global/selectors';

declare module '../../../global/actionPayloads' {
  interface ActionPayloads {
    /** Starts selecting messages in the open chat. Selects the given message, if any. */
    enterMessageSelectMode: { messageId?: number; tabId?: number } | undefined;
    /**
     * Selects or deselects a message. Albums and groups of files are selected as a whole.
     * With `withShift`, selects all messages from the last selected one to this one.
     */
    toggleMessageSelection: {
      messageId: number;
      groupedId?: string;
      childMessageIds?: number[];
      withShift?: boolean;
      tabId?: number;
    };
    exitMessageSelectMode: { tabId?: number } | undefined;
    disableContextMenuHint: undefined;
  }
}

addActionHandler('enterMessageSelectMode', (global, _actions, payload) => {
  const { messageId, tabId } = payload ?? {};
  const messageList = selectCurrentMessageList(global, tabId);
  return messageList && replaceSelectedMessages(global, messageList.chatId, messageId, tabId);
});

addActionHandler('toggleMessageSelection', (global, actions, payload) => {
  const { messageId, groupedId, childMessageIds, withShift, tabId } = payload;
  const messageList = selectCurrentMessageList(global, tabId);
  if (!messageList) return undefined;

  if (global.shouldShowContextMenuHint) {
    actions.disableContextMenuHint();
    actions.showNotification({
      message: translate(
        HAS_COARSE_POINTER
          ? 'To **edit** or **reply**, close this menu. Then long tap on a message.'
          : 'To **edit** or **reply**, close this menu. Then right click on a message.',
      ),
      tabId,
    });
  }
  const { chatId, threadId, type } = messageList;
  const newGlobal = toggleSelectedMessage(
    global,
    chatId,
    threadId,
    type,
    messageId,
    groupedId,
    childMessageIds,
    withShift,
    tabId,
  );
  // The same object coming back is the sign that the reducer selected nothing, as when a range
  // with `withShift` reaches across messages that haven't loaded. The selection stays as it was,
  // and the user learns how to get the missing part.
  if (newGlobal === global) {
    const message = translate('Some messages in between have not loaded yet. Scroll through them first.');
    actions.showNotification({ message, tabId });
  }
  return newGlobal;
});

addActionHandler('exitMessageSelectMode', (global, _actions, payload) => clearSelectedMessages(global, payload?.tabId));

// Once the hint is off, this returns undefined, so a repeated call doesn't create a new state.
addActionHandler('disableContextMenuHint', (global) =>
  global.shouldShowContextMenuHint ? { ...global, shouldShowContextMenuHint: false } : undefined,
);
