/*
 * Guides forwarding from the choice of messages to the queue of outgoing messages. The steps share
 * the `forwardMessages` record of a tab: opening the menu fills it, choosing a chat adds the
 * recipient, and sending reads it and clears it. Stories take a shorter path, with the recipient
 * passed directly to `forwardStory`. All changes to the record go through `replaceForward`, either
 * as a whole or merged by `updateForward`.
 */
import { translate } from '../../../app/localization';
import { addActionHandler, getGlobal, setGlobal } from '../../../global';
import { getUserFullName, isLocalServiceNotification, isMessageLocal, sortIdsAsc } from '../../../global/helpers';
import { writeTabState } from '../../../global/reducers';
import {
  selectCanForwardToChat,
  selectChat,
  selectChatMessage,
  selectDraft,
  selectForwardsContainVoiceMessages,
  selectIsCurrentUserPremium,
  selectMessageIdsByGroupId,
  selectPeerStory,
  selectSendAsPeer,
  selectTabRecord,
  selectThreadReplyInfo,
  selectUser,
  selectUserFullInfo,
} from '../../../global/selectors';
import type { ForwardMessages, GlobalState } from '../../../global/types';
import { splitByPredicate } from '../../../shared/collections';
import { CHAT_MAIN_THREAD_ID } from '../../../shared/constants';
import { isUserId } from '../../../shared/peerIds';
import { loadFullUserInfo } from '../../users/fullUser';
import { queueForwarding, queueMessages } from '../outbox';

type InTab = { tabId?: number };

declare module '../../../global/actionPayloads' {
  interface ActionPayloads {
    /** Lets the user choose a recipient. With `groupedId`, the whole album is forwarded. */
    openForwardMenu: {
      fromChatId: string;
      /**
       * Used when there is no `groupedId` or no messages of that album are found.
       */
      messageIds?: number[];
      storyId?: number;
      groupedId?: string;
      withMyScore?: boolean;
      tabId?: number;
    };
    openForwardMenuForSelectedMessages: InTab | undefined;
    /** Lets the user choose another recipient for the same messages. */
    changeForwardRecipient: InTab | undefined;
    /**
     * Opens the chat or topic, in which the user can then send the
     * forwarded messages. Shows a message if they are not allowed there.
     */
    setForwardChatOrTopic: { chatId: string; topicId?: number; tabId?: number };
    /** Hides the original authors. Only then the captions can be removed, too. */
    setForwardNoAuthors: { noAuthors: boolean; tabId?: number };
    setForwardNoCaptions: { noCaptions: boolean; tabId?: number };
    exitForwardMode: InTab | undefined;
    /** Sends the selected messages to the selected recipient. */
    forwardMessages: { isSilent?: boolean; scheduledAt?: number; tabId?: number };
    forwardToSavedMessages: InTab | undefined;
    forwardStory: { toChatId: string; tabId?: number };
  }
}

addActionHandler('openForwardMenu', (global, _actions, payload) => {
  const { fromChatId, storyId, groupedId, withMyScore, tabId } = payload;
  const albumIds = groupedId ? selectMessageIdsByGroupId(global, fromChatId, groupedId) : [];
  const messageIds = albumIds.length ? [...albumIds] : payload.messageIds;
  // Replaces the whole record, so a recipient or hidden authors from an earlier forwarding don't
  // carry over.
  return replaceForward(global, { fromChatId, messageIds, storyId, isModalShown: true, withMyScore }, tabId);
});

addActionHandler('openForwardMenuForSelectedMessages', (global, actions, payload) => {
  const tabId = payload?.tabId;
  const selection = selectTabRecord(global, tabId)?.selectedMessages;
  if (selection) actions.openForwardMenu({ fromChatId: selection.chatId, messageIds: selection.messageIds, tabId });
});

addActionHandler('changeForwardRecipient', (global, _actions, payload) =>
  updateForward(
    global,
    { toChatId: undefined, toThreadId: undefined, isModalShown: true, noAuthors: false, noCaptions: false },
    payload?.tabId,
  ),
);

