import { callApi } from '../../app/callApi';
import { addActionHandler, getGlobal, setGlobal } from '../../global';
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
import { serverNowSeconds } from '../../shared/serverTime';
import type { AppDraft, AppFormattedText, AppInputMessageReplyInfo, AppMessageEntity } from '../../shared/types';
import { queueEdit } from './outbox';

declare module '../../global/actionPayloads' {
  interface ActionPayloads {
    /** Sends what has become of the message that is being edited in the list. */
    editMessage: { messageList?: MessageListEntry; text?: string; entities?: AppMessageEntity[]; tabId?: number };
    saveDraft: { chatId: string; threadId: number; text?: AppFormattedText };
    clearDraft: {
      chatId: string;
      threadId?: number;
      /** The server forgets the draft by itself when the message is sent. */
      isLocalOnly?: boolean;
      shouldKeepReply?: boolean;
    };
    /** Chooses what the next message replies to, or changes how. */
    updateDraftReplyInfo: Partial<Omit<AppInputMessageReplyInfo, 'type'>> & { tabId?: number };
    /** Of the open thread, unless another is named. */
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

  // The list decides: to a clock that is behind the server's, what was just sent lies ahead.
  const edited = { ...message, isScheduled: type === 'scheduled' };
  const noWebPage = selectNoWebPage(global, chatId, threadId);
  queueEdit({ chat, message: edited, text, entities, noWebPage }, threadId);
  actions.setEditingId({ messageId: undefined, tabId });
});

addActionHandler('saveDraft', (global, _actions, { chatId, threadId, text }) => {
  if (text) storeDraft({ chatId, threadId }, { text, replyInfo: selectDraft(global, chatId, threadId)?.replyInfo });
});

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

  // A quote belongs to the message that it was taken from.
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
  /** The chat keeps its place in the list. */
  shouldKeepDate?: boolean;
};

/** Without a draft the thread has none any more. */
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
    // Another object means that the user has chosen it anew, and wants to write.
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
 * Whether more is known here than in the server's answer: what the user is typing stays, and what has become a message
 * since the server was asked, or is on its way as one, does not come back.
 */
export function isDraftOutdated(global: GlobalState, asked: GlobalState, chatId: string, threadId: number) {
  const stored = selectDraft(global, chatId, threadId);
  if (stored !== selectDraft(asked, chatId, threadId)) return true;
  return stored ? Boolean(stored.isLocal) : Object.values(asked.outbox).some((entry) => entry.chatId === chatId);
}

/** The page may have been reloaded before the server had them. */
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
  // Only by what the draft replies to does the server know the thread: without it, that of the whole chat would go.
  const replyInfo = selectThreadReplyInfo(asked, chatId, threadId);
  const isSaved = await callApi('saveDraft', {
    chat: selectChat(asked, chatId)!,
    draft: draft ?? (replyInfo && { replyInfo }),
  });
  if (!isSaved || !draft) return;

  // The user may have written on or sent the message meanwhile.
  const global = getGlobal();
  if (!valuesDeepEqual(selectDraft(global, chatId, threadId), draft)) return;
  setGlobal(replaceThreadParam(global, chatId, threadId, 'draft', { ...draft, isLocal: false }));
}

addActionHandler('toggleMessageWebPage', (global, _actions, { chatId, threadId, noWebPage }) =>
  replaceThreadParam(global, chatId, threadId, 'noWebPage', noWebPage),
);

/** The preview that each tab waits for. */
const previewRequests = new Map<number, symbol>();

addActionHandler('loadWebPagePreview', async (_global, _actions, { text, tabId = readCurrentTabId() }) => {
  const request = Symbol();
  previewRequests.set(tabId, request);
  const webPagePreview = await callApi('fetchWebPagePreview', { text });
  // The text has changed or has been sent.
  if (previewRequests.get(tabId) !== request) return;
  previewRequests.delete(tabId);
  setGlobal(writeTabState(getGlobal(), { webPagePreview }, tabId));
});

addActionHandler('clearWebPagePreview', (global, _actions, payload) => {
  const { tabId = readCurrentTabId() } = payload ?? {};
  previewRequests.delete(tabId);
  return writeTabState(global, { webPagePreview: undefined }, tabId);
});
