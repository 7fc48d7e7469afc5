import { callApi } from '../../app/callApi';
import { addActionHandler, getActions, getGlobal, setGlobal } from '../../global';
import { readCurrentTabId } from '../../global/currentTabId';
import { isDeletedUser } from '../../global/helpers';
import { replaceThreadParam, updateChatEntry, writeTabState } from '../../global/reducers';
import {
  selectChat,
  selectCurrentMessageList,
  selectDraft,
  selectEditingMessage,
  selectNoWebPage,
  selectPrivateChatUser,
  selectThreadReplyInfo,
} from '../../global/selectors';
import type { GlobalState, MessageListEntry } from '../../global/types';
import { CHAT_MAIN_THREAD_ID } from '../../shared/constants';
import { valuesDeepEqual } from '../../shared/equality';
import { makeLatestRequests } from '../../shared/requests';
import { scheduleAtTickEnd } from '../../shared/schedulers';
import { serverNowSeconds, toServerSeconds } from '../../shared/serverTime';
import type {
  AppChat,
  AppDraft,
  AppFormattedText,
  AppInputMessageReplyInfo,
  AppMessage,
  AppMessageEntity,
} from '../../shared/types';
import { queueEdit } from './outbox';

declare module '../../global/actionPayloads' {
  interface ActionPayloads {
    /** Sends the changes to the message that is being edited in the list. */
    editMessage: { messageList?: MessageListEntry; text?: string; entities?: AppMessageEntity[]; tabId?: number };
    saveDraft: { chatId: string; threadId: number; text?: AppFormattedText };
    clearDraft: {
      chatId: string;
      threadId?: number;
      /** Sending a message also removes the draft on the server, so no request is needed. */
      isLocalOnly?: boolean;
      shouldKeepReply?: boolean;
    };
    /** Sets the message to which the next one replies, or changes the options of the reply. */
    updateDraftReplyInfo: Partial<Omit<AppInputMessageReplyInfo, 'type'>> & { tabId?: number };
    /** Removes the reply from the draft of the given thread, or of the open one. */
    resetDraftReplyInfo: { chatId?: string; threadId?: number; tabId?: number } | undefined;
    toggleMessageWebPage: { chatId: string; threadId: number; noWebPage?: boolean };
    loadWebPagePreview: { text: AppFormattedText; tabId?: number };
    clearWebPagePreview: { tabId?: number } | undefined;
  }
}

addActionHandler('editMessage', (global, actions, { messageList, text, entities, tabId }) => {
  if (!messageList) return;
  const { chatId, threadId, type } = messageList;
  const chat = selectChat(global, chatId);
  const message = selectEditingMessage(global, chatId, threadId, type);
  if (!chat || !message) return;

  // The list tells whether the message is scheduled. Its date can't, because the device's clock may be behind.
  const edited = { ...message, isScheduled: type === 'scheduled' };
  const noWebPage = selectNoWebPage(global, chatId, threadId);
  queueEdit({ chat, message: edited, text, entities, noWebPage }, threadId);
  actions.setEditingId({ messageId: undefined, tabId });
});

addActionHandler('saveDraft', (global, _actions, { threadId, text, ...payload }) => {
  // Nobody can write in a basic group any longer once it has become a supergroup.
  const { migratedTo } = selectChat(global, payload.chatId) ?? {};
  const { chatId } = migratedTo && selectChat(global, migratedTo.chatId) ? migratedTo : payload;
  if (text) storeDraft({ chatId, threadId }, { text, replyInfo: selectDraft(global, chatId, threadId)?.replyInfo });
});

/** If the new record of a basic group says that it has become a supergroup, that group gets the draft. */
export function moveDraftToSupergroup(former: AppChat | undefined, { migratedTo }: Partial<AppChat>) {
  if (!former || former.migratedTo || !migratedTo) return;
  // The record of the supergroup may come directly after this one.
  scheduleAtTickEnd(() => {
    const { id: chatId } = former;
    const { text } = selectDraft(getGlobal(), chatId, CHAT_MAIN_THREAD_ID) ?? {};
    getActions().saveDraft({ chatId, threadId: CHAT_MAIN_THREAD_ID, text });
  });
}

