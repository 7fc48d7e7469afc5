/*
 * Takes what the user writes to the server, along with the actions around it. `sendMessage` works
 * out the chat, the reply and the fate of the draft, splits the content into single messages and
 * puts them into the outbox, which keeps them until they are answered, even across workers.
 * Changes to scheduled messages, the choice of sender and typing signs go straight to the worker
 * instead. Handlers that have waited for an answer read the state again with `getGlobal`, because
 * the one they were given may be outdated.
 */
import { callApi } from '../../app/callApi';
import { translate } from '../../app/localization';
import { addActionHandler, getGlobal, setGlobal } from '../../global';
import { getUserFullName, isChatChannel, isDeletedUser, isUserBot } from '../../global/helpers';
import {
  addFoundPeers,
  removeFromOutbox,
  updateChatEntry,
  updateChatFullInfoEntry,
  writeTabState,
} from '../../global/reducers';
import {
  selectChat,
  selectChatFullInfo,
  selectDraft,
  selectIsCurrentUser,
  selectNoWebPage,
  selectPeer,
  selectPrivateChatUser,
  selectScheduledMessage,
  selectSendAsPeer,
  selectStoryToAnswer,
  selectThreadReplyInfo,
  selectUser,
} from '../../global/selectors';
import type { OutgoingContent } from '../../global/types';
import { dropFalsy } from '../../shared/collections';
import { CHAT_MAIN_THREAD_ID } from '../../shared/constants';
import { isLocalMessageId } from '../../shared/messageIds';
import type { AppContact, AppInputReplyInfo } from '../../shared/types';
import { loadFullChatInfo } from '../chats/fullChat';
import { changeAtOnce } from '../takeAnswer';
import { followOutbox, type OutgoingMessage, queueMessages } from './outbox';
import { splitIntoMessages } from './splitIntoMessages';

declare module '../../global/actionPayloads' {
  interface ActionPayloads {
    /**
     * Sends messages. In the list of scheduled messages, a message without a time waits until the user has chosen one.
     */
    sendMessage: OutgoingContent & { tabId?: number };
    /** Sends the invite link of the chat. */
    sendInviteMessages: { chatId: string; userIds: string[]; tabId?: number };
    /** Deletes a message that is still being sent, or whose sending has failed. */
    cancelSendingMessage: { chatId: string; messageId: number };
    /** Sends a scheduled message now. */
    sendScheduledMessages: { chatId: string; id: number };
    /**
     * Gives a scheduled message another time, in seconds. Does nothing if the message isn't among
     * the scheduled ones of the chat.
     */
    rescheduleMessage: { chatId: string; messageId: number; scheduledAt: number };
    /** Loads the peers in whose name the user can write in the chat. */
    loadSendAs: { chatId: string };
    /**
     * Chooses in whose name the user writes in the chat. The peer has to be known already.
     */
    saveDefaultSendAs: { chatId: string; sendAsId: string };
    /** Shows other people what the user is doing, for example typing. */
    sendMessageAction: {
      action: { type: 'cancel' | 'typing' | 'recordAudio' | 'chooseSticker' | 'playingGame' };
      chatId: string;
      threadId: number;
    };
  }
}

addActionHandler('sendMessage', (global, actions, { tabId, ...content }) => {
  // An open story comes before the message list, unless the list belongs to a chat other than that
  // with the story's author.
  const story = selectStoryToAnswer(global, content.messageList, tabId);
  const messageList = story
    ? { chatId: story.peerId, threadId: CHAT_MAIN_THREAD_ID, type: 'thread' as const }
    : content.messageList;
  if (!messageList) return;

  const { chatId, threadId, type } = messageList;
  // The content is stored with its message list but without the tab id, and can be sent as it is
  // once it has a time. The draft isn't touched until then.
  if (type === 'scheduled' && !content.scheduledAt) {
    setGlobal(writeTabState(global, { contentToBeScheduled: content }, tabId));
    return;
  }
  const chat = selectChat(global, chatId);
  if (!chat) return;

  const draft = selectDraft(global, chatId, threadId);
  const replyInfo: AppInputReplyInfo | undefined = story
    ? { type: 'story', userId: story.peerId, storyId: story.storyId }
    : selectThreadReplyInfo(global, chatId, threadId, draft?.replyInfo);
  const { sticker, gif, poll, contact, isSilent, scheduledAt, shouldUpdateStickerSetOrder } = content;
  // Replies to stories and messages such as stickers don't use the text in the input.
  const isInputKept = Boolean(story) || (!content.text && !content.attachments?.length);
  // What all parts have in common. Below, the fields of each part are spread over these and win.
  const common: OutgoingMessage = {
    chat,
    sticker,
    gif,
    poll,
    contact: contact && { ...EMPTY_CONTACT, ...contact },
    isSilent,
    scheduledAt,
    shouldUpdateStickerSetOrder,
    noWebPage: selectNoWebPage(global, chatId, threadId),
    sendAs: selectSendAsPeer(global, chatId),
    // If there is no draft here, the server can only have a newer one from another device.
    shouldKeepDraft: isInputKept || !draft,
  };
  // The second reply is for parts that don't take over the draft's. With a draft in topic 77 that
  // answers message 80, the first of several single files answers 80, and the others only point to
  // 77.
  const messages = splitIntoMessages(content, replyInfo, selectThreadReplyInfo(global, chatId, threadId));
  if (draft) messages[0].wasDrafted = true;
  // An answer to a story leaves the draft alone. A sticker or poll uses up its reply but not its
  // text, and a sent text or file needs no link preview any more.
  if (!story && isInputKept) actions.resetDraftReplyInfo({ tabId });
  else if (!story) actions.clearWebPagePreview({ tabId });

  queueMessages(messages.map((message) => ({ ...common, ...message })));
});

