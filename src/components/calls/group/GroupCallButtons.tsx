/*
 * Renders the row of controls under the call and maps the user's own participant record to their
 * states. The camera, screen and microphone buttons need a connected call, while the button for
 * leaving also works during connecting. Clicks go to global actions, except for leaving, which the
 * parent handles because it may have to ask first.
 */
import Vexel, { memo, useTranslateFunction } from '../../../framework';
import { getActions, withGlobal } from '../../../global';
import { selectActiveGroupCall } from '../../../global/selectors';
import type { AppGroupCallParticipant } from '../../../shared/types';
import CallButton from '../CallButton';
import { CAN_SHARE_SCREEN } from '../canShareScreen';
import MicrophoneButton from './MicrophoneButton';

type OwnProps = { onLeave: () => void };
type StateProps = { isConnected: boolean; self?: AppGroupCallParticipant };

/** Buttons for the camera, the screen and the microphone, and for leaving. */
const GroupCallButtons = ({ onLeave, isConnected, self }: OwnProps & StateProps) => {
  const translate = useTranslateFunction();
  // Both flags follow the streams in the user's record. Without a record they are false, so the
  // labels offer to start.
  const isCameraOn = Boolean(self?.hasVideoStream);
  const isScreenOn = Boolean(self?.hasPresentationStream);

  // Until the user's record has loaded, the microphone counts as muted but allowed: `isMuted` and
  // `canSelfUnmute` are both true. With `canSelfUnmute` false, the button would look muted by an
  // admin.
  return (
    <div className="buttons">
      <CallButton
        icon="video"
        isOn={isCameraOn}
        label={translate(isCameraOn ? 'VoipStopVideo' : 'VoipStartVideo')}
        disabled={!isConnected}
        onClick={() => getActions().toggleGroupCallVideo()}
      />
      {CAN_SHARE_SCREEN && (
        <CallButton
          icon="share-screen"
          isOn={isScreenOn}
          label={translate(isScreenOn ? 'lng_group_call_screen_share_stop' : 'lng_group_call_tooltip_screen')}
          disabled={!isConnected}
          onClick={() => getActions().toggleGroupCallPresentation()}
        />
      )}
      <MicrophoneButton
        isConnected={isConnected}
        noAudioStream={!self?.hasAudioStream}
        canSelfUnmute={!self || Boolean(self.canSelfUnmute)}
        isMuted={self?.isMuted ?? true}
      />
      <CallButton icon="phone-discard" className="leave" label={translate('lng_group_call_leave')} onClick={onLeave} />
    </div>
  );
};

export default memo(
  withGlobal<OwnProps>((global): StateProps => {
    const call = selectActiveGroupCall(global);
    return {
      isConnected: call?.connectionState === 'connected',
      self: call?.participants[global.currentUserId ?? ''],
    };
  })(GroupCallButtons),
);