addActionHandler('clearDraft', (global, _actions, payload) => {
  const { chatId, threadId = CHAT_MAIN_THREAD_ID, isLocalOnly, shouldKeepReply } = payload;
  const draft = selectDraft(global, chatId, threadId);
  if (!draft) return;

  const keptDraft = shouldKeepReply && draft.replyInfo ? { replyInfo: draft.replyInfo } : undefined;
  storeDraft({ chatId, threadId }, keptDraft, { isLocalOnly });
});

addActionHandler('updateDraftReplyInfo', (global, _actions, { tabId, ...changes }) => {
  const messageList = selectCurrentMessageList(global, tabId);
  if (!messageList) return;

  const draft = selectDraft(global, messageList.chatId, messageList.threadId);
  const stored = draft?.replyInfo;
  const replyToMsgId = changes.replyToMsgId ?? stored?.replyToMsgId;
  if (!replyToMsgId) return;

  // The quote and the other options belong to the previous reply, so they are only kept for the same message.
  const kept = replyToMsgId === stored?.replyToMsgId ? stored : undefined;
  const replyInfo: AppInputMessageReplyInfo = { ...kept, ...changes, type: 'message', replyToMsgId };
  storeDraft(messageList, { ...draft, replyInfo }, { isLocalOnly: true, shouldKeepDate: true });
});

addActionHandler('resetDraftReplyInfo', (global, _actions, payload) => {
  const { chatId, threadId = CHAT_MAIN_THREAD_ID, tabId } = payload ?? {};
  const messageList = chatId ? { chatId, threadId } : selectCurrentMessageList(global, tabId);
  if (!messageList) return;

  const draft = selectDraft(global, messageList.chatId, messageList.threadId);
  if (draft?.text) storeDraft(messageList, { ...draft, replyInfo: undefined }, { isLocalOnly: true });
  else storeDraft(messageList, undefined);
});

type Thread = Pick<MessageListEntry, 'chatId' | 'threadId'>;
type StoringOptions = {
  isLocalOnly?: boolean;
  /** The chat keeps its position in the chat list. */
  shouldKeepDate?: boolean;
};

/** Without `draft`, the draft of the thread is removed. */
function storeDraft(
  { chatId, threadId }: Thread,
  draft: AppDraft | undefined,
  { isLocalOnly, shouldKeepDate }: StoringOptions = {},
) {
  let global = getGlobal();
  const chat = selectChat(global, chatId);
  if (!chat) return;
  const user = selectPrivateChatUser(global, chat);
  if (user && isDeletedUser(user)) return;

  const replyInfo = selectThreadReplyInfo(global, chatId, threadId, draft?.replyInfo);
  const newDraft: AppDraft | undefined = draft && {
    ...draft,
    // The input gets the focus when this object changes, so it only changes with a new choice of the user.
    replyInfo: valuesDeepEqual(replyInfo, draft.replyInfo) ? draft.replyInfo : replyInfo,
    date: serverNowSeconds(),
    isLocal: true,
  };
  global = replaceThreadParam(global, chatId, threadId, 'draft', newDraft);
  if (!shouldKeepDate) global = updateChatEntry(global, chatId, { draftDate: newDraft?.text && newDraft.date });
  setGlobal(global);
  if (!isLocalOnly) void saveDraftOnServer({ chatId, threadId }, newDraft);
}

/**
 * Returns whether the stored draft is newer than `draft`, the server's answer. That is the case if the user has typed or
 * sent something since the request, or if a newer message that deletes the draft was still in the outbox then.
 */