/**
 * Fills in what a shared contact leaves out. It is spread first, so given values win.
 */
const EMPTY_CONTACT: AppContact = { firstName: '', lastName: '', phoneNumber: '', userId: '0' };

addActionHandler('sendInviteMessages', async (global, actions, { chatId, userIds, tabId }) => {
  const target = selectChat(global, chatId);
  // The details of a new chat may not have loaded yet.
  const text =
    selectChatFullInfo(global, chatId)?.inviteLink ?? (target && (await loadFullChatInfo(target))?.fullInfo.inviteLink);
  // Also ends here if the chat is unknown or its details couldn't be loaded.
  if (!text) return;

  // Users whose chat isn't in the state are left out.
  const chats = dropFalsy(userIds.map((userId) => selectChat(getGlobal(), userId)));
  queueMessages(chats.map((chat) => ({ chat, text, shouldKeepDraft: true })));

  const names = dropFalsy(chats.map(({ id }) => getUserFullName(selectUser(getGlobal(), id))));
  // The messages are already queued at this point; without a known name, only the notification is
  // skipped.
  if (!names.length) return;
  actions.showNotification({ message: translate('Conversation.ShareLinkTooltip.Chat.One', names.join(', ')), tabId });
});

addActionHandler('cancelSendingMessage', (global, actions, { chatId, messageId }) => {
  // The server has accepted the message in the meantime.
  if (!isLocalMessageId(messageId)) return;

  const scheduledMessage = selectScheduledMessage(global, chatId, messageId);
  // The entry has to leave the outbox, or a new worker would send the deleted message after all.
  // The update below then removes the message from the state in the same way as a deletion
  // reported by the server.
  setGlobal(removeFromOutbox(global, messageId));
  followOutbox();
  actions.apiUpdate({
    '@type': scheduledMessage ? 'deleteScheduledMessages' : 'deleteMessages',
    ids: [messageId],
    chatId,
  });
});

addActionHandler('sendScheduledMessages', (global, _actions, { chatId, id }) => {
  const chat = selectChat(global, chatId);
  if (chat) void callApi('sendScheduledMessages', { chat, ids: [id] });
});

addActionHandler('rescheduleMessage', (global, _actions, { chatId, messageId, scheduledAt }) => {
  const chat = selectChat(global, chatId);
  const message = selectScheduledMessage(global, chatId, messageId);
  if (chat && message) void callApi('rescheduleMessage', { chat, message, scheduledAt });
});

addActionHandler('loadSendAs', async (global, _actions, { chatId }) => {
  const chat = selectChat(global, chatId);
  if (!chat) return;

  const result = await callApi('fetchSendAs', { chat });
  // A failed request leaves an empty list rather than an undefined one.
  const newGlobal = updateChatEntry(getGlobal(), chatId, { sendAsPeerIds: result?.sendAs ?? [] });
  setGlobal(result ? addFoundPeers(newGlobal, result) : newGlobal);
});

addActionHandler('saveDefaultSendAs', (global, actions, { chatId, sendAsId }) => {
  const chat = selectChat(global, chatId);
  const sendAs = selectPeer(global, sendAsId);
  if (!chat || !sendAs) return;

  // The change is written as a function of the current state, so it doesn't depend on the `global`
  // this handler started with and can't undo later changes. The forced reload gets the server's
  // own value.
  void changeAtOnce(
    (current) => updateChatFullInfoEntry(current, chatId, { sendAsId }),
    () => callApi('saveDefaultSendAs', { sendAs, chat }),
    () => actions.loadFullChat({ chatId, force: true }),
  );
});

addActionHandler('sendMessageAction', (global, _actions, { action, chatId, threadId }) => {
  const peer = selectChat(global, chatId);
  // Typing signs are only of use at the moment, so without a connection they are dropped, not
  // queued.
  if (global.connectionState !== 'connectionStateReady' || !peer || selectIsCurrentUser(global, chatId)) return;

  const user = selectPrivateChatUser(global, peer);
  // There is no `user` in groups and channels, so these always pass.
  if (user && (isUserBot(user) || isDeletedUser(user))) return;
  // Typing would reveal who is writing in the name of the group or channel.
  const speaker = isChatChannel(peer) ? peer : selectSendAsPeer(global, chatId);
  // Without a speaker there is no other name to protect. If user 1 writes as 1, the sign is sent;
  // if they write as the group, it isn't. A channel is its own speaker and therefore never matches
  // the user.
  if (speaker && speaker.id !== global.currentUserId) return;
  void callApi('sendMessageAction', { peer, threadId, action });
});
