/*
 * Lays out the inside of the call window: a header, the list of participants, the videos and the
 * buttons. The participants from global state are turned into a sorted list of ids and a list of
 * videos, both kept identical between renders while their content is the same.
 * `useGroupCallVideoLayout` places each video either in the large area or in the panel above the
 * list, and the tiles are rendered in the matching container. The pinned video is kept here, since
 * the tiles, the layout and the fullscreen mode depend on it.
 */
import Vexel, {
  memo,
  useDeferredEffect,
  useMemo,
  usePersistentRef,
  usePreviousValue,
  useStableCallback,
  useState,
  useThrottledFunction,
  useTranslateFunction,
} from '../../../framework';
import { getActions, withGlobal } from '../../../global';
import {
  selectActiveGroupCall,
  selectActiveGroupCallChat,
  selectCanInviteToGroupCall,
} from '../../../global/selectors';
import { joinClassNames } from '../../../shared/classNames';
import type { AppGroupCall } from '../../../shared/types';
import { renderText } from '../../common/helpers/renderText';
import IconButton from '../../ui/IconButton';
import { minimizeCall } from '../CallWindow';
import GroupCallButtons from './GroupCallButtons';
import ParticipantList from './ParticipantList';
import { listVideos, sortParticipants } from './participants';
import { useGroupCallVideoLayout } from './useGroupCallVideoLayout';
import VideoTile from './VideoTile';
import { isSameVideo, type PlacedVideo, type ShownVideo } from './videoLayout';

type OwnProps = {
  isFullscreen: boolean;
  /** The videos are in a large area beside the list of participants. */
  isLandscape: boolean;
  /**
   * Missing on mobile. Then there is neither a fullscreen button nor pinning.
   */
  onFullscreenEnter?: () => void;
  onFullscreenExit?: () => void;
  onLeave: () => void;
  onRemove: (userId: string) => void;
};
type StateProps = {
  title?: string;
  isConnected: boolean;
  participantsCount: number;
  participants?: AppGroupCall['participants'];
  canInvite: boolean;
};

const SCROLL_CHECK_MS = 200;

