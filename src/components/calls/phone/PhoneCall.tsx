/*
 * Connects the state of a call with one person to its window, sounds and screen reader
 * announcements. `withGlobal` derives the props, the effects react to changes in them, and
 * `PhoneCallScreen` draws the content. The effects depend on ids, booleans and sound names rather
 * than on `phoneCall` itself, so other updates of the call don't repeat them.
 */
import Vexel, { memo, useDeferredEffect, useEffectWithPrevious, useTranslateFunction } from '../../../framework';
import { getActions, withGlobal } from '../../../global';
import { getUserFullName } from '../../../global/helpers';
import { isPhoneCallRinging, selectPhoneCallPeer, selectTabRecord } from '../../../global/selectors';
import type { CallSound } from '../../../lib/calls/sounds';
import type { AppPhoneCall, AppUser } from '../../../shared/types';
import { announce } from '../../ui/helpers/announce';
import { useReadingTime } from '../../ui/helpers/useReadingTime';
import CallWindow from '../CallWindow';
import { useCallFullscreen } from '../useCallFullscreen';
import PhoneCallScreen from './PhoneCallScreen';
import './PhoneCall.scss';

type StateProps = { phoneCall?: AppPhoneCall; user?: AppUser; isIncoming: boolean; isMinimized: boolean };

/** The window of a call with one person. While it is minimized, the component stays mounted. */
const PhoneCall = ({ phoneCall, user, isIncoming, isMinimized }: StateProps) => {
  const translate = useTranslateFunction();
  const isOpen = Boolean(phoneCall && phoneCall.state !== 'discarded' && !isMinimized);
  const { isFullscreen, enter, exit } = useCallFullscreen(isOpen);
  const peerName = getUserFullName(user) ?? '';
  // Only set while the call rings, so the next incoming call has a new value and is announced as
  // well.
  const ringingId = isIncoming ? phoneCall?.id : undefined;
  const isReadable = useReadingTime(isIncoming, [ringingId]);
  useDeferredEffect(() => {
    // The focus may stay in a text field, so screen readers wouldn't notice the window.
    if (ringingId) announce(`${translate('VoipIncoming')}: ${peerName}`);
  }, [ringingId]);

  // A call that has a `dialId` but no `id` yet is still to be connected. The effect runs once for
  // each `dialId`.
  const newCallId = phoneCall && !phoneCall.id ? phoneCall.dialId : undefined;
  useDeferredEffect(() => {
    if (newCallId) getActions().connectToActivePhoneCall();
  }, [newCallId]);

  // The states `requested` and `waiting` give the same sound, so moving from one to the other
  // doesn't start it again.
  const sound = phoneCall && getSound(phoneCall, isIncoming);
  useDeferredEffect(() => {
    if (sound) getActions().playGroupCallSound({ sound });
  }, [sound]);

  // A ringing incoming call doesn't count, so declining it isn't announced as an ended call.
  // Accepting it makes it ongoing.
  const isOngoing = Boolean(phoneCall && !isIncoming && !phoneCall.isHangingUp && phoneCall.state !== 'discarded');
  const isConnected = isOngoing && Boolean(phoneCall!.isConnected);
  useEffectWithPrevious(
    ([wasOngoing, wasConnected]) => {
      if (isConnected && !wasConnected) announce(translate('Call connected'));
      if (wasOngoing && !isOngoing) announce(translate('Call ended'));
    },
    [isOngoing, isConnected],
  );

  return (
    <CallWindow
      isOpen={isOpen}
      isFullscreen={isFullscreen}
      className="PhoneCall"
      ariaLabel={`${translate('Call')}: ${peerName}`}
      isUnasked={isIncoming}
    >
      {phoneCall && user && (
        <PhoneCallScreen
          phoneCall={phoneCall}
          user={user}
          isIncoming={isIncoming}
          isReadable={isReadable}
          isFullscreen={isFullscreen}
          onFullscreenToggle={isFullscreen ? exit : enter}
        />
      )}
    </CallWindow>
  );
};

/** Returns the sound for the state of the call. The sound at its end is also played without this window. */
function getSound({ state, isHangingUp, isConnected }: AppPhoneCall, isIncoming: boolean): CallSound | undefined {
  // The order matters: a call that is being hung up while it rings gets the end sound instead of
  // the incoming one.
  if (state === 'discarded') return undefined;
  if (isHangingUp) return 'end';
  if (isIncoming) return 'incoming';
  if (state === 'requested' || state === 'waiting') return 'ringing';
  return isConnected ? 'connect' : undefined;
}

/**
 * Whether the window is minimized belongs to the tab, while the call itself is read from the
 * shared part of the state.
 */
export default memo(
  withGlobal((global): StateProps => {
    const { phoneCall, currentUserId } = global;
    return {
      phoneCall,
      user: selectPhoneCallPeer(global),
      isIncoming: Boolean(phoneCall && isPhoneCallRinging(phoneCall, currentUserId)),
      isMinimized: Boolean(selectTabRecord(global).isPhoneCallMinimized),
    };
  })(PhoneCall),
);
