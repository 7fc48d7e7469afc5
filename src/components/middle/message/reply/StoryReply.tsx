/*
 * Shows the answered story in an embedded view that opens the story viewer on a click. The
 * connected part looks up the story and its author by the ids in the reply, and the component
 * requests the story if it's missing.
 */
import { useLoadMissingStory } from '../../../../app/hooks/useLoadMissingStory';
import Vexel, { memo, type ObserveFn, useStableCallback } from '../../../../framework';
import { getActions, withGlobal } from '../../../../global';
import { selectPeer, selectPeerStory } from '../../../../global/selectors';
import type { AppPeer, AppStory, AppStoryReplyInfo } from '../../../../shared/types';
import EmbeddedStory from '../../../common/embedded/EmbeddedStory';

type OwnProps = {
  replyInfo: AppStoryReplyInfo;
  isProtected?: boolean;
  noUserColors?: boolean;
  observeIntersectionForLoading?: ObserveFn;
};

type StateProps = { story?: AppStory; sender?: AppPeer };

/** Shows the story that a message answers. */
const StoryReply = ({ replyInfo, ...embeddedProps }: OwnProps & StateProps) => {
  // The field is called `userId`, but it's used as a peer id throughout.
  const { userId: peerId, storyId } = replyInfo;
  // The story stays among the remaining props, since the embedded view needs it as well.
  useLoadMissingStory(peerId, storyId, embeddedProps.story);
  const open = useStableCallback(() => getActions().openStoryViewer({ peerId, storyId, isSingleStory: true }));
  return <EmbeddedStory {...embeddedProps} onClick={open} />;
};

export default memo(
  withGlobal<OwnProps>(
    (global, { replyInfo: { userId, storyId } }): StateProps => ({
      story: selectPeerStory(global, userId, storyId),
      sender: selectPeer(global, userId),
    }),
  )(StoryReply),
);
