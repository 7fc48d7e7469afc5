/*
 * Puts the shown story on the screen and decides when it runs. The parts of the view add and
 * remove reasons to pause through `setPause`, and the story can play only while there is no reason
 * left, its media is ready and the viewer isn't leaving it. `StoryMedia` reports back whether a
 * video is really moving, and the progress bar runs accordingly. When a photo's time or a video is
 * over, `moveOn` opens the next story unless the reply field has the focus.
 */
import { useStoryPrefetch } from '../../../app/hooks/useStoryPrefetch';
import { holdStoryPrefetch } from '../../../app/media/storyPrefetch';
import Vexel, {
  memo,
  useDeferredEffect,
  usePersistentRef,
  useStableCallback,
  useState,
  useTranslateFunction,
  useWindowFocusCallbacks,
} from '../../../framework';
import { getActions, withGlobal } from '../../../global';
import { getStoryKey } from '../../../global/helpers';
import { selectChat, selectPeer, selectPeerStory, selectStoryList, selectTabRecord } from '../../../global/selectors';
import type { GlobalState, TabState } from '../../../global/types';
import { joinClassNames } from '../../../shared/classNames';
import { EDITABLE_STORY_INPUT_ID } from '../../../shared/constants';
import type { AppPeer, AppStory } from '../../../shared/types';
import StoryMediaAreas from '../../common/story/StoryMediaAreas';
import { isReachedByKeyboard } from '../../ui/focus/keyboardUse';
import IconButton from '../../ui/IconButton';
import StoryCaption from '../caption/StoryCaption';
import StoryFoot from '../foot/StoryFoot';
import StoryHeader from '../header/StoryHeader';
import StoryMenu from '../header/StoryMenu';
import StoryProgress from '../header/StoryProgress';
import StoryVisibilityBadge from '../header/StoryVisibilityBadge';
import { useStoryProps } from '../useStoryProps';
import StoryMedia from './StoryMedia';
import { useHoldToPause } from './useHoldToPause';
import { usePauses } from './usePauses';
import { useStoryKeys } from './useStoryKeys';
import { useStoryRequests } from './useStoryRequests';
import './Story.scss';

type OwnProps = {
  peerId: string;
  storyId: number;
  /** The viewer is moving on to the story of another person. */
  isLeaving?: boolean;
  onClose: () => void;
};

type StateProps = {
  peer?: AppPeer;
  story?: AppStory;
  /** Ids of all stories that are shown one after the other. */
  storyIds: readonly number[];
  /**
   * If set, the progress bar gets `[storyId]` instead of the whole list.
   */
  isSingleStory?: boolean;
  isMuted: boolean;
  /** A dialog covers the story. */
  isCovered: boolean;
  /** The ids of the people whose stories may be shown next. */
  peersAhead: string;
  hasChat: boolean;
  hasChatSettings: boolean;
};