addActionHandler('setForwardNoAuthors', (global, _actions, { noAuthors, tabId }) => {
  const { noCaptions } = selectForward(global, tabId);
  // Captions stay removed only while the authors are hidden: with `noAuthors` false the result is
  // false, with true the former choice is kept.
  return updateForward(global, { noAuthors, noCaptions: noAuthors && noCaptions }, tabId);
});

// Sets both flags to the same value, so bringing back the captions also shows the authors again.
addActionHandler('setForwardNoCaptions', (global, _actions, { noCaptions, tabId }) =>
  updateForward(global, { noCaptions, noAuthors: noCaptions }, tabId),
);

addActionHandler('exitForwardMode', (global, _actions, payload) => replaceForward(global, {}, payload?.tabId));

// May wait for the settings of the user, so the state is read again afterwards and the result is
// stored with `setGlobal`. When the recipient is refused, the record isn't touched and the user
// can pick another one.
addActionHandler('setForwardChatOrTopic', async (global, actions, { chatId, topicId, tabId }) => {
  // Remembered in order to compare the array itself after the wait. `updateForward` carries the
  // same array over, so a flag changed in the meantime doesn't count as another selection.
  const { messageIds } = selectForward(global, tabId);
  // Only users can refuse voice messages here. For other chats, or without voice messages, nothing
  // has to be loaded.
  const mustAskForVoices = isUserId(chatId) && selectForwardsContainVoiceMessages(global, tabId);
  if (mustAskForVoices && !(await acceptsVoiceMessages(global, chatId))) {
    const name = getUserFullName(selectUser(getGlobal(), chatId));
    actions.showDialog({ data: { message: translate('VoiceMessagesRestrictedByPrivacy', name) }, tabId });
    return;
  }

  const currentGlobal = getGlobal();
  // The user has cancelled forwarding in the meantime, or has selected other messages.
  if (selectForward(currentGlobal, tabId).messageIds !== messageIds) return;
  if (!selectCanForwardToChat(currentGlobal, chatId, tabId)) {
    actions.showAllowedMessageTypesNotification({ chatId, tabId });
    return;
  }

  // The recipient is stored before the thread opens and the selection ends. Without a topic,
  // `toThreadId` stays undefined, and `forwardMessages` then falls back to the main thread.
  setGlobal(updateForward(currentGlobal, { toChatId: chatId, toThreadId: topicId, isModalShown: false }, tabId));
  actions.openThread({ chatId, threadId: topicId ?? CHAT_MAIN_THREAD_ID, tabId });
  actions.exitMessageSelectMode({ tabId });
});

/** If the settings of the user can't be loaded, the answer is true, because the server checks them anyway. */
async function acceptsVoiceMessages(global: GlobalState, userId: string) {
  const user = selectUser(global, userId);
  // Settings that are already in the state save the request. An unknown user leaves this
  // undefined, which counts as acceptance.
  const fullInfo = selectUserFullInfo(global, userId) ?? (user && (await loadFullUserInfo(user))?.fullInfo);
  return !fullInfo?.noVoiceMessages;
}

