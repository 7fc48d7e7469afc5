/*
 * Shows either a running duration or a text for the current phase of the call. `isTalking` decides
 * between the two and also runs the timer that renders the duration again each second.
 */
import Vexel, { memo, useRepeatingTimer, useRerender, useTranslateFunction } from '../../../framework';
import { formatMediaDuration } from '../../../shared/formats/durationFormats';
import { serverNowSeconds } from '../../../shared/serverTime';
import type { TranslateFunction } from '../../../shared/translateFunction';
import type { AppPhoneCall } from '../../../shared/types';

type OwnProps = { phoneCall: AppPhoneCall; isIncoming: boolean };

/** The status of a call. Once it is connected, its duration. */
const PhoneCallStatus = ({ phoneCall, isIncoming }: OwnProps) => {
  const translate = useTranslateFunction();
  const rerender = useRerender();
  const { state, isConnected, isHangingUp, startDate } = phoneCall;
  // The start date is compared with `undefined`, which also lets the subtraction below rely on a
  // number.
  const isTalking = state === 'active' && isConnected && !isHangingUp && startDate !== undefined;
  useRepeatingTimer(rerender, isTalking ? 1000 : undefined);

  // If the start lies a second ahead of the server time, the difference of -1 is shown as 0.
  // Screen readers announce changes of a `status`, but not each tick of a `timer`.
  return isTalking ? (
    <div className="status" role="timer">
      {formatMediaDuration(Math.max(0, serverNowSeconds() - startDate))}
    </div>
  ) : (
    <div className="status" role="status">
      {getStatusText(translate, phoneCall, isIncoming)}
    </div>
  );
};

function getStatusText(
  translate: TranslateFunction,
  { state, reason, isHangingUp, isReconnecting }: AppPhoneCall,
  isIncoming: boolean,
) {
  // Hanging up, a busy line and reconnecting take precedence over `state`, which may still have
  // its earlier value.
  if (isHangingUp) return translate('lng_call_status_hanging');
  if (reason === 'busy') return 'busy';
  if (isReconnecting) return translate('VoipReconnecting');
  switch (state) {
    case 'requesting':
      return translate('lng_call_status_requesting');
    case 'requested':
      return translate(isIncoming ? 'lng_call_status_incoming' : 'lng_call_status_ringing');
    case 'waiting':
      return translate('lng_call_status_waiting');
    // Also covers an active call that isn't connected yet.
    default:
      return translate('lng_call_status_exchanging');
  }
}

export default memo(PhoneCallStatus);