/** The current story with its header, caption and composer. */
const Story = ({
  peerId,
  storyId,
  isLeaving = false,
  peer,
  story,
  storyIds,
  isSingleStory,
  isMuted,
  isCovered,
  peersAhead,
  hasChat,
  hasChatSettings,
  onClose,
}: OwnProps & StateProps) => {
  const translate = useTranslateFunction();
  const ref = usePersistentRef<HTMLDivElement>();
  const media = useStoryProps(story);
  const { fullStory, video, isDeleted, isMediaReady } = media;
  const { reasons, setPause } = usePauses();
  // Holds the key of the moving video instead of a boolean. After a change of story the key no
  // longer matches, so the new video counts as not running without a reset.
  const [runningVideoKey, setRunningVideoKey] = useState<string>();
  const [failedVideoKey, setFailedVideoKey] = useState<string>();
  /** The id alone isn't enough, because stories of different people can have the same id. */
  const storyKey = getStoryKey(peerId, storyId);

  useStoryRequests({ peerId, storyId, isLoaded: Boolean(fullStory), isDeleted, hasChat, hasChatSettings });
  useWindowFocusCallbacks(
    () => setPause('away', true),
    () => setPause('away', false),
  );
  useDeferredEffect(() => setPause('dialog', isCovered), [isCovered]);
  useHoldToPause(ref, (isHeld) => setPause('held', isHeld));

  // The reasons also serve as state of the view, so there is no second flag that could disagree
  // with them.
  const isAnswering = reasons.includes('composer');
  const isCaptionExpanded = reasons.includes('caption');
  const handleMenuToggle = useStableCallback((isOpen: boolean) => setPause('menu', isOpen));
  const handleCaptionToggle = useStableCallback((isExpanded: boolean) => setPause('caption', isExpanded));
  const handleBusyChange = useStableCallback((isBusy: boolean) => setPause('composer', isBusy));
  const handleTextChange = useStableCallback((hasText: boolean) => setPause('text', hasText));
  const isStopped = reasons.includes('control') || reasons.includes('user');
  const togglePlaying = useStableCallback(() => {
    // The button may itself have caused 'control' by getting the keyboard focus. If that reason
    // stayed, a press on play would leave the story paused. With the reasons `['control']`,
    // `isStopped` is true, so both are off afterwards and the story runs. With no reasons, 'user'
    // is added.
    setPause('control', false);
    setPause('user', !isStopped);
  });
  useDeferredEffect(() => {
    // The viewer has controls around the story, too. Whoever moves through them by keyboard needs time.
    const handleFocus = ({ target }: FocusEvent) => setPause('control', isReachedByKeyboard(target as Element));
    // `focusin` bubbles, unlike `focus`, so one listener on the document is enough.
    document.addEventListener('focusin', handleFocus);
    return () => document.removeEventListener('focusin', handleFocus);
  }, []);
  // These four reasons belong to the previous story and would keep the new one paused. The others
  // follow conditions that can outlast a change of story, such as an open dialog or a window
  // without focus, so they are left alone.
  useDeferredEffect(() => {
    setPause('caption', false);
    setPause('control', false);
    setPause('text', false);
    setPause('user', false);
  }, [storyKey]);
  useStoryKeys(!isLeaving && !isAnswering, {
    onPrevious: openPreviousStory,
    onNext: openNextStory,
    onPlayPause: togglePlaying,
  });

  const canPlay = isMediaReady && !reasons.length && !isLeaving;
  // A video that can't be played is shown for the same time as a photo.
  const duration = failedVideoKey === storyKey ? undefined : video?.duration;
  // Without a duration, as for a photo or a failed video, the story runs as soon as it can play. A
  // working video must also have reported that it is moving, so the progress bar waits while it
  // buffers.
  const isRunning = canPlay && (duration === undefined || runningVideoKey === storyKey);

  useStoryPrefetch(peersAhead, storyId);
  // True while the story should play but doesn't move yet, or while its media is missing. A story
  // that is paused with its media ready isn't loading, since `canPlay` is false and `isMediaReady`
  // true. A deleted story has nothing to wait for.
  const isLoading = !isDeleted && !isRunning && (canPlay || !isMediaReady);
  // The function returned by `holdStoryPrefetch` is the cleanup of the effect, so the hold ends
  // with the loading. A new `storyKey` renews it.
  useDeferredEffect(() => (isLoading ? holdStoryPrefetch() : undefined), [isLoading, storyKey]);

  // The last events of a video may arrive when the next story is already shown.
  const handleVideoRunning = useStableCallback((key: string, isNowRunning: boolean) => {
    // After a change from story A to B, a late pause event of A carries A's key and is dropped.
    // Otherwise it would clear the key that B may have set already.
    if (key === storyKey) setRunningVideoKey(isNowRunning ? key : undefined);
  });

  return (
    <div ref={ref} className={joinClassNames('Story', isLeaving && 'leaving')}>
      <div className="story-media">
        <StoryMedia
          key={storyKey}
          storyKey={storyKey}
          media={media}
          canPlay={canPlay}
          isMuted={isMuted}
          onVideoRunning={handleVideoRunning}
          onVideoEnd={moveOn}
          onVideoFailure={setFailedVideoKey}
        />
        <IconButton
          icon={isStopped ? 'play' : 'pause'}
          size="default"
          color="primary"
          className="story-pause"
          ariaLabel={translate(isStopped ? 'AccActionPlay' : 'Pause')}
          onClick={togglePlaying}
        />
        {!isAnswering && (
          <>
            <StepButton className="previous" label={translate('Previous')} onClick={openPreviousStory} />
            <StepButton className="next" label={translate('Next')} onClick={openNextStory} />
          </>
        )}
        {fullStory && isMediaReady && <StoryMediaAreas story={fullStory} isActive />}
        <div className="story-head">
          <StoryProgress
            key={peerId}
            storyIds={isSingleStory || !storyIds.includes(storyId) ? [storyId] : storyIds}
            storyId={storyId}
            duration={duration}
            isRunning={isRunning}
            onPhotoEnd={moveOn}
          />
          <StoryHeader peer={peer} story={fullStory} isMuted={isMuted} isMediaReady={isMediaReady} onClose={onClose}>
            {peer && fullStory && (
              <>
                <StoryVisibilityBadge peer={peer} story={fullStory} />
                <StoryMenu peer={peer} story={fullStory} isMediaReady={isMediaReady} onToggle={handleMenuToggle} />
              </>
            )}
          </StoryHeader>
        </div>
        {fullStory && (fullStory.content.text || fullStory.forwardInfo) && (
          <StoryCaption
            key={`caption-${storyKey}`}
            story={fullStory}
            isExpanded={isCaptionExpanded}
            onToggle={handleCaptionToggle}
          />
        )}
      </div>
      {fullStory && !isLeaving && (
        <StoryFoot
          story={fullStory}
          isCaptionExpanded={isCaptionExpanded}
          onBusyChange={handleBusyChange}
          onTextChange={handleTextChange}
        />
      )}
    </div>
  );
};

