/*
 * Shows the window of the active group call and controls how it opens, closes and is left. Global
 * state supplies the call's id, connection state and admin flag; a new id starts the connection,
 * and changes of the connection state trigger sounds and announcements. Leaving takes two steps:
 * `leave` only marks the call as being left, which closes the window, and `finishLeaving` sends
 * the request when the closing animation ends. Admins pass a prompt first, and its checkbox is
 * sent along as `shouldDiscard`.
 */
import Vexel, {
  memo,
  useBooleanState,
  useDeferredEffect,
  useEffectWithPreviousDeps,
  useLayoutFlags,
  useStableCallback,
  useState,
  useTranslateFunction,
} from '../../../framework';
import { getActions, withGlobal } from '../../../global';
import {
  selectActiveGroupCall,
  selectActiveGroupCallChat,
  selectIsGroupCallAdmin,
  selectTabRecord,
} from '../../../global/selectors';
import type { AppGroupCallConnectionState } from '../../../shared/types';
import DeleteMemberModal from '../../common/DeleteMemberModal';
import Checkbox from '../../ui/choices/Checkbox';
import ConfirmPrompt from '../../ui/dialogs/ConfirmPrompt';
import { announce } from '../../ui/helpers/announce';
import CallWindow from '../CallWindow';
import { useCallFullscreen } from '../useCallFullscreen';
import GroupCallScreen from './GroupCallScreen';
import JoinAnnouncer from './JoinAnnouncer';
import './GroupCall.scss';

type OwnProps = { isOpen: boolean };
type StateProps = {
  callId?: string;
  chatId?: string;
  connectionState?: AppGroupCallConnectionState;
  isMinimized: boolean;
  isAdmin: boolean;
};

/** The window of a voice chat. While it is minimized, the component stays mounted. */
const GroupCall = ({ isOpen, callId, chatId, connectionState, isMinimized, isAdmin }: OwnProps & StateProps) => {
  const translate = useTranslateFunction();
  // Outside mobile, the landscape layout below also needs fullscreen. On mobile, a landscape
  // screen is enough.
  const { isMobile, isLandscape } = useLayoutFlags();
  // The id is stored instead of a flag, so a mark left by one call can't hide another. With
  // `leavingId` 'a', call 'a' is hidden, but call 'b' is shown.
  const [leavingId, setLeavingId] = useState<string>();
  const [isAsked, ask, drop] = useBooleanState();
  // Only the checkbox in the prompt sets this to true. Users who aren't admins leave without the
  // prompt, so they send false.
  const [shouldEnd, setShouldEnd] = useState(false);
  const [removedId, setRemovedId] = useState<string>();

  const isShown = isOpen && Boolean(callId) && !isMinimized && leavingId !== callId;
  const { isFullscreen, enter, exit } = useCallFullscreen(isShown);

  // Depends on the id alone, so minimizing or reopening the window doesn't connect again.
  useDeferredEffect(() => {
    if (callId) getActions().connectToActiveGroupCall();
  }, [callId]);

  useEffectWithPreviousDeps(
    (previous) => {
      // Without previous values, the component has just been mounted. If the call
      // is already connected then, the window has only returned after a phone call.
      if (previous.length && connectionState === 'connected') {
        getActions().playGroupCallSound({ sound: 'join' });
        announce(translate('Call connected'));
      }
      // The earlier state must have been set. Otherwise, a mount without a call would be announced
      // as the end of one.
      if (previous[0] && !connectionState) announce(translate('Call ended'));
      if (connectionState === 'reconnecting') getActions().playGroupCallSound({ sound: 'connecting' });
    },
    [connectionState],
  );

  const cancelLeaving = useStableCallback(() => {
    drop();
    setShouldEnd(false);
  });
  // The request isn't sent here, because the window still has to play its closing animation with
  // the call's data.
  const leave = useStableCallback(() => {
    drop();
    getActions().playGroupCallSound({ sound: 'leave' });
    setLeavingId(callId);
  });
  const finishLeaving = useStableCallback(() => {
    // The animation also ends when the window is minimized. Then the user hasn't left.
    if (leavingId && leavingId === callId) getActions().leaveGroupCall({ shouldDiscard: shouldEnd });
    // Both are reset after a mere minimizing, too, so that no old choice is carried over to the
    // next time the user leaves.
    setLeavingId(undefined);
    setShouldEnd(false);
  });

  // The prompt, the announcer and the modal are siblings of the window, not its children, so they
  // are rendered while it is minimized, too.
  return (
    <>
      <CallWindow
        isOpen={isShown}
        isFullscreen={isFullscreen}
        className="GroupCall"
        ariaLabel={translate('VoipGroupVoiceChat')}
        onCloseAnimationEnd={finishLeaving}
      >
        <GroupCallScreen
          isFullscreen={isFullscreen}
          isLandscape={isLandscape && (isFullscreen || isMobile)}
          onFullscreenEnter={isMobile ? undefined : enter}
          onFullscreenExit={exit}
          onLeave={isAdmin ? ask : leave}
          onRemove={setRemovedId}
        />
      </CallWindow>
      <ConfirmPrompt
        isOpen={isAsked}
        className="component-theme-dark"
        title={translate('VoipGroupLeaveAlertTitle')}
        confirmLabel={translate('VoipGroupLeave')}
        confirmIsDestructive
        confirmHandler={leave}
        onClose={cancelLeaving}
      >
        <p>{translate('VoipGroupLeaveAlertText')}</p>
        <Checkbox label={translate('VoipGroupEndChat')} checked={shouldEnd} onCheck={setShouldEnd} />
      </ConfirmPrompt>
      <JoinAnnouncer />
      <DeleteMemberModal
        isOpen={Boolean(removedId)}
        className="component-theme-dark"
        chatId={chatId}
        userId={removedId}
        onClose={() => setRemovedId(undefined)}
      />
    </>
  );
};

export default memo(
  withGlobal<OwnProps>((global): StateProps => {
    const call = selectActiveGroupCall(global);
    return {
      callId: call?.id,
      chatId: selectActiveGroupCallChat(global)?.id,
      connectionState: call?.connectionState,
      isMinimized: Boolean(selectTabRecord(global).isCallPanelVisible),
      isAdmin: selectIsGroupCallAdmin(global),
    };
  })(GroupCall),
);
