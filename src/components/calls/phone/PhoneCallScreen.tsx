/*
 * Draws the content of the call window: the other person's videos, the user's own previews and the
 * buttons. What is shown comes from two sources, the `phoneCall` prop and the media engine, whose
 * streams and switches are read during each rendering. The buttons change the engine through
 * `toggle`, `togglePicture` and `flip`, or dispatch actions to accept and end the call.
 */
import { checkCallMediaPermissions } from '../../../actions/calls/permissions';
import { LOCAL_VXS_ANIMATIONS } from '../../../assets/localAnimations';
import Vexel, {
  HAS_ELEMENT_FULLSCREEN,
  memo,
  PLATFORM_IS_MOBILE,
  useBooleanState,
  useStableCallback,
  useState,
  useTranslateFunction,
} from '../../../framework';
import { getActions } from '../../../global';
import { getUserFirstOrLastName } from '../../../global/helpers';
import type { StreamKind } from '../../../lib/calls/capture';
import {
  flipCamera,
  getPhoneCallMedia,
  isPhoneCallStreamEnabled,
  toggleOwnMedia,
} from '../../../lib/calls/phone/phoneCallEngine';
import { joinClassNames } from '../../../shared/classNames';
import type { AppPhoneCall, AppUser } from '../../../shared/types';
import Avatar from '../../common/avatar/Avatar';
import { renderText } from '../../common/helpers/renderText';
import AnimatedIcon from '../../common/stickers/AnimatedIcon';
import IconButton from '../../ui/IconButton';
import CallButton from '../CallButton';
import { minimizeCall } from '../CallWindow';
import { CAN_SHARE_SCREEN } from '../canShareScreen';
import LiveVideo from '../LiveVideo';
import KeyEmojis from './KeyEmojis';
import PhoneCallStatus from './PhoneCallStatus';

type OwnProps = {
  phoneCall: AppPhoneCall;
  user: AppUser;
  /**
   * While this is true, only the buttons to decline and accept are shown. Those for the
   * microphone, camera and screen appear once the call no longer rings.
   */
  isIncoming: boolean;
  /** False during the first moment of an incoming call, in which a click may be meant for what was there before. */
  isReadable: boolean;
  isFullscreen: boolean;
  /**
   * The parent passes the function that fits `isFullscreen`, to enter or to exit, so the button
   * only has to call it.
   */
  onFullscreenToggle?: () => void;
};

/** The time in which the user's own previews fade out before they change, and in which the camera is switched. */
const SWITCH_MS = 250;

