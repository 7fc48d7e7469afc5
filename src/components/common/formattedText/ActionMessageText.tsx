import { useLoadMissingMessage } from '../../../app/hooks/useLoadMissingMessage';
import Vexel, { memo, type ObserveFn, useMemo, useTranslateFunction } from '../../../framework';
import { withGlobal } from '../../../global';
import { getMessageReplyInfo, isChatChannel } from '../../../global/helpers';
import { selectChat, selectChatMessage, selectTopicFromMessage, selectUser } from '../../../global/selectors';
import { dropFalsy } from '../../../shared/collections';
import type { AppChat, AppMessage, AppTopic, AppUser } from '../../../shared/types';
import { renderActionMessageText } from './renderActionMessageText';

type OwnProps = {
  /** One that tells what has happened instead of what somebody has written. */
  message: AppMessage;
  /** Inside of something that is pressed as a whole. */
  isEmbedded?: boolean;
  observeIntersectionForLoading?: ObserveFn;
  observeIntersectionForPlaying?: ObserveFn;
};

type StateProps = {
  senderUser?: AppUser;
  senderChat?: AppChat;
  targetMessage?: AppMessage;
  topic?: AppTopic;
  /** Only where users are spoken of. */
  usersById?: Record<string, AppUser>;
};

/** The sentence of a service message, such as who pinned which message. */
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
