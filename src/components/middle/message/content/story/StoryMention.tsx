/*
 * Shows a line about a mention in a story, with a small picture once the story has its content.
 * The selector at the bottom finds the story and the people involved, and a story that isn't in
 * the global state is requested by a hook. When it arrives, the selector runs again, and the
 * picture and the press handler appear.
 */
import { useLoadMissingStory } from '../../../../../app/hooks/useLoadMissingStory';
import Vexel, { useMediaHashUrl, useStableCallback, useTranslateFunction } from '../../../../../framework';
import { getActions, withGlobal } from '../../../../../global';
import { getSenderTitle, getStoryMediaHash, getUserFirstOrLastName } from '../../../../../global/helpers';
import { selectPeer, selectPeerStories, selectPeerStory, selectUser } from '../../../../../global/selectors';
import { joinClassNames } from '../../../../../shared/classNames';
import type { AppPeer, AppStory, AppUser } from '../../../../../shared/types';
import { makePressable } from '../../../../common/helpers/makePressable';
import { renderText } from '../../../../common/helpers/renderText';
import type { ContentProps } from '../contentKind';
import './StoryMention.scss';

type StateProps = {
  /**
   * Undefined until the story is known. It may also be present without `content`, as when it has
   * been deleted.
   */
  story?: AppStory;
  peer?: AppPeer;
  /** Set if the current user has mentioned this person. */
  targetUser?: AppUser;
  isUnread?: boolean;
};

/** Tells the user that somebody has mentioned them in a story, or the other way round. */
const StoryMention = ({ message, story, peer, targetUser, isUnread }: ContentProps & StateProps) => {
  const translate = useTranslateFunction();
  const { peerId, id: storyId } = message.content.storyData!;
  useLoadMissingStory(peerId, storyId, story);

  // Only a story with content can be opened or give a picture. The hash below stays undefined
  // until then.
  const fullStory = story?.content ? story : undefined;
  const loadedUrl = useMediaHashUrl(fullStory && getStoryMediaHash(fullStory, 'pictogram'));
  // The thumbnail embedded in a video bridges the time until the picture has loaded. Other stories
  // show an empty frame meanwhile.
  const pictureUrl = loadedUrl ?? fullStory?.content.video?.thumbnail?.dataUri;
  const open = useStableCallback(() =>
    getActions().openStoryViewer({ peerId, storyId, isSinglePeer: true, isSingleStory: true }),
  );

  const isByUser = Boolean(targetUser);
  // The name is that of the other person in both directions. If the peer isn't known yet, the text
  // is built with an empty name.
  const name = isByUser ? getUserFirstOrLastName(targetUser) : peer && getSenderTitle(translate, peer);
  const key = story?.isDeleted
    ? isByUser
      ? 'ExpiredStoryMentioned'
      : 'ExpiredStoryMention'
    : isByUser
      ? 'StoryYouMentionedTitle'
      : 'StoryMentionedTitle';

  return (
    <div
      className={joinClassNames('StoryMention', fullStory && 'with-preview', isUnread && 'is-unread')}
      {...makePressable(fullStory && open)}
    >
      {!story?.isDeleted && (
        <span className="story-media-wrapper">{pictureUrl && <img src={pictureUrl} alt="" draggable={false} />}</span>
      )}
      <span className="story-title" dir="auto">
        {renderText(translate(key, name ?? ''), ['emoji', 'simple_markdown'])}
      </span>
    </div>
  );
};

export default withGlobal<ContentProps>((global, { message }): StateProps => {
  const { peerId, id } = message.content.storyData!;
  // A story of the current user means that they did the mentioning, and the chat id then serves as
  // the id of the mentioned user. A story counts as unread above the last read id: 6 is unread
  // after 5. Without a record, the last read id is taken as 0.
  return {
    story: selectPeerStory(global, peerId, id),
    peer: selectPeer(global, peerId),
    targetUser: peerId === global.currentUserId ? selectUser(global, message.chatId) : undefined,
    isUnread: (selectPeerStories(global, peerId)?.lastReadId ?? 0) < id,
  };
})(StoryMention);
