/*
 * Connects a story from the statistics with the list row that shows it, and loads the story if it
 * is missing. Unlike a recent message, the row appears before the story is there, at first without
 * a date.
 */
import { useLoadMissingStory } from '../../../app/hooks/useLoadMissingStory';
import Vexel, { memo, useMediaHashUrl, useTranslateFunction } from '../../../framework';
import { getActions, withGlobal } from '../../../global';
import { getStoryMediaHash } from '../../../global/helpers';
import { selectChat, selectPeerStory } from '../../../global/selectors';
import type { AppChat, AppPostInteractionCounters, AppStory } from '../../../shared/types';
import Avatar from '../../common/avatar/Avatar';
import PostRow from './PostRow';

type OwnProps = { chatId: string; storyId: number; counters: AppPostInteractionCounters };
type StateProps = { chat?: AppChat; story?: AppStory };

const RecentStory = ({ chatId, storyId, counters, chat, story }: OwnProps & StateProps) => {
  const translate = useTranslateFunction();
  useLoadMissingStory(chatId, storyId, story);

  // A story can be known without its content. It is then treated as not loaded.
  const fullStory = story?.content ? story : undefined;
  const mediaUrl = useMediaHashUrl(fullStory && getStoryMediaHash(fullStory, 'pictogram'));
  // The picture is chosen in steps: the loaded pictogram, then the thumbnail embedded in a video,
  // and finally the avatar of the chat.
  const pictureUrl = mediaUrl ?? fullStory?.content.video?.thumbnail?.dataUri;
  if (!chat) return undefined;

  return (
    <PostRow counters={counters} date={fullStory?.date} onClick={() => getActions().toggleStoryStatistics({ storyId })}>
      {pictureUrl ? (
        <img className="story-picture" src={pictureUrl} alt="" draggable={false} />
      ) : (
        <Avatar peer={chat} size="micro" withStorySolid />
      )}
      {translate('Story')}
    </PostRow>
  );
};

export default memo(
  withGlobal<OwnProps>(
    (global, { chatId, storyId }): StateProps => ({
      chat: selectChat(global, chatId),
      story: selectPeerStory(global, chatId, storyId),
    }),
  )(RecentStory),
);
