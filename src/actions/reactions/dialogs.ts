/*
 * Keeps the state of two windows per tab: `reactionPicker` for choosing a reaction to a message or
 * a story, and `reactorModal` for the list of reactors. The handlers make no requests; they
 * replace the entry as a whole, so nothing of an earlier target is left when another one is
 * opened.
 */
import { addActionHandler } from '../../global';
import { writeTabState } from '../../global/reducers';
import { selectIsReactionPickerOpen, selectTabRecord } from '../../global/selectors';

/** The picker with all reactions, and the list of people who have reacted. */
declare module '../../global/actionPayloads' {
  interface ActionPayloads {
    /** `position` is a point in the window. */
    openMessageReactionPicker: {
      chatId: string;
      messageId: number;
      position: { x: number; y: number };
      tabId?: number;
    };
    /** With `sendAsMessage`, the reaction is sent to the author as a message. */
    openStoryReactionPicker: {
      peerId: string;
      storyId: number;
      position: { x: number; y: number };
      sendAsMessage?: boolean;
      tabId?: number;
    };
    closeReactionPicker: { tabId?: number } | undefined;
    openReactorListModal: { chatId: string; messageId: number; tabId?: number };
    closeReactorListModal: { tabId?: number } | undefined;
  }
}

addActionHandler('openMessageReactionPicker', (global, _actions, { tabId, ...reactionPicker }) =>
  writeTabState(global, { reactionPicker }, tabId),
);

// The peer is stored as `storyPeerId`, whereas the picker of a message has a `chatId`.
addActionHandler('openStoryReactionPicker', (global, _actions, { peerId, storyId, position, sendAsMessage, tabId }) =>
  writeTabState(global, { reactionPicker: { storyPeerId: peerId, storyId, position, sendAsMessage } }, tabId),
);

addActionHandler('closeReactionPicker', (global, _actions, payload) => {
  // Closing drops the message or story and the position, but keeps these two fields. The entry
  // therefore still exists afterwards, and its presence doesn't mean that the picker is open.
  const { chatId, sendAsMessage } = selectTabRecord(global, payload?.tabId)?.reactionPicker ?? {};
  return writeTabState(global, { reactionPicker: { chatId, sendAsMessage } }, payload?.tabId);
});

addActionHandler('processOpenChatOrThread', (global, actions, { tabId }) => {
  // Without this check, changing chats would write the tab state even when no picker is open.
  if (selectIsReactionPickerOpen(global, tabId)) actions.closeReactionPicker({ tabId });
});

addActionHandler('openReactorListModal', (global, _actions, { chatId, messageId, tabId }) =>
  writeTabState(global, { reactorModal: { chatId, messageId } }, tabId),
);

addActionHandler('closeReactorListModal', (global, _actions, payload) =>
  writeTabState(global, { reactorModal: undefined }, payload?.tabId),
);
