/*
 * Chooses what stands in for the messages of an empty list: the info of a bot, a greeting for a
 * person, or a general explanation. Props from the list and values from the global state pass
 * through the checks in order, and the first match wins. `isFirstNote` is a separate test of a
 * single message and takes no part in this choice.
 */
import Vexel from '../../../../framework';
import { withGlobal } from '../../../../global';
import { selectBot, selectChat, selectIsCurrentUser } from '../../../../global/selectors';
import type { MessageListType } from '../../../../global/types';
import { isUserId } from '../../../../shared/peerIds';
import type { AppMessage, AppTopic } from '../../../../shared/types';

import ContactGreeting from './ContactGreeting';
import MessageListBotInfo from './MessageListBotInfo';
import NoMessages from './NoMessages';

type OwnProps = {
  chatId: string;
  threadId: number;
  type: MessageListType;
  canPost: boolean;
  /** The message that tells about the start of the chat. */
  firstNote?: AppMessage;
};

type StateProps = { isChatWithSelf: boolean; isBot: boolean; topic?: AppTopic };

/** Shown in place of messages, with a hint how to begin. */
const EmptyList = ({ chatId, type, canPost, firstNote, isChatWithSelf, isBot, topic }: OwnProps & StateProps) => {
  // This has to come before the greeting, or a bot whose id passes `isUserId` would be greeted
  // like a person.
  if (type === 'thread' && isBot) return <MessageListBotInfo chatId={chatId} />;
  // `canPost` is required because pressing the greeting sends a message.
  if (type === 'thread' && isUserId(chatId) && !isChatWithSelf && canPost) return <ContactGreeting userId={chatId} />;
  return (
    <NoMessages
      type={type}
      isChatWithSelf={isChatWithSelf}
      isGroupChatJustCreated={firstNote?.content.action?.type === 'chatCreate'}
      topic={topic}
    />
  );
};

/** Whether the message only tells that the user can begin to write. */
export function isFirstNote({ content, isOutgoing }: AppMessage) {
  const type = content.action?.type;
  // A group that somebody else has created doesn't count, and neither does a message without an
  // action.
  return type === 'contactSignUp' || type === 'topicCreate' || (type === 'chatCreate' && isOutgoing);
}

export default withGlobal<OwnProps>((global, { chatId, threadId }): StateProps => {
  const chat = selectChat(global, chatId);
  return {
    isChatWithSelf: selectIsCurrentUser(global, chatId),
    isBot: Boolean(selectBot(global, chatId)),
    topic: chat?.isForum ? chat.topics?.[threadId] : undefined,
  };
})(EmptyList);
