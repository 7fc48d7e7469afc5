import Vexel, { memo, type ObserveFn } from '../../../framework';
import type { AppTopic } from '../../../shared/types';
import TopicDefaultIcon from './TopicDefaultIcon';

type OwnProps = {
  topic: Pick<AppTopic, 'id' | 'title' | 'iconColor' | 'iconEmojiId'>;
  className?: string;
  letterClassName?: string;
  /** In px. */
  size?: number;
  noLoopLimit?: boolean;
  observeIntersection?: ObserveFn;
  onClick?: (event: MouseEvent | KeyboardEvent) => void;
};

const TopicIcon = ({ topic, className, letterClassName, onClick }: OwnProps) => {
  const { id, title, iconColor } = topic;

  return (
    <TopicDefaultIcon
      iconColor={iconColor}
      title={title}
      topicId={id}
      className={className}
      letterClassName={letterClassName}
      onClick={onClick}
    />
  );
};

export default memo(TopicIcon);
