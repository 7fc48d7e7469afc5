/*
 * Turns a message, or a reaction to it, into the title and body of a notification.
 * `describeMessage` decides whether the body may quote anything, and only then calls `getBody`,
 * which leaves service messages to `getActionText` and shortens the others. Senders, topics and
 * emoji are looked up in the `global` that is passed in, so a caller that has waited for something
 * needs to pass a fresh one.
 */
import {
  buildMessageSummary,
  getActionMessagePlainText,
  getChatTitle,
  getSenderName,
  getShouldShowMessagePreview,
  isActionMessage,
  isChatChannel,
} from '../../global/helpers';
import {
  selectChatMessage,
  selectIsCurrentUser,
  selectPeer,
  selectSender,
  selectTopicFromMessage,
  selectUser,
} from '../../global/selectors';
import type { GlobalState } from '../../global/types';
import { PAGE_TITLE } from '../../shared/constants';
import type { AppChat, AppMessage, AppRecentReaction } from '../../shared/types';
import { getTranslateFunction, translate } from '../localization';

const MAX_SUMMARY_LENGTH = 60;
const DEFAULT_REACTION_EMOJI = '❤️';

/** Returns the texts of a notification. While the screen is locked, they include neither the sender nor the message. */
export function describeMessage(global: GlobalState, chat: AppChat, message: AppMessage, reaction?: AppRecentReaction) {
  const { settings, passcode } = global;
  const isPreviewAllowed = getShouldShowMessagePreview(chat, settings.byKey, settings.notifyExceptions);
  const title = passcode.isScreenLocked
    ? PAGE_TITLE
    : getChatTitle(getTranslateFunction(), chat, selectIsCurrentUser(global, chat.id));

  return {
    title: message.isSilent ? `${title} 🔕` : title,
    body:
      !passcode.isScreenLocked && isPreviewAllowed
        ? getBody(global, chat, message, reaction)
        : translate('New message'),
  };
}

function getBody(global: GlobalState, chat: AppChat, message: AppMessage, reaction?: AppRecentReaction) {
  const translate = getTranslateFunction();
  // A reaction to a service message doesn't end here, because the body then has to tell about the
  // reaction and not about the action.
  if (isActionMessage(message) && !reaction) return getActionText(global, chat, message);

  const summary = buildMessageSummary(translate, message, Boolean(reaction), MAX_SUMMARY_LENGTH);
  const text = reaction ? translate('PushReactText', [getReactionEmoji(global, reaction), summary]) : summary;
  // For a reaction, the name in front is that of the peer who reacted, not that of the message's
  // author.
  const sender = reaction ? selectPeer(global, reaction.peerId) : selectSender(global, message);
  const senderName = getSenderName(translate, chat.id, sender);
  return senderName ? `${senderName}: ${text}` : text;
}

function getActionText(global: GlobalState, chat: AppChat, message: AppMessage) {
  const { senderId, replyInfo, content } = message;
  // The action has a single origin: the chat itself in channels and for messages sent in its name,
  // otherwise the user who sent the message.
  const isByChat = isChatChannel(chat) || senderId === chat.id;
  const repliedId = replyInfo?.type === 'message' ? replyInfo.replyToMsgId : undefined;

  return getActionMessagePlainText(getTranslateFunction(), {
    message,
    actionOriginUser: !isByChat && senderId ? selectUser(global, senderId) : undefined,
    actionOriginChat: isByChat ? chat : undefined,
    targetUsers: content.action?.targetUserIds?.flatMap((id) => selectUser(global, id) ?? []),
    targetMessage: repliedId ? selectChatMessage(global, chat.id, repliedId) : undefined,
    topic: selectTopicFromMessage(global, message),
  });
}

function getReactionEmoji({ customEmojis }: GlobalState, { reaction }: AppRecentReaction) {
  const { emoticon, documentId } = reaction;
  // A custom emoji that hasn't been loaded has no entry in `byId`, so the default takes its place.
  return emoticon ?? (documentId && customEmojis.byId[documentId]?.emoji) ?? DEFAULT_REACTION_EMOJI;
}
