/*
 * Edits the title and icon of an existing forum topic. EditTopic finds the topic in the global
 * state and loads it if it is missing; once it is there, Fields keeps the unsaved edits and shows
 * them in TopicForm. Saving sends the edits with the editTopic action.
 */
import Vexel, { memo, useDeferredEffect, useStableCallback, useTranslateFunction } from '../../../framework';
import { getActions, withGlobal } from '../../../global';
import { selectChat, selectTabRecord } from '../../../global/selectors';
import { selectKeys } from '../../../shared/collections';
import { GENERAL_TOPIC_ID } from '../../../shared/constants';
import { selectEdits } from '../../../shared/edits';
import type { AppTopic } from '../../../shared/types';
import { isTopicEmoji, NO_EMOJI_ID } from '../../common/topics/isTopicEmoji';
import { useEdits } from '../../ui/helpers/useEdits';
import Loading from '../../ui/placeholders/Loading';
import type { RightContentProps } from '../contents';
import TopicForm from './TopicForm';

type StateProps = { forumId?: string; isForum: boolean; topicId?: number; topic?: AppTopic; isLoading?: boolean };

const EditTopic = ({ forumId, isForum, topicId, topic, isLoading }: StateProps) => {
  const loadTopic = useStableCallback(() => getActions().loadTopicById({ chatId: forumId!, topicId: topicId! }));
  // Depends on the ids alone, so the arrival of the topic doesn't run it again. A retry from the
  // spinner uses the same loader.
  useDeferredEffect(() => {
    if (isForum && !topic) loadTopic();
  }, [forumId, topicId]);

  if (!isForum) return undefined;
  if (!topic) return <Loading onRetry={loadTopic} />;
  // The key gives each topic its own Fields instance, so unsaved edits of one topic don't carry
  // over to the next.
  return <Fields key={topic.id} chatId={forumId!} topic={topic} isLoading={isLoading} />;
};

type FieldsProps = { chatId: string; topic: AppTopic; isLoading?: boolean };

const Fields = ({ chatId, topic, isLoading }: FieldsProps) => {
  const translate = useTranslateFunction();
  // Only these two fields can be edited. The color is shown but stays fixed, which is why the form
  // gets no onIconClick.
  const stored = selectKeys(topic, ['title', 'iconEmojiId']);
  const { value, edit } = useEdits(stored);
  const { title, iconEmojiId } = value;

  // Comparing the trimmed title means that "News " for a topic named "News" isn't a change and
  // can't be saved by itself.
  const newTitle = title.trim();
  // If neither the old nor the new id is a topic emoji, the icon counts as unchanged, even when
  // the two values differ. Replacing an emoji with none, or the reverse, does count.
  const hasNewIcon =
    (isTopicEmoji(iconEmojiId) || isTopicEmoji(topic.iconEmojiId)) && iconEmojiId !== topic.iconEmojiId;

  const save = useStableCallback(() => {
    getActions().editTopic({ chatId, topicId: topic.id, ...selectEdits(stored, { title: newTitle, iconEmojiId }) });
  });

  // When the picker reports undefined, NO_EMOJI_ID is stored instead, so removing the icon is an
  // explicit value in the edits.
  return (
    <TopicForm
      heading={translate(topic.id === GENERAL_TOPIC_ID ? 'CreateGeneralTopicTitle' : 'CreateTopicTitle')}
      topicId={topic.id}
      title={title}
      iconColor={topic.iconColor}
      iconEmojiId={iconEmojiId}
      isLoading={isLoading}
      canSave={Boolean(newTitle) && (newTitle !== topic.title || hasNewIcon)}
      onTitleChange={(text) => edit((latest) => ({ ...latest, title: text }))}
      onIconSelect={(id = NO_EMOJI_ID) => edit((latest) => ({ ...latest, iconEmojiId: id }))}
      onSave={save}
    />
  );
};

export default memo(
  withGlobal<RightContentProps>(
    (global): StateProps => {
      const { chatId: forumId, topicId, isLoading } = selectTabRecord(global).editTopicPanel ?? {};
      const chat = forumId ? selectChat(global, forumId) : undefined;
      // Without a topic id or a known chat, the topic stays undefined.
      const topic = topicId ? chat?.topics?.[topicId] : undefined;
      return { forumId, isForum: Boolean(chat?.isForum), topicId, topic, isLoading };
    },
    // While the column closes, it keeps its content.
    (global) => Boolean(selectTabRecord(global).editTopicPanel),
  )(EditTopic),
);
