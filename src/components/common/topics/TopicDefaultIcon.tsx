/*
 * Draws a topic's icon from its id, colour and title alone. The general topic gets a hashtag from
 * the icon font, and other topics get a coloured picture with a letter on top. Both variants take
 * their click handling from `makePressable`.
 */
import Vexel, { memo, useMemo } from '../../../framework';
import { joinClassNames } from '../../../shared/classNames';
import { GENERAL_TOPIC_ID } from '../../../shared/constants';
import { getFirstLetters } from '../../../shared/formats/initials';
import { makePressable } from '../helpers/makePressable';
import { renderText } from '../helpers/renderText';
import { getTopicIconImageUrl } from './topicColors';
import './TopicDefaultIcon.scss';

type OwnProps = {
  className?: string;
  letterClassName?: string;
  topicId: number;
  iconColor?: number;
  title: string;
  alt?: string;
  /**
   * Receives keyboard events too, so a handler can't rely on mouse coordinates.
   */
  onClick?: (event: MouseEvent | KeyboardEvent) => void;
};

/** The icon of a topic without an emoji: a coloured bubble with the first letter of the title. */
const TopicDefaultIcon = ({ className, letterClassName, topicId, iconColor, title, alt = '', onClick }: OwnProps) => {
  const letter = getFirstLetters(title, 1);
  // Depends on the letter alone: if "News" is renamed to "Notes", the content for "N" is reused.
  const letterContent = useMemo(() => renderText(letter), [letter]);

  // The id decides, so the title and colour of the general topic have no effect here.
  if (topicId === GENERAL_TOPIC_ID) {
    return (
      <i
        className={joinClassNames('TopicDefaultIcon', className, 'icon icon-hashtag general-forum-icon')}
        {...makePressable(onClick)}
      />
    );
  }

  return (
    <div className={joinClassNames('TopicDefaultIcon', className)} {...makePressable(onClick)}>
      <img className="TopicDefaultIcon__image" src={getTopicIconImageUrl(iconColor)} alt={alt} draggable={false} />
      <div className={joinClassNames('TopicDefaultIcon__letter', letterClassName, 'topic-icon-letter')}>
        {letterContent}
      </div>
    </div>
  );
};

export default memo(TopicDefaultIcon);
