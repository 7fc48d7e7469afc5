/*
 * Renders the sentence of a service message as a list of nodes. fillInActionText passes the name
 * of a placeholder to renderValue, which tries an icon of a topic, a link, a summary of the target
 * message and finally plain text, and takes the first that gives a result. If the action has a
 * call, the whole sentence is put into a link that joins it. An embedded text takes the same path
 * without any links.
 */
import Vexel, { type ObserveFn, type VexelNode } from '../../../framework';
import {
  ACTION_VALUE_MAX_LENGTH,
  type ActionMessageContext,
  fillInActionText,
  getActionPlainValue,
  listNames,
} from '../../../global/helpers';
import type { TranslateFunction } from '../../../shared/translateFunction';
import type { AppUser } from '../../../shared/types';
import CustomEmojiView from '../customEmoji/CustomEmojiView';
import { renderText } from '../helpers/renderText';
import { isTopicEmoji } from '../topics/isTopicEmoji';
import TopicDefaultIcon from '../topics/TopicDefaultIcon';
import { ChatLink, GroupCallLink, MessageLink } from './chatLinks';
import MessageSummary from './MessageSummary';

type DrawingContext = ActionMessageContext & {
  /** The text is inside an element that is pressed as a whole, so it contains no links. */
  isEmbedded?: boolean;
  observeIntersectionForLoading?: ObserveFn;
  observeIntersectionForPlaying?: ObserveFn;
};

/** Renders the text of a service message, for example about who has pinned a message. */
export function renderActionMessageText(translate: TranslateFunction, context: DrawingContext): VexelNode[] {
  // Strings still have to pass through renderText, whose list is merged into the result. Other
  // parts are wrapped, because flatMap would otherwise take apart a value that is a list itself,
  // such as an icon with its title.
  const parts = fillInActionText(translate, context, (name) => renderValue(translate, context, name)).flatMap((part) =>
    typeof part === 'string' ? renderText(part) : [part],
  );
  // The message must have an action; callers have to check this.
  const { call } = context.message.content.action!;
  return call && !context.isEmbedded ? [<GroupCallLink call={call}>{parts}</GroupCallLink>] : parts;
}

function renderValue(translate: TranslateFunction, context: DrawingContext, placeholder: string): VexelNode {
  // The order matters. A topic 'Travel' without an icon gives nothing in the first two steps and
  // ends as plain text. An embedded message skips its link and gets the bare summary.
  return (
    renderTopic(context, placeholder) ||
    (!context.isEmbedded && renderLink(translate, context, placeholder)) ||
    (placeholder === 'message' && renderTargetMessage(context)) ||
    getActionPlainValue(translate, context, placeholder)
  );
}

/** Returns nothing if the value has to be shown as text. */
function renderTopic({ message, topic }: DrawingContext, placeholder: string): VexelNode {
  const topicIconId = topic?.iconEmojiId;
  if (placeholder === 'action_topic') {
    return isTopicEmoji(topicIconId) && [<CustomEmojiView documentId={topicIconId} />, renderText(` ${topic!.title}`)];
  }
  if (placeholder !== 'action_topic_icon') return undefined;

  // An icon named by the action comes before the current one of the topic.
  const iconId = message.content.action!.topicEmojiIconId ?? topicIconId;
  if (isTopicEmoji(iconId)) return <CustomEmojiView documentId={iconId} />;
  return topic && <TopicDefaultIcon topicId={topic.id} title={topic.title} iconColor={topic.iconColor} />;
}

/**
 * Used inside the link to the message and also alone in embedded texts. Without a target message,
 * the plain value is shown.
 */
function renderTargetMessage({
  targetMessage,
  observeIntersectionForLoading,
  observeIntersectionForPlaying,
}: DrawingContext) {
  return (
    targetMessage && (
      <MessageSummary
        message={targetMessage}
        truncateLength={ACTION_VALUE_MAX_LENGTH}
        observeIntersectionForLoading={observeIntersectionForLoading}
        observeIntersectionForPlaying={observeIntersectionForPlaying}
        withTranslucentThumbs
      />
    )
  );
}

/** Returns the link for a person, chat or message in the text. Undefined for values without a link. */
function renderLink(translate: TranslateFunction, context: DrawingContext, placeholder: string): VexelNode {
  const { message, actionOriginUser, actionOriginChat, targetUsers, targetMessage } = context;
  switch (placeholder) {
    case 'message':
      return (
        targetMessage && (
          <MessageLink message={targetMessage} className="action-link">
            {renderTargetMessage(context)}
          </MessageLink>
        )
      );
    case 'action_origin': {
      // A user comes before a chat if both are given. Without either, the plain value is used.
      const origin = actionOriginUser ?? actionOriginChat;
      return origin && renderPeerLink(origin.id, getActionPlainValue(translate, context, placeholder));
    }
    case 'target_user':
      // An empty list counts as no users, so no empty link list hides the plain value.
      return targetUsers?.length ? renderUserLinks(translate, targetUsers) : undefined;
    case 'target_chat': {
      const { targetChatId } = message.content.action!;
      return (
        targetChatId && (
          <ChatLink chatId={targetChatId} className="action-link underlined-link">
            {getActionPlainValue(translate, context, placeholder)}
          </ChatLink>
        )
      );
    }
    default:
      return undefined;
  }
}

function renderUserLinks(translate: TranslateFunction, users: readonly AppUser[]) {
  // The list of names also contains the text between them. The iterator moves on only at a name,
  // so for Bob and Ann the first link gets the id of Bob, the word between them is skipped, and
  // the second gets the id of Ann. This needs the names in the order of the users.
  const remaining = users.values();
  return listNames(translate, users).map(({ type, value }) =>
    type === 'element' ? renderPeerLink(remaining.next().value!.id, value) : value,
  );
}

/**
 * Works for users as well as chats, because the id of a user also opens the private chat with
 * them.
 */
function renderPeerLink(chatId: string, name: string | undefined) {
  return (
    <ChatLink chatId={chatId} className="action-link">
      {renderText(name)}
    </ChatLink>
  );
}
