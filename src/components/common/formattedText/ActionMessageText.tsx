/*
 * Connects a service message to the global state and hands the rendering over to
 * renderActionMessageText. The container at the end picks the sender, the message replied to, the
 * topic and, if needed, the map of users. The component then requests the replied message in case
 * it is missing, turns the target ids into users and passes everything on with the translate
 * function. Both parts read message.content.action without a check, so the message must have an
 * action.
 */
import { useLoadMissingMessage } from '../../../app/hooks/useLoadMissingMessage';
import Vexel, { memo, type ObserveFn, useMemo, useTranslateFunction } from '../../../framework';
import { withGlobal } from '../../../global';
import { getMessageReplyInfo, isChatChannel } from '../../../global/helpers';
import { selectChat, selectChatMessage, selectTopicFromMessage, selectUser } from '../../../global/selectors';
import { dropFalsy } from '../../../shared/collections';
import type { AppChat, AppMessage, AppTopic, AppUser } from '../../../shared/types';
import { renderActionMessageText } from './renderActionMessageText';

type OwnProps = {
  /** A service message, which describes an event in the chat. */
  message: AppMessage;
  /** The text is inside an element that is pressed as a whole, so it contains no links. */
  isEmbedded?: boolean;
  observeIntersectionForLoading?: ObserveFn;
  observeIntersectionForPlaying?: ObserveFn;
};

type StateProps = {
  senderUser?: AppUser;
  senderChat?: AppChat;
  targetMessage?: AppMessage;
  topic?: AppTopic;
  /** Only set if the text mentions users. */
  usersById?: Record<string, AppUser>;
};

/** The text of a service message, for example about who has pinned a message. */
const ActionMessageText = ({
  message,
  isEmbedded,
  observeIntersectionForLoading,
  observeIntersectionForPlaying,
  senderUser,
  senderChat,
  targetMessage,
  topic,
  usersById,
}: OwnProps & StateProps) => {
  const translate = useTranslateFunction();
  const repliedId = getMessageReplyInfo(message)?.replyToMsgId;
  useLoadMissingMessage(message.chatId, repliedId, targetMessage);

  const { targetUserIds } = message.content.action!;
  // The assertion on targetUserIds holds because the container sets usersById only for a non-empty
  // list. Ids without a known user are dropped: with ids 1 and 2, of which only 2 is in the map,
  // the list has one user.
  const targetUsers = useMemo(
    () => usersById && dropFalsy(targetUserIds!.map((id) => usersById[id])),
    [targetUserIds, usersById],
  );

  return (
    <>
      {renderActionMessageText(translate, {
        message,
        actionOriginUser: senderUser,
        actionOriginChat: senderChat,
        targetUsers,
        targetMessage,
        topic,
        isEmbedded,
        observeIntersectionForLoading,
        observeIntersectionForPlaying,
      })}
    </>
  );
};

export default memo(
  withGlobal<OwnProps>((global, { message }): StateProps => {
    const { chatId, senderId } = message;
    const chat = selectChat(global, chatId);
    const repliedId = getMessageReplyInfo(message)?.replyToMsgId;
    // At most one of senderUser and senderChat is set. In a channel the chat counts as the origin
    // even if senderId names a user. With neither a senderId nor a channel, both stay undefined.
    const isFromChat = senderId === chatId || Boolean(chat && isChatChannel(chat));
    return {
      senderUser: senderId && !isFromChat ? selectUser(global, senderId) : undefined,
      senderChat: isFromChat ? chat : undefined,
      targetMessage: repliedId ? selectChatMessage(global, chatId, repliedId) : undefined,
      topic: selectTopicFromMessage(global, message),
      usersById: message.content.action!.targetUserIds?.length ? global.users.byId : undefined,
    };
  })(ActionMessageText),
);
