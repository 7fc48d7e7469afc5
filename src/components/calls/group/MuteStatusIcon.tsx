/*
 * Draws the microphone state of one participant as an animated icon. It compares the current mute
 * and hand states with the previous ones to choose a segment, and picks the color separately from
 * the participant's record.
 */
import { LOCAL_VXS_ANIMATIONS } from '../../../assets/localAnimations';
import Vexel, { memo, useMemo, usePreviousValue } from '../../../framework';
import type { RLottieSegment } from '../../../lib/stickerPlayer';
import type { AppGroupCallParticipant } from '../../../shared/types';
import AnimatedIcon from '../../common/stickers/AnimatedIcon';
import { isMutedByAdmin, isSpeaking } from './participants';

type OwnProps = { participant: AppGroupCallParticipant; isOnVideo?: boolean };

const SIZE = 28;

/** An animated microphone that is crossed out when it is turned off, or a raised hand. */
const MuteStatusIcon = ({ participant, isOnVideo }: OwnProps) => {
  // Made a real boolean, because below an undefined previous value means the first render, while
  // false means a known earlier state.
  const isMuted = Boolean(participant.isMuted || participant.isMutedByMe);
  const isHandRaised = Boolean(participant.raiseHandRating);
  const { canSelfUnmute } = participant;
  const wasMuted = usePreviousValue(isMuted);
  const wasHandRaised = usePreviousValue(isHandRaised);

  // A change of the mute state wins over a change of the hand. Without a change, a still segment
  // is shown that begins where the next transition starts: [22, 23] before [22, 42], and [43, 44]
  // before [43, 64].
  const segment = useMemo((): RLottieSegment => {
    if (wasMuted === false && isMuted) return [43, 64];
    if (wasMuted && !isMuted) return [22, 42];
    if (wasHandRaised === false && isHandRaised) return [65, 84];
    if (wasHandRaised && !isHandRaised && canSelfUnmute) return [0, 21];
    return isMuted ? [22, 23] : [43, 44];
  }, [isMuted, isHandRaised, canSelfUnmute]);

  return (
    <AnimatedIcon
      vxsUrl={LOCAL_VXS_ANIMATIONS.VoiceOutlined}
      size={SIZE}
      playSegment={segment}
      color={isOnVideo ? '#ffffff' : getColor(participant)}
      nonInteractive
      noTransition
    />
  );
};

/**
 * The first match wins, so a raised hand hides the color for being muted. On videos, this isn't
 * used.
 */
function getColor(participant: AppGroupCallParticipant) {
  if (participant.raiseHandRating) return '#4da6e0';
  if (isMutedByAdmin(participant) || participant.isMutedByMe) return '#ff706f';
  return isSpeaking(participant) ? '#57bc6c' : '#aaaaaa';
}

export default memo(MuteStatusIcon);
