import type { AppMessage } from '../../shared/types';
import { readCurrentTabId } from '../currentTabId';
import { getAllowedAttachmentOptions } from '../helpers/chatRights';
import type { GlobalState } from '../types';
import { selectChat } from './chats';
import { selectChatMessage } from './messages';
import { selectTabRecord } from './tabs';

type AttachmentOptions = ReturnType<typeof getAllowedAttachmentOptions>;

export function selectIsForwardModalOpen(global: GlobalState, tabId = readCurrentTabId()) {
  return Boolean(selectTabRecord(global, tabId)?.forwardMessages.isModalShown);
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
    return !option || options[option];
  });
}

function selectForwardedMessages(global: GlobalState, tabId: number): AppMessage[] {
  const { fromChatId, messageIds } = selectTabRecord(global, tabId)?.forwardMessages ?? {};
  if (!fromChatId || !messageIds) return [];
  return messageIds.flatMap((id) => selectChatMessage(global, fromChatId, id) ?? []);
}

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
