import Vexel, {
  memo,
  useDeferredEffect,
  useStableCallback,
  useState,
  useTranslateFunction,
  useWindowFocusCallbacks,
} from '../../../framework';
import { getActions, withGlobal } from '../../../global';
import { selectPeer, selectPeerStory, selectStoryList, selectTabRecord } from '../../../global/selectors';
import { joinClassNames } from '../../../shared/classNames';
import type { AppPeer, AppStory } from '../../../shared/types';
import StoryHeader from '../header/StoryHeader';
import StoryProgress from '../header/StoryProgress';
import { useStoryProps } from '../useStoryProps';
import StoryMedia from './StoryMedia';
import { usePauses } from './usePauses';
import './Story.scss';

type OwnProps = {
  peerId: string;
  storyId: number;
  /** Somebody else's story comes to its place. */
  isLeaving?: boolean;
  onClose: () => void;
};

type StateProps = {
  peer?: AppPeer;
  story?: AppStory;
  storyIds: readonly number[];
  isMuted: boolean;
  isCovered: boolean;
};

/** The story that plays, with all that belongs to it. */
const Story = ({
  storyId,
  isLeaving = false,
  peer,
  story,
  storyIds,
  isMuted,
  isCovered,
  onClose,
}: OwnProps & StateProps) => {
  const translate = useTranslateFunction();
  const media = useStoryProps(story);
  const { fullStory, video, isDeleted, hasFullData } = media;
  const { reasons, setPause } = usePauses();
  const [runningVideoId, setRunningVideoId] = useState<number>();

  useWindowFocusCallbacks(
    () => setPause('away', true),
    () => setPause('away', false),
  );
  useDeferredEffect(() => setPause('dialog', isCovered), [isCovered]);

  const canPlay = hasFullData && !reasons.length && !isLeaving;
  const isRunning = canPlay && (!video || runningVideoId === storyId);

  useDeferredEffect(() => {
    if (isDeleted) getActions().showNotification({ message: translate('StoryNotFound') });
  }, [isDeleted, storyId]);

  const handleVideoRunning = useStableCallback((id: number, isNowRunning: boolean) => {
    if (id === storyId) setRunningVideoId(isNowRunning ? id : undefined);
  });

  return (
    <div className={joinClassNames('Story', isLeaving && 'leaving')}>
      <div className="story-media">
        <StoryMedia
          key={storyId}
          storyId={storyId}
          media={media}
          canPlay={canPlay}
          isMuted={isMuted}
          onVideoRunning={handleVideoRunning}
          onVideoEnd={openNextStory}
        />
        <button type="button" className="story-step previous" tabIndex={-1} onClick={openPreviousStory} />
        <button type="button" className="story-step next" tabIndex={-1} onClick={openNextStory} />
        <div className="story-head">
          <StoryProgress
            storyIds={storyIds}
            storyId={storyId}
            duration={video?.duration}
            isRunning={isRunning}
            onPhotoEnd={openNextStory}
          />
          <StoryHeader peer={peer} story={fullStory} isMuted={isMuted} hasFullData={hasFullData} onClose={onClose} />
        </div>
      </div>
    </div>
  );
};

function openPreviousStory() {
  getActions().openPreviousStory();
}

function openNextStory() {
  getActions().openNextStory();
}

export default memo(
  withGlobal<OwnProps>((global, { peerId, storyId }): StateProps => {
    const tab = selectTabRecord(global);
    const { storyViewer } = tab;
    return {
      peer: selectPeer(global, peerId),
      story: selectPeerStory(global, peerId, storyId),
      storyIds: selectStoryList(global, peerId, storyViewer),
      isMuted: storyViewer.isMuted,
      isCovered: Boolean(
        storyViewer.viewModal ||
          storyViewer.isPrivacyModalOpen ||
          storyViewer.isStealthModalOpen ||
          tab.forwardMessages.storyId ||
          tab.reactionPicker?.storyId ||
          tab.safeLinkModalUrl ||
          tab.mapModal,
      ),
    };
  })(Story),
);
