/*
 * Holds the draft of a new forum topic and passes it to TopicForm. Title, color and emoji are
 * local state until saving sends them with the createTopic action. The forum and the loading flag
 * come from the panel's record in the global state.
 */
import Vexel, { memo, useStableCallback, useState, useTranslateFunction } from '../../../framework';
import { getActions, withGlobal } from '../../../global';
import { selectChat, selectTabRecord } from '../../../global/selectors';
import { getTopicColors } from '../../common/topics/topicColors';
import type { RightContentProps } from '../contents';
import TopicForm from './TopicForm';

type StateProps = { forumId?: string; isForum: boolean; isLoading?: boolean };

const COLORS = getTopicColors();

const CreateTopic = ({ forumId, isForum, isLoading }: StateProps) => {
  const translate = useTranslateFunction();
  const [title, setTitle] = useState('');
  // An index rather than a color, so that a click on the icon can step through the list.
  const [colorIndex, setColorIndex] = useState(0);
  const [iconEmojiId, setIconEmojiId] = useState<string>();
  const iconColor = COLORS[colorIndex];

  // The remainder wraps around: with three colors, index 2 is followed by (2 + 1) % 3 = 0.
  const showNextColor = useStableCallback(() => setColorIndex((colorIndex + 1) % COLORS.length));
  const create = useStableCallback(() => {
    // The forum id is set here, because the form is rendered only if isForum is true, which
    // requires an id.
    getActions().createTopic({ chatId: forumId!, title: title.trim(), iconColor, iconEmojiId });
  });

  if (!isForum) return undefined;
  return (
    <TopicForm
      heading={translate('CreateTopicTitle')}
      topicId={0}
      title={title}
      iconColor={iconColor}
      iconEmojiId={iconEmojiId}
      isLoading={isLoading}
      canSave={Boolean(title.trim())}
      onTitleChange={setTitle}
      onIconClick={showNextColor}
      onIconSelect={setIconEmojiId}
      onSave={create}
    />
  );
};

export default memo(
  withGlobal<RightContentProps>(
    (global): StateProps => {
      const { chatId: forumId, isLoading } = selectTabRecord(global).createTopicPanel ?? {};
      return { forumId, isForum: Boolean(forumId && selectChat(global, forumId)?.isForum), isLoading };
    },
    // While the column closes, it keeps its content.
    (global) => Boolean(selectTabRecord(global).createTopicPanel),
  )(CreateTopic),
);
