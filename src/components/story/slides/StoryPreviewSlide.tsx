/*
 * Shows a still picture of the story at which a person's stories would open, and opens the viewer
 * there on a press. The wrapper picks the story with `findPreviewId` from the global state. If its
 * content is missing, the component requests it and shows the name and avatar meanwhile.
 */
import { getMediaFromMemory } from '../../../app/media';
import Vexel, {
  memo,
  useDeferredEffect,
  useMediaHashUrl,
  useStableCallback,
  useTranslateFunction,
} from '../../../framework';
import { getActions, withGlobal } from '../../../global';
import { getSenderTitle, getStoryMediaHash } from '../../../global/helpers';
import { selectPeer, selectPeerStories, selectTabRecord } from '../../../global/selectors';
import type { PeerStories } from '../../../global/types';
import type { StoryViewerOrigin } from '../../../shared/enums';
import type { AppPeer, AppStory } from '../../../shared/types';
import Avatar from '../../common/avatar/Avatar';
import { renderText } from '../../common/helpers/renderText';
import StoryMediaAreas from '../../common/story/StoryMediaAreas';
import './StoryPreviewSlide.scss';

type OwnProps = { peerId: string };
type StateProps = { peer?: AppPeer; story?: AppStory; origin?: StoryViewerOrigin };

/** A small preview of another person's story, beside the current one. */
const StoryPreviewSlide = ({ peerId, peer, story, origin }: OwnProps & StateProps) => {
  const translate = useTranslateFunction();
  const fullStory = story?.content ? story : undefined;
  const { video, photo } = fullStory?.content ?? {};
  const photoHash = photo && getStoryMediaHash(fullStory!, 'full');
  // Looks in memory without starting a download, so the full photo is used if it has been loaded
  // before.
  const photoUrl = photoHash && getMediaFromMemory(photoHash);
  const previewUrl = useMediaHashUrl(fullStory && getStoryMediaHash(fullStory), Boolean(photoUrl));
  // The button is rendered only after the check for a missing story, so `story` is set when this
  // runs.
  const open = useStableCallback(() => getActions().openStoryViewer({ peerId, storyId: story!.id, origin }));
  // An entry without content is known by its id but not loaded yet. Deleted stories are left out,
  // as there is nothing to request.
  const isMissing = Boolean(story && !story.isDeleted && !story.content);
  useDeferredEffect(() => {
    if (isMissing) getActions().loadPeerSkippedStories({ peerId });
  }, [isMissing, peerId]);
  if (!peer || !story || story.isDeleted) return undefined;

  const name = getSenderTitle(translate, peer);
  const imageUrl = photoUrl ?? previewUrl ?? (video ?? photo)?.thumbnail?.dataUri;
  return (
    <div className="StoryPreviewSlide">
      {imageUrl && <img src={imageUrl} alt="" draggable={false} />}
      {story.content && <StoryMediaAreas story={story} isActive={false} />}
      <button type="button" className="who" onClick={open}>
        <Avatar peer={peer} withStory storyViewerMode="disabled" />
        <div className="name" dir="auto">
          {name && renderText(name)}
        </div>
      </button>
    </div>
  );
};

/** Finds the story at which the user would continue: the last seen one, or the first. */
function findPreviewId({ orderedIds, lastReadId }: PeerStories, lastViewedId: number | undefined) {
  const isUnread = orderedIds.at(-1) !== lastReadId;
  // With the ids 4, 7 and 9 and 7 as the last read one, the result is 7. If 9 was read, nothing is
  // unread and it starts over at 4. A story viewed in this viewer takes precedence over both.
  const id = lastViewedId ?? (isUnread ? lastReadId : undefined);
  // The remembered story may have left the list, in which case the first one is used.
  return id && orderedIds.includes(id) ? id : orderedIds[0];
}

export default memo(
  withGlobal<OwnProps>((global, { peerId }): StateProps => {
    const stories = selectPeerStories(global, peerId);
    const { lastViewedByPeerIds, origin } = selectTabRecord(global).storyViewer;
    return {
      peer: selectPeer(global, peerId),
      story: stories?.byId[findPreviewId(stories, lastViewedByPeerIds?.[peerId])],
      origin,
    };
  })(StoryPreviewSlide),
);
