/*
 * Shows a call as a message with a title, a time and a button that starts a call of the same kind,
 * with or without video. The message must have an action with a phone call, since both are read
 * without a check. A duration that is missing or 0 counts as unanswered: the arrow is marked so,
 * and the time stands alone.
 */
import Vexel, { GROUP_CALLS_SUPPORTED, useStableCallback, useTranslateFunction } from '../../../../../framework';
import { getActions } from '../../../../../global';
import { joinClassNames } from '../../../../../shared/classNames';
import { formatTime } from '../../../../../shared/formats/dateFormats';
import { formatDurationInUnits } from '../../../../../shared/formats/durationFormats';
import Icon from '../../../../ui/Icon';
import IconButton from '../../../../ui/IconButton';
import type { ContentProps } from '../contentKind';
import './MessagePhoneCall.scss';

/** A call that was made or missed in a private chat. */
const MessagePhoneCall = ({ message }: ContentProps) => {
  const translate = useTranslateFunction();
  const { text, phoneCall } = message.content.action!;
  const { isOutgoing, isVideo, duration } = phoneCall!;
  // The date is in seconds and is turned into milliseconds here.
  const time = formatTime(translate, message.date * 1000);
  // In a private chat, the id of the chat is also the id of the other user, so it can be passed as
  // the user to call.
  const callAgain = useStableCallback(() =>
    getActions().requestMasterAndRequestCall({ userId: message.chatId, isVideo }),
  );

  return (
    <div className="MessagePhoneCall" dir={translate.isRtl ? 'rtl' : undefined}>
      <div className="phone-call-info">
        <div className="phone-call-title">{translate(text)}</div>
        <div className="phone-call-reason">
          <Icon name="arrow-right" className={joinClassNames(!isOutgoing && 'incoming', !duration && 'unanswered')} />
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

export default MessagePhoneCall;