type StepButtonProps = { className: string; label: string; onClick: () => void };

/** Covers one half of the story. A press doesn't move the focus, so that keys still control the story. */
const StepButton = ({ className, label, onClick }: StepButtonProps) => (
  <button
    type="button"
    className={joinClassNames('story-step', className)}
    aria-label={label}
    onMouseDown={(event: MouseEvent) => event.preventDefault()}
    onClick={onClick}
  />
);

function openPreviousStory() {
  getActions().openPreviousStory();
}

function openNextStory() {
  getActions().openNextStory();
}

/** If the user has just started to reply, the story stays and plays again. */
function moveOn() {
  if (document.activeElement?.id !== EDITABLE_STORY_INPUT_ID) openNextStory();
}

function isStoryCovered(tab: TabState) {
  const { storyViewer, forwardMessages, reactionPicker, safeLinkModalUrl, mapModal, premiumModal } = tab;
  const { viewModal, isPrivacyModalOpen, isStealthModalOpen } = storyViewer;
  return Boolean(
    viewModal ||
      isPrivacyModalOpen ||
      isStealthModalOpen ||
      forwardMessages.storyId ||
      reactionPicker?.storyId ||
      safeLinkModalUrl ||
      mapModal ||
      premiumModal?.isOpen,
  );
}

/** Returns the ids of the shown person and both neighbours, without those whose stories aren't loaded yet. */
function selectPeersAhead(global: GlobalState, peerId: string) {
  const { storyViewer } = selectTabRecord(global);
  const { peerIds = [] } = storyViewer;
  const index = peerIds.indexOf(peerId);
  // Looks at the first story in the person's list, which must have its content.
  const isLoaded = (id: string | undefined) =>
    id && selectPeerStory(global, id, selectStoryList(global, id, storyViewer)[0])?.content;
  // The order is shown, next, previous: with the people a, b and c, and b shown, the result is
  // 'b,c,a'. At an end of the list, the missing neighbour is undefined and filtered out. The ids
  // are joined because equal strings compare as equal, while a new array would look like a change.
  return [peerId, peerIds[index + 1], peerIds[index - 1]].filter(isLoaded).join();
}

export default memo(
  withGlobal<OwnProps>((global, { peerId, storyId }): StateProps => {
    const tab = selectTabRecord(global);
    const { isSingleStory, isMuted } = tab.storyViewer;
    const chat = selectChat(global, peerId);
    // The chat is reduced to two booleans, so other changes to it don't alter these props.
    return {
      peer: selectPeer(global, peerId),
      story: selectPeerStory(global, peerId, storyId),
      storyIds: selectStoryList(global, peerId, tab.storyViewer),
      isSingleStory,
      isMuted,
      isCovered: isStoryCovered(tab),
      peersAhead: selectPeersAhead(global, peerId),
      hasChat: Boolean(chat),
      hasChatSettings: Boolean(chat?.settings),
    };
  })(Story),
);
