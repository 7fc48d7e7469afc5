import { SERVICE_NOTIFICATIONS_USER_ID } from '../../shared/constants';
import { isLocalMessageId } from '../../shared/messageIds';
import { isUserId } from '../../shared/peerIds';
import { serverNowSeconds } from '../../shared/serverTime';
import type { AppMessage } from '../../shared/types';

export type SendingState = 'succeeded' | 'pending' | 'failed';

/** Tells whether the message only exists on this device, for example because it is still being sent. */
export function isMessageLocal({ id }: Pick<AppMessage, 'id'>) {
  return isLocalMessageId(id);
}

/** Tells whether the app itself has written this message into the chat of the messenger's service account. */
export function isLocalServiceNotification(message: Pick<AppMessage, 'id' | 'chatId'>) {
  return message.chatId === SERVICE_NOTIFICATIONS_USER_ID && isMessageLocal(message);
}

export function isMessageFailed({ sendingState }: Pick<AppMessage, 'sendingState'>) {
  return sendingState === 'messageSendingStateFailed';
}

export function getSendingState(message: Pick<AppMessage, 'sendingState'>): SendingState {
  if (!message.sendingState) return 'succeeded';
  return isMessageFailed(message) ? 'failed' : 'pending';
}

export function isOwnMessage({ isOutgoing }: Pick<AppMessage, 'isOutgoing'>) {
  return isOutgoing;
}

/** Tells whether the user has sent the message in the name of a group or channel. */
export function isSentAsChat({ isOutgoing, senderId }: Pick<AppMessage, 'isOutgoing' | 'senderId'>) {
  return Boolean(isOutgoing && senderId && !isUserId(senderId));
}

export function getMessageReplyInfo({ replyInfo }: Pick<AppMessage, 'replyInfo'>) {
  return replyInfo?.type === 'message' ? replyInfo : undefined;
}

export function getStoryReplyInfo({ replyInfo }: Pick<AppMessage, 'replyInfo'>) {
  return replyInfo?.type === 'story' ? replyInfo : undefined;
}

export function isReplyToMessage(message: Pick<AppMessage, 'replyInfo'>) {
  return Boolean(getMessageReplyInfo(message));
}

export function isForwardedMessage({ forwardInfo, content }: Pick<AppMessage, 'forwardInfo' | 'content'>) {
  return Boolean(forwardInfo || content.storyData);
}

/** The main message of an album is the one with the caption and the comments. */
export function shouldLeadAlbum(message: AppMessage, mainMessage: AppMessage) {
  return Boolean(message.hasComments || (message.content.text && !mainMessage.hasComments));
}

export function isActionMessage({ content }: Pick<AppMessage, 'content'>) {
  return Boolean(content.action);
}

export function isHistoryClearMessage({ content }: Pick<AppMessage, 'content'>) {
  return content.action?.type === 'historyClear';
}

export function isGeoLiveExpired({ content, date }: Pick<AppMessage, 'content' | 'date'>) {
  const { location } = content;
  return location?.type === 'geoLive' && serverNowSeconds() - date >= location.period;
}

export function getMessageSingleInlineButton({ inlineButtons }: Pick<AppMessage, 'inlineButtons'>) {
  return inlineButtons?.length === 1 && inlineButtons[0].length === 1 ? inlineButtons[0][0] : undefined;
}