// Reads everything it needs from the record and the state, clears the record, and then queues the
// messages. If it returns early, the record stays as it was.
addActionHandler('forwardMessages', (global, _actions, { isSilent, scheduledAt, tabId }) => {
  const { fromChatId, messageIds, toChatId, toThreadId = CHAT_MAIN_THREAD_ID, ...flags } = selectForward(global, tabId);
  const fromChat = fromChatId ? selectChat(global, fromChatId) : undefined;
  const toChat = toChatId ? selectChat(global, toChatId) : undefined;
  if (!fromChat || !toChat || !messageIds) return undefined;
  // A thread other than the main one is accepted only as a topic of a forum.
  if (toThreadId !== CHAT_MAIN_THREAD_ID && !toChat.isForum) return undefined;

  // Sorts a copy, so that messages go out in ascending order of their ids, whatever order they
  // were selected in. Ids without a loaded message are dropped.
  const messages = sortIdsAsc([...messageIds])
    .flatMap((id) => selectChatMessage(global, fromChat.id, id) ?? [])
    // Unsent messages can't be forwarded, since the server doesn't know them.
    .filter((message) => !isMessageLocal(message) || isLocalServiceNotification(message));
  if (!messages.length) return undefined;

  // The notes of the app are sent as new messages, since the server doesn't know them.
  const [localNotes, realMessages] = splitByPredicate(messages, isLocalServiceNotification);
  const common = { isSilent, scheduledAt, sendAs: selectSendAsPeer(global, toChat.id) };
  const { withMyScore, noAuthors, noCaptions } = flags;
  const forwarding = {
    ...common,
    fromChat,
    toChat,
    toThreadId,
    messages: realMessages,
    withMyScore,
    noAuthors,
    noCaptions,
    isCurrentUserPremium: selectIsCurrentUserPremium(global),
    wasDrafted: Boolean(selectDraft(global, toChat.id, toThreadId)),
  };
  // Needed for the notes alone: as new messages they find their topic through the reply info,
  // while the forwarding has `toThreadId`.
  const replyInfo = selectThreadReplyInfo(global, toChat.id, toThreadId);

  // Cleared before anything is queued, so a second call, for example after a double click, finds
  // no messages and stops.
  setGlobal(replaceForward(global, {}, tabId));
  if (realMessages.length) queueForwarding(forwarding);
  // The notes are queued after the forwarded messages, even if their ids lie between them. `text`
  // is spread into the fields of the message, and a note without text adds none.
  queueMessages(
    localNotes.map(({ content: { text, sticker, poll } }) => ({
      ...common,
      chat: toChat,
      replyInfo,
      ...text,
      sticker,
      poll,
      shouldKeepDraft: true,
    })),
  );
});

// The recipient is part of the returned state, so the two actions called before must run after
// that state is stored. Otherwise `forwardMessages` would miss the new recipient, and the returned
// state would bring back the selection that was just ended.
addActionHandler('forwardToSavedMessages', (global, actions, payload) => {
  const tabId = payload?.tabId;
  actions.exitMessageSelectMode({ tabId });
  actions.forwardMessages({ isSilent: true, tabId });
  return updateForward(global, { toChatId: global.currentUserId, toThreadId: undefined }, tabId);
});

addActionHandler('forwardStory', (global, _actions, { toChatId, tabId }) => {
  const { fromChatId, storyId } = selectForward(global, tabId);
  const toChat = selectChat(global, toChatId);
  // The story must still be in the state and not deleted, since it is sent as part of a new
  // message and not forwarded by its id.
  const story = fromChatId && storyId ? selectPeerStory(global, fromChatId, storyId) : undefined;
  if (!fromChatId || !selectChat(global, fromChatId) || !toChat || !story || story.isDeleted) return undefined;

  // Closes the menu, too, because `isModalShown` disappears with the rest of the record.
  setGlobal(replaceForward(global, {}, tabId));
  queueMessages([{ chat: toChat, ...story.content?.text, story, shouldKeepDraft: true }]);
});

function selectForward(global: GlobalState, tabId?: number): ForwardMessages {
  // The empty record lets callers read fields without checking whether the tab exists or anything
  // is being forwarded.
  return selectTabRecord(global, tabId)?.forwardMessages ?? {};
}

function updateForward(global: GlobalState, changes: ForwardMessages, tabId?: number) {
  // Fields passed as undefined overwrite the old ones, which is how a former recipient is removed.
  return replaceForward(global, { ...selectForward(global, tabId), ...changes }, tabId);
}

function replaceForward(global: GlobalState, forwardMessages: ForwardMessages, tabId?: number) {
  return writeTabState(global, { forwardMessages }, tabId);
}
