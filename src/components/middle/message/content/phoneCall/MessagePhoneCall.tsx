import Vexel, { GROUP_CALLS_SUPPORTED, useStableCallback, useTranslateFunction } from '../../../../../framework';
import { getActions } from '../../../../../global';
import { joinClassNames } from '../../../../../shared/classNames';
import { formatTime } from '../../../../../shared/formats/dateFormats';
import { formatDurationInUnits } from '../../../../../shared/formats/durationFormats';
import type { AppMessageAction } from '../../../../../shared/types';
import Icon from '../../../../ui/Icon';
import IconButton from '../../../../ui/IconButton';
import type { ContentProps } from '../contentKind';
import './MessagePhoneCall.scss';

type PhoneCall = NonNullable<AppMessageAction['phoneCall']>;

/** A call that was made or missed in a private chat. */
const MessagePhoneCall = ({ message }: ContentProps) => {
  const translate = useTranslateFunction();
  const phoneCall = message.content.action!.phoneCall!;
  const { isOutgoing, isVideo, duration, reason } = phoneCall;
  const time = formatTime(translate, message.date * 1000);
  const isMissed = reason === 'missed';
  const isDeclined = !isMissed && (reason === 'busy' || !duration);
  const callAgain = useStableCallback(() =>
    getActions().requestMasterAndRequestCall({ userId: message.chatId, isVideo }),
  );

  return (
    <div className="MessagePhoneCall" dir={translate.isRtl ? 'rtl' : undefined}>
      <div className="phone-call-info">
        <div className="phone-call-title">{translate(getTitleKey(phoneCall, isMissed, isDeclined))}</div>
        <div className="phone-call-reason">
          <Icon
            name="arrow-right"
            className={joinClassNames(!isOutgoing && 'incoming', isMissed && 'missed', isDeclined && 'declined')}
          />
          <span>
            {duration ? translate('CallMessageWithDuration', [time, formatDurationInUnits(translate, duration)]) : time}
          </span>
        </div>
      </div>
      <IconButton
        icon={isVideo ? 'video-outlined' : 'phone'}
        ariaLabel={translate(isOutgoing ? 'CallAgain' : 'CallBack')}
        disabled={!GROUP_CALLS_SUPPORTED}
        onClick={callAgain}
      />
    </div>
  );
};

function getTitleKey({ isOutgoing, isVideo }: PhoneCall, isMissed: boolean, isDeclined: boolean) {
  const kind = isVideo ? 'CallMessageVideo' : 'CallMessage';
  if (isDeclined) return `${kind}IncomingDeclined`;
  return `${kind}${isOutgoing ? 'Outgoing' : 'Incoming'}${isMissed ? 'Missed' : ''}`;
}

export default MessagePhoneCall;