export function isDraftOutdated(
  global: GlobalState,
  asked: GlobalState,
  chatId: string,
  threadId: number,
  draft?: AppDraft,
) {
  const stored = selectDraft(global, chatId, threadId);
  if (stored !== selectDraft(asked, chatId, threadId)) return true;
  if (stored) return Boolean(stored.isLocal);
  return Object.values(asked.outbox).some(
    ({ chatId: toChatId, message, queuedAt }) =>
      toChatId === chatId &&
      message &&
      !message.shouldKeepDraft &&
      (draft?.date ?? 0) <= toServerSeconds(queuedAt ?? Date.now()),
  );
}

/** Adds the blanks at the end of the stored draft, which the server doesn't get, if its draft has the same text. */
export function keepDraftEnd(draft: AppDraft | undefined, stored: AppDraft | undefined) {
  const isSame = draft?.text && stored?.text?.text.trimEnd() === draft.text.text;
  return isSame ? { ...draft, text: { ...draft.text, text: stored!.text!.text } } : draft;
}

/**
 * Removes a draft whose text the user has sent from another device. The
 * server lists no drafts of comments, so their messages have to tell.
 */
export function dropSentDraft(
  global: GlobalState,
  { chatId, threadId }: Thread,
  messages: readonly AppMessage[],
): GlobalState {
  const { text, date = 0, isLocal } = selectDraft(global, chatId, threadId) ?? {};
  const wasSent =
    text &&
    !isLocal &&
    messages.some(
      (message) => message.isOutgoing && message.date >= date && message.content.text?.text === text.text.trim(),
    );
  return wasSent ? replaceThreadParam(global, chatId, threadId, 'draft', undefined) : global;
}

/** Saves drafts that the server doesn't have yet, for example because the page was reloaded too early. */
export function saveLocalDrafts(chatIds: readonly string[]) {
  const { byChatId } = getGlobal().messages;
  for (const chatId of chatIds) {
    for (const [threadId, { draft }] of Object.entries(byChatId[chatId]?.threadsById ?? {})) {
      if (draft?.isLocal) void saveDraftOnServer({ chatId, threadId: Number(threadId) }, draft);
    }
  }
}

async function saveDraftOnServer({ chatId, threadId }: Thread, draft: AppDraft | undefined) {
  const asked = getGlobal();
  // The server finds the thread of a draft by its reply. Without one, the draft of the whole chat would be removed.
  const replyInfo = selectThreadReplyInfo(asked, chatId, threadId);
  const isSaved = await callApi('saveDraft', {
    chat: selectChat(asked, chatId)!,
    draft: draft ?? (replyInfo && { replyInfo }),
  });
  if (!isSaved || !draft) return;

  // The user may have continued typing or sent the message in the meantime.
  const global = getGlobal();
  if (!valuesDeepEqual(selectDraft(global, chatId, threadId), draft)) return;
  setGlobal(replaceThreadParam(global, chatId, threadId, 'draft', { ...draft, isLocal: false }));
}

addActionHandler('toggleMessageWebPage', (global, _actions, { chatId, threadId, noWebPage }) =>
  replaceThreadParam(global, chatId, threadId, 'noWebPage', noWebPage),
);

/** The latest request for a link preview in each tab. */
const previewRequests = makeLatestRequests<number>();

addActionHandler('loadWebPagePreview', async (_global, _actions, { text, tabId = readCurrentTabId() }) => {
  const isLatest = previewRequests.begin(tabId);
  const webPagePreview = await callApi('fetchWebPagePreview', { text });
  // The text was changed or sent in the meantime.
  if (!isLatest()) return;
  setGlobal(writeTabState(getGlobal(), { webPagePreview }, tabId));
});

addActionHandler('clearWebPagePreview', (global, _actions, payload) => {
  const { tabId = readCurrentTabId() } = payload ?? {};
  previewRequests.end(tabId);
  return writeTabState(global, { webPagePreview: undefined }, tabId);
});
