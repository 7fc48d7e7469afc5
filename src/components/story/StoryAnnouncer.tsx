import Vexel, { memo, useTranslateFunction } from '../../framework';
import { withGlobal } from '../../global';
import { getSenderTitle } from '../../global/helpers';
import { selectPeer, selectPeerStory } from '../../global/selectors';
import { formatRelativePastTime } from '../../shared/formats/dateFormats';
import { serverNowSeconds } from '../../shared/serverTime';
import type { AppPeer, AppStory } from '../../shared/types';

type OwnProps = { peerId: string; storyId: number };
type StateProps = { peer?: AppPeer; story?: AppStory };

/** Tells screen readers which story is shown. */
const StoryAnnouncer = ({ peer, story }: StateProps) => {
  const translate = useTranslateFunction();

  return (
    <div className="visually-hidden" role="status">
      {peer && story?.content && (
        // The key creates a new element. Otherwise screen readers would ignore a text that equals the previous one.
        <p key={story.id}>
          {getSenderTitle(translate, peer)}, {formatRelativePastTime(translate, serverNowSeconds(), story.date)}
        </p>
      )}
    </div>
  );
};

export default memo(
  withGlobal<OwnProps>(
    (global, { peerId, storyId }): StateProps => ({
      peer: selectPeer(global, peerId),
      story: selectPeerStory(global, peerId, storyId),
    }),
  )(StoryAnnouncer),
);
