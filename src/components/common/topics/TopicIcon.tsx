/*
 * Chooses how a topic's icon is drawn: as a custom emoji if the topic has one, otherwise as the
 * default bubble. Loop limit and intersection observer only concern the emoji, the class of the
 * letter only the bubble.
 */
import Vexel, { memo, type ObserveFn } from '../../../framework';
import type { AppTopic } from '../../../shared/types';
import CustomEmojiView from '../customEmoji/CustomEmojiView';
import { isTopicEmoji } from './isTopicEmoji';
import TopicDefaultIcon from './TopicDefaultIcon';

type OwnProps = {
  topic: Pick<AppTopic, 'id' | 'title' | 'iconColor' | 'iconEmojiId'>;
  className?: string;
  letterClassName?: string;
  /** In px. */
  size?: number;
  noLoopLimit?: boolean;
  observeIntersection?: ObserveFn;
  /** Describes what a click does. */
  alt?: string;
  onClick?: (event: MouseEvent | KeyboardEvent) => void;
};

/**
 * How often the emoji is played, unless `noLoopLimit` is set.
 */
const LOOP_LIMIT = 2;

const TopicIcon = ({
  topic,
  className,
  letterClassName,
  size,
  noLoopLimit,
  observeIntersection,
  alt,
  onClick,
}: OwnProps) => {
  const { id, title, iconColor, iconEmojiId } = topic;

  // Both a missing id and `'0'` lead to the default icon. The check also narrows the id to a
  // string for `documentId`.
  if (isTopicEmoji(iconEmojiId)) {
    return (
      <CustomEmojiView
        documentId={iconEmojiId}
        className={className}
        size={size}
        observeIntersectionForPlaying={observeIntersection}
        loopLimit={noLoopLimit ? undefined : LOOP_LIMIT}
        onClick={onClick}
      />
    );
  }

  return (
    <TopicDefaultIcon
      iconColor={iconColor}
      title={title}
      topicId={id}
      className={className}
      letterClassName={letterClassName}
      alt={alt}
      onClick={onClick}
    />
  );
};

export default memo(TopicIcon);