const GroupCallScreen = ({
  isFullscreen,
  isLandscape,
  onFullscreenEnter,
  onFullscreenExit,
  onLeave,
  onRemove,
  title,
  isConnected,
  participantsCount,
  participants,
  canInvite,
}: OwnProps & StateProps) => {
  const translate = useTranslateFunction();
  const areaRef = usePersistentRef<HTMLDivElement>();
  const panelRef = usePersistentRef<HTMLDivElement>();
  // Takes effect only beside a video area: the button that changes it is rendered only there, and
  // the panel becomes inert only there. Otherwise, a collapsed panel would leave the user without
  // the list.
  const [isSidebarShown, setIsSidebarShown] = useState(true);
  const [isScrolled, setIsScrolled] = useState(false);
  const [pinned, setPinned] = useState<ShownVideo>();

  // Depends on the identity of `participants`, so it is recomputed whenever the store holds a new
  // object.
  const everybody = useMemo(() => Object.values(participants ?? {}), [participants]);
  const participantIds = useSameList(sortParticipants(everybody).map(({ id }) => id));
  const videos = useSameVideos(listVideos(everybody));
  // Without a video area, only tiles marked `isInPanel` are rendered, so the layout hook gets this
  // flag, too.
  const hasVideoArea = isLandscape && videos.length > 0;
  // Pinning a single video would change nothing, so at least two are needed.
  const canPin = Boolean(onFullscreenEnter) && videos.length > 1;
  const { videoLayout, panelOffset } = useGroupCallVideoLayout(areaRef, panelRef, videos, hasVideoArea, pinned);

  // Called without a video, it unpins and leaves the fullscreen mode as it is. With a video, it
  // also enters fullscreen, unless that is already active.
  const pin = useStableCallback((video?: ShownVideo) => {
    setPinned(video);
    if (video && !isFullscreen) onFullscreenEnter?.();
  });

  const firstScreen = videos.find(({ type }) => type === 'screen');
  const hadScreen = usePreviousValue(Boolean(firstScreen));
  // First drops a pin whose video is gone. Otherwise, it pins a screen when there was none before,
  // so a second screen doesn't take the place of the user's choice. On mount, the previous value
  // is undefined, so a screen that is already shared gets pinned. `setPinned` is called directly,
  // because `pin` would also switch to fullscreen.
  useDeferredEffect(() => {
    if (pinned && !videos.some((video) => isSameVideo(video, pinned))) setPinned(undefined);
    else if (firstScreen && !hadScreen) setPinned(firstScreen);
  }, [videos]);

  // Takes the element instead of the event: `currentTarget` is cleared after dispatch, and a
  // throttled call may run later than that.
  const checkScroll = useThrottledFunction(
    (list: HTMLElement) => setIsScrolled(list.scrollTop > 0),
    [],
    SCROLL_CHECK_MS,
  );

  // The type is part of the key because one person can show a camera and a screen at the same
  // time.
  const renderTile = (video: PlacedVideo) => (
    <VideoTile
      key={`${video.participantId}-${video.type}`}
      video={video}
      isPinned={Boolean(pinned && isSameVideo(video, pinned))}
      canPin={canPin}
      onPin={pin}
      onRemove={onRemove}
    />
  );
  // Serves as the heading beside a video area, and as the subtitle under the call's title
  // otherwise.
  const status = isConnected ? translate('Participants', participantsCount, 'i') : translate('VoipGroupConnecting');
  const sidebarLabel = translate(isSidebarShown ? 'AccDescrCollapsePanel' : 'AccDescrExpandPanel');

  return (
    <div className={joinClassNames('GroupCallScreen', hasVideoArea && 'landscape', !isSidebarShown && 'no-sidebar')}>
      {hasVideoArea && (
        <div className="video-area">
          <div ref={areaRef} className="video-area-tiles">
            {videoLayout.filter(({ isInPanel }) => !isInPanel).map(renderTile)}
          </div>
        </div>
      )}
      <div className="panel" inert={hasVideoArea && !isSidebarShown}>
        <div className={joinClassNames('header', isScrolled && 'scrolled')}>
          {onFullscreenEnter && (
            <IconButton
              icon={isFullscreen ? 'smallscreen' : 'fullscreen'}
              ariaLabel={translate(isFullscreen ? 'AccExitFullscreen' : 'AccSwitchToFullscreen')}
              onClick={isFullscreen ? onFullscreenExit : onFullscreenEnter}
            />
          )}
          <div className="heading">
            <h2>
              <bdi>{hasVideoArea ? status : renderText(title || translate('VoipGroupVoiceChat'))}</bdi>
            </h2>
            {!hasVideoArea && <div className="subtitle">{status}</div>}
          </div>
          {canInvite && (
            <IconButton
              icon="add-user"
              ariaLabel={translate('VoipGroupInviteMember')}
              onClick={() => getActions().createGroupCallInviteLink()}
            />
          )}
          <IconButton icon="close" ariaLabel={translate('Close')} onClick={minimizeCall} />
        </div>
        <ParticipantList
          participantIds={participantIds}
          participantsCount={participantsCount}
          panelOffset={panelOffset}
          onScroll={(event) => checkScroll(event.currentTarget as HTMLElement)}
          onRemove={onRemove}
        >
          <div ref={panelRef} className="panel-width" />
          {videoLayout.filter(({ isInPanel }) => isInPanel).map(renderTile)}
        </ParticipantList>
      </div>
      {hasVideoArea && (
        <IconButton
          icon={isSidebarShown ? 'next' : 'previous'}
          color="dark"
          className="sidebar-button"
          ariaLabel={sidebarLabel}
          isExpanded={isSidebarShown}
          onClick={() => setIsSidebarShown(!isSidebarShown)}
        />
      )}
      <GroupCallButtons onLeave={onLeave} />
    </div>
  );
};

/** Returns the same list until a video is added or removed. The participants change every second, with their voices. */
function useSameVideos(videos: ShownVideo[]) {
  // The key has the form '5-video,7-screen', so a new order also gives a new list. Other fields of
  // the returned videos may be out of date, as the older objects are kept.
  const key = videos.map(({ participantId, type }) => `${participantId}-${type}`).join();
  return useMemo(() => videos, [key]);
}

/**
 * Keeps the earlier array while the ids and their order are the same, so hooks that compare by
 * identity see no change. If '3,1' becomes '1,3', the new array is returned.
 */
function useSameList(ids: string[]) {
  return useMemo(() => ids, [ids.join()]);
}

export default memo(
  withGlobal<OwnProps>((global): StateProps => {
    const call = selectActiveGroupCall(global);
    // An empty title of the call also falls back to the title of the chat.
    return {
      title: call?.title || selectActiveGroupCallChat(global)?.title,
      isConnected: call?.connectionState === 'connected',
      participantsCount: call?.participantsCount ?? 0,
      participants: call?.participants,
      canInvite: selectCanInviteToGroupCall(global),
    };
  })(GroupCallScreen),
);
