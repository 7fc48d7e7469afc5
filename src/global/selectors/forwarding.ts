/*
 * Answers questions about the forward in progress, which each tab keeps in its own forwardMessages
 * record. That record holds a source chat with message ids, or a story id, and the target chat and
 * topic. The checks on content first resolve the ids to messages; the check of a target chat then
 * maps each message to the one sending right it needs there.
 */
import { CHAT_MAIN_THREAD_ID } from '../../shared/constants';
import type { AppMessage } from '../../shared/types';
import { readCurrentTabId } from '../currentTabId';
import { getAllowedAttachmentOptions } from '../helpers/chatRights';
import type { ForwardMessages, GlobalState } from '../types';
import { selectChat } from './chats';
import { selectChatMessage } from './messages';
import { selectTabRecord } from './tabs';

type AttachmentOptions = ReturnType<typeof getAllowedAttachmentOptions>;

export function selectIsForwardModalOpen(global: GlobalState, tabId = readCurrentTabId()) {
  return Boolean(selectTabRecord(global, tabId)?.forwardMessages.isModalShown);
}

/** Returns what the user is forwarding to this chat or topic. */
export function selectForwardTo(
  global: GlobalState,
  chatId: string,
  threadId: number,
  tabId = readCurrentTabId(),
): ForwardMessages | undefined {
  const forward = selectTabRecord(global, tabId)?.forwardMessages;
  // A forward without a topic aims at the main thread. With no forward at all, toChatId is
  // undefined and matches no chat.
  const { toChatId, toThreadId = CHAT_MAIN_THREAD_ID } = forward ?? {};
  return toChatId === chatId && toThreadId === threadId ? forward : undefined;
}

export function selectForwardsContainVoiceMessages(global: GlobalState, tabId = readCurrentTabId()) {
  return selectForwardedMessages(global, tabId).some(({ content }) => content.voice || content.video?.isRound);
}

/** Tells whether all messages that the user is forwarding are allowed in the target chat. */
export function selectCanForwardToChat(global: GlobalState, chatId: string, tabId = readCurrentTabId()) {
  const { messageIds, storyId } = selectTabRecord(global, tabId)?.forwardMessages ?? {};
  const chat = selectChat(global, chatId);
  if (!chat || !(messageIds || storyId)) return false;
  if (storyId) return true;

  const options = getAllowedAttachmentOptions(chat);
  return selectForwardedMessages(global, tabId).every((message) => {
    const option = getNeededOption(message);
    // Content that needs no particular right passes.
    return !option || options[option];
  });
}

function selectForwardedMessages(global: GlobalState, tabId: number): AppMessage[] {
  const { fromChatId, messageIds } = selectTabRecord(global, tabId)?.forwardMessages ?? {};
  if (!fromChatId || !messageIds) return [];
  // Ids whose message is not in the state are dropped, since flatMap flattens the empty array
  // away.
  return messageIds.flatMap((id) => selectChatMessage(global, fromChatId, id) ?? []);
}

/**
 * The order decides when content has several parts: text comes last, so a photo with text needs
 * canSendPhotos and not canSendPlainText. A round video is tested before other videos because it
 * has its own right.
 */
function getNeededOption({ content }: AppMessage): keyof AttachmentOptions | undefined {
  const { voice, video, sticker, document, audio, photo, text } = content;
  if (voice) return 'canSendVoices';
  if (video?.isRound) return 'canSendRoundVideos';
  if (video) return video.isGif ? 'canSendGifs' : 'canSendVideos';
  if (sticker) return 'canSendStickers';
  if (document) return 'canSendDocuments';
  if (audio) return 'canSendAudios';
  if (photo) return 'canSendPhotos';
  return text && 'canSendPlainText';
}
