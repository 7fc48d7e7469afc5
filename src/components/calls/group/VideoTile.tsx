/*
 * Shows one camera or screen at the position and size given by the layout, with the name, the
 * status and a pin button over it. The participant comes from global state, but the stream comes
 * from the calls library during the render. Two canvases from `useVideoBackdrop` accompany the
 * live video. The tile handles no pinning or removal itself and reports both to its parent.
 */
import Vexel, {
  memo,
  useBooleanState,
  useContextMenuTrigger,
  usePersistentRef,
  usePreviousWhileEmpty,
  useStableCallback,
  useTranslateFunction,
} from '../../../framework';
import { withGlobal } from '../../../global';
import { getSenderTitle } from '../../../global/helpers';
import { selectActiveGroupCall, selectChat, selectUser } from '../../../global/selectors';
import { getGroupCallStreams } from '../../../lib/calls/group';
import { joinClassNames } from '../../../shared/classNames';
import type { AppGroupCallParticipant, AppPeer } from '../../../shared/types';
import { renderText } from '../../common/helpers/renderText';
import IconButton from '../../ui/IconButton';
import Spinner from '../../ui/placeholders/Spinner';
import LiveVideo from '../LiveVideo';
import MuteStatusIcon from './MuteStatusIcon';
import ParticipantMenu from './ParticipantMenu';
import { getTileStatus, isSpeaking } from './participants';
import { useVideoBackdrop } from './useVideoBackdrop';
import type { PlacedVideo, ShownVideo } from './videoLayout';
import './VideoTile.scss';

type OwnProps = {
  /**
   * Besides the identity of the video, it has the place in px and `isRemoved`, which is set while
   * the tile fades out.
   */
  video: PlacedVideo;
  isPinned: boolean;
  canPin: boolean;
  onPin: (video?: ShownVideo) => void;
  onRemove: (userId: string) => void;
};
type StateProps = { participant?: AppGroupCallParticipant; peer?: AppPeer };

/** The camera or the screen of a participant. */
const VideoTile = ({ video, isPinned, canPin, onPin, onRemove, participant, peer }: OwnProps & StateProps) => {
  const translate = useTranslateFunction();
  const ref = usePersistentRef<HTMLDivElement>();
  const videoRef = usePersistentRef<HTMLVideoElement>();
  // Nothing sets this back, so the spinner is shown only before the first playable picture and not
  // during later interruptions.
  const [isLoaded, markLoaded] = useBooleanState();
  const trigger = useContextMenuTrigger(ref, !participant || participant.isSelf);

  const { participantId, type, x, y, width, height, isRemoved } = video;
  // The library isn't part of global state, so a new stream is noticed only when the tile renders
  // again for some other reason.
  const stream = getGroupCallStreams(participantId)?.[type === 'video' ? 'video' : 'presentation'];
  // One enabled track that is still live is enough. A stream whose tracks have all ended or been
  // disabled counts as empty on the next line, just like a missing one.
  const isLive = stream?.getTracks().some(({ enabled, readyState }) => enabled && readyState === 'live');
  // A video that has ended keeps its stream until it has faded out.
  const shownStream = usePreviousWhileEmpty(isLive ? stream : undefined, false, !isRemoved);
  const { backdropRef, stillRef } = useVideoBackdrop(ref, videoRef);

  // Only the user's own camera is mirrored, as people expect from a mirror. A shared screen isn't,
  // because its text would be reversed. Both canvases get the same class, so that they match the
  // video.
  const mirrored = participant?.isSelf && type === 'video' && 'mirrored';

  // Passing undefined unpins. The button and a double click share this callback, and both are
  // available only with `canPin`.
  const togglePin = useStableCallback(() => onPin(isPinned ? undefined : video));

  return (
    <div
      ref={ref}
      className={joinClassNames(
        'VideoTile',
        isRemoved && 'removed',
        participant && isSpeaking(participant) && 'speaking',
      )}
      style={`transform: translate(${x}px, ${y}px); width: ${width}px; height: ${height}px`}
      onDoubleClick={canPin ? togglePin : undefined}
      onMouseDown={trigger.handleBeforeContextMenu}
      onContextMenu={trigger.handleContextMenu}
    >
      <canvas ref={backdropRef} className={joinClassNames('backdrop', mirrored)} width={16} height={16} />
      <canvas ref={stillRef} className={joinClassNames('still', mirrored)} />
      <LiveVideo ref={videoRef} stream={shownStream} className={joinClassNames(mirrored)} onCanPlay={markLoaded} />
      {!isLoaded && <Spinner color="white" />}
      {canPin && (
        <IconButton
          icon={isPinned ? 'unpin' : 'pin'}
          color="dark"
          className="pin-button"
          ariaLabel={translate(isPinned ? 'lng_group_call_context_unpin_camera' : 'lng_group_call_context_pin_camera')}
          onClick={togglePin}
        />
      )}
      {participant && peer && (
        <div className="tile-info">
          <div className="info">
            <div className="name">
              <bdi>{renderText(getSenderTitle(translate, peer) ?? '')}</bdi>
            </div>
            <div className="status">{getTileStatus(translate, participant)}</div>
          </div>
          <MuteStatusIcon participant={participant} isOnVideo />
        </div>
      )}
      {participant && trigger.contextMenuPosition && (
        <ParticipantMenu participant={participant} triggerRef={ref} trigger={trigger} onRemove={onRemove} />
      )}
    </div>
  );
};

/**
 * The name and the menu need these records, but the video doesn't: if a participant has already
 * left the store, the tile can still fade out with its last picture.
 */
export default memo(
  withGlobal<OwnProps>(
    (global, { video: { participantId } }): StateProps => ({
      participant: selectActiveGroupCall(global)?.participants[participantId],
      peer: selectUser(global, participantId) ?? selectChat(global, participantId),
    }),
  )(VideoTile),
);