const PhoneCallScreen = ({ phoneCall, user, isIncoming, isReadable, isFullscreen, onFullscreenToggle }: OwnProps) => {
  const translate = useTranslateFunction();
  const [arePreviewsHidden, setArePreviewsHidden] = useState(false);
  const [isFlipping, startFlipping, stopFlipping] = useBooleanState();

  const { state, isHangingUp, isConnected, emojis, videoState, screencastState } = phoneCall;
  // The microphone, camera and screen buttons are disabled unless this is true, so they can't be
  // used while the call is being set up or hung up.
  const isActive = state === 'active' && !isHangingUp;
  const peerName = getUserFirstOrLastName(user) ?? '';

  // The streams aren't part of the state, but each change of them also updates `phoneCall`.
  const { streams, facingMode } = getPhoneCallMedia() ?? {};
  // A stream may exist without being shown: the state reported for the other person's screen or
  // camera must be active as well.
  const peerScreen = screencastState === 'active' ? streams?.presentation : undefined;
  const peerCamera = videoState === 'active' ? streams?.video : undefined;
  const isMicrophoneOn = isPhoneCallStreamEnabled('audio');
  const isCameraOn = isPhoneCallStreamEnabled('video');
  const isScreenOn = isPhoneCallStreamEnabled('presentation');

  // `isWanted` has to be read before the switch, as the same check gives the new value afterwards.
  // A refusal means that the stream was wanted, the call still has media and the stream is still
  // off. Without the check for media, a call that ended during the wait would look like a refusal.
  const toggle = useStableCallback(async (kind: StreamKind) => {
    const isWanted = !isPhoneCallStreamEnabled(kind);
    await toggleOwnMedia(kind);
    // If the user picks no screen, nothing needs to be explained. But
    // browsers can refuse the camera and the microphone without a message.
    const isRefused = isWanted && getPhoneCallMedia() && !isPhoneCallStreamEnabled(kind);
    // The argument is true for the camera and false for the microphone.
    if (isRefused && kind !== 'presentation') void checkCallMediaPermissions(kind === 'video');
  });
  // The previews fade out first, change while they can't be seen and come back when the switch is
  // complete. If the browser asks for permission meanwhile, they stay hidden until the user has
  // answered. Both previews are hidden, even if only one of them changes.
  const togglePicture = useStableCallback((kind: StreamKind) => {
    setArePreviewsHidden(true);
    setTimeout(async () => {
      await toggle(kind);
      setArePreviewsHidden(false);
    }, SWITCH_MS);
  });
  // The icon plays its longer segment for a fixed 250 ms, however long the camera takes, as the
  // result of `flipCamera` isn't awaited.
  const flip = useStableCallback(() => {
    startFlipping();
    void flipCamera();
    setTimeout(stopFlipping, SWITCH_MS);
  });

  // The avatar stays behind the videos and is blurred once there is one. If the other person
  // shares a screen and a camera, the camera becomes the small picture. The user's own camera is
  // mirrored only if it faces them. `inert` covers the call buttons but not the header, so a call
  // that has just come in can be minimized at once, but not accepted or declined by a click meant
  // for something else.
  return (
    <div className="PhoneCallScreen">
      <Avatar
        peer={user}
        size="jumbo"
        className={joinClassNames('backdrop', (peerScreen || peerCamera) && 'blurred')}
      />
      {peerScreen && <LiveVideo className="peer-video screen" stream={peerScreen} />}
      {peerCamera && <LiveVideo className={joinClassNames('peer-video', peerScreen && 'small')} stream={peerCamera} />}

      <div className="header">
        {HAS_ELEMENT_FULLSCREEN && (
          <IconButton
            icon={isFullscreen ? 'smallscreen' : 'fullscreen'}
            color="translucent-white"
            ariaLabel={translate(isFullscreen ? 'AccExitFullscreen' : 'AccSwitchToFullscreen')}
            onClick={onFullscreenToggle}
          />
        )}
        {isConnected && emojis && <KeyEmojis emojis={emojis} peerName={peerName} />}
        <IconButton
          icon="close"
          color="translucent-white"
          className="close-button"
          ariaLabel={translate('Close')}
          onClick={minimizeCall}
        />
      </div>

      <div className="peer-info">
        <h2 dir="auto">{renderText(peerName)}</h2>
        <PhoneCallStatus phoneCall={phoneCall} isIncoming={isIncoming} />
      </div>

      <div className={joinClassNames('own-videos', arePreviewsHidden && 'hidden')}>
        {isScreenOn && <LiveVideo stream={streams?.ownPresentation} />}
        {isCameraOn && (
          <LiveVideo className={facingMode === 'user' ? 'mirrored' : undefined} stream={streams?.ownVideo} />
        )}
      </div>

      <div className="buttons" inert={!isReadable}>
        {!isIncoming && (
          <>
            <CallButton
              icon="microphone"
              className={isActive && !isMicrophoneOn ? 'muted' : undefined}
              label={translate(isMicrophoneOn ? 'lng_call_mute_audio' : 'lng_call_unmute_audio')}
              disabled={!isActive}
              onClick={() => void toggle('audio')}
            />
            <CallButton
              icon="video"
              isOn={isCameraOn}
              label={translate(isCameraOn ? 'lng_call_stop_video' : 'lng_call_start_video')}
              disabled={!isActive}
              onClick={() => togglePicture('video')}
            />
            {isCameraOn && PLATFORM_IS_MOBILE && (
              <CallButton label={translate('VoipFlip')} disabled={!isActive} onClick={flip}>
                <AnimatedIcon
                  vxsUrl={LOCAL_VXS_ANIMATIONS.CameraFlip}
                  playSegment={isFlipping ? [0, 10] : [0, 1]}
                  size={28}
                  nonInteractive
                />
              </CallButton>
            )}
            {CAN_SHARE_SCREEN && (
              <CallButton
                icon="share-screen"
                isOn={isScreenOn}
                label={translate('lng_call_screencast')}
                disabled={!isActive}
                onClick={() => togglePicture('presentation')}
              />
            )}
          </>
        )}
        <CallButton
          icon="phone-discard"
          className="leave"
          label={translate(isIncoming ? 'lng_call_decline' : 'lng_call_end_call')}
          disabled={isHangingUp || state === 'discarded'}
          onClick={() => getActions().hangUp()}
        />
        {isIncoming && (
          <CallButton
            icon="phone"
            className="accept"
            label={translate('lng_call_accept')}
            disabled={isHangingUp}
            onClick={() => getActions().requestMasterAndAcceptCall()}
          />
        )}
      </div>
    </div>
  );
};

/**
 * With `memo`, a change of the streams is only drawn because `phoneCall` is replaced as well. Code
 * that changes a stream has to keep to this.
 */
export default memo(PhoneCallScreen);
