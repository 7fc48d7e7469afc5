import Vexel, { type ObserveFn, type VexelNode } from '../../../framework';
import {
  ACTION_VALUE_MAX_LENGTH,
  type ActionMessageContext,
  fillInActionText,
  getActionPlainValue,
} from '../../../global/helpers';
import type { TranslateFunction } from '../../../shared/translateFunction';
import CustomEmojiView from '../customEmoji/CustomEmojiView';
import { renderText } from '../helpers/renderText';
import TopicDefaultIcon from '../topics/TopicDefaultIcon';
import MessageSummary from './MessageSummary';

type DrawingContext = ActionMessageContext & {
  observeIntersectionForLoading?: ObserveFn;
  observeIntersectionForPlaying?: ObserveFn;
};

const NO_ICON_ID = '0';

/** The sentence of a service message, such as who pinned which message. */
export function renderActionMessageText(translate: TranslateFunction, context: DrawingContext): VexelNode[] {
  return fillInActionText(translate, context, (name) => renderValue(translate, context, name)).flatMap((part) =>
    typeof part === 'string' ? renderText(part) : [part],
  );
}

function renderValue(translate: TranslateFunction, context: DrawingContext, placeholder: string): VexelNode {
  const { message, targetMessage, topic, observeIntersectionForLoading, observeIntersectionForPlaying } = context;
  switch (placeholder) {
    case 'message':
      return targetMessage ? (
        <MessageSummary
          message={targetMessage}
          truncateLength={ACTION_VALUE_MAX_LENGTH}
          observeIntersectionForLoading={observeIntersectionForLoading}
          observeIntersectionForPlaying={observeIntersectionForPlaying}
          withTranslucentThumbs
        />
      ) : (
        'a message'
      );
    case 'action_topic':
      return topic?.iconEmojiId ? [<CustomEmojiView documentId={topic.iconEmojiId} />, ` ${topic.title}`] : undefined;
    case 'action_topic_icon': {
      const iconId = message.content.action!.topicEmojiIconId ?? topic?.iconEmojiId;
      if (iconId && iconId !== NO_ICON_ID) return <CustomEmojiView documentId={iconId} />;
      return topic ? <TopicDefaultIcon topicId={topic.id} title={topic.title} iconColor={topic.iconColor} /> : '...';
    }
    default:
      return getActionPlainValue(translate, context, placeholder);
  }
}
