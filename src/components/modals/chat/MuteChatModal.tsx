/*
 * Lets the user pick a duration and turns it into the moment at which the muting ends. The choice
 * is held as a string in the component until it is confirmed. Then it is added to the server's
 * clock, and the result goes to the action for either the topic or the whole chat.
 */
import Vexel, { memo, useState, useTranslateFunction } from '../../../framework';
import { getActions } from '../../../global';
import { MAX_INT_32 } from '../../../shared/constants';
import { serverNowSeconds } from '../../../shared/serverTime';
import RadioGroup from '../../ui/choices/RadioGroup';
import ConfirmPrompt from '../../ui/dialogs/ConfirmPrompt';

type OwnProps = {
  isOpen: boolean;
  chatId: string;
  /** If set, only this topic of the forum is muted. */
  topicId?: number;
  onClose: () => void;
  onCloseAnimationEnd?: () => void;
};

/** The durations in seconds. */
enum MuteDuration {
  /**
   * The values are strings, as they serve as values of the radio buttons; `mute` converts them to
   * numbers.
   */
  OneHour = '3600',
  FourHours = '14400',
  EightHours = '28800',
  OneDay = '86400',
  ThreeDays = '259200',
  /**
   * A marker rather than a duration. It must be handled before the addition, or the muting would
   * end one second ago.
   */
  Forever = '-1',
}

/** Asks how long a chat shall be muted. */
const MuteChatModal = ({ isOpen, chatId, topicId, onClose, onCloseAnimationEnd }: OwnProps) => {
  const translate = useTranslateFunction();
  const [duration, setDuration] = useState(MuteDuration.Forever);

  function mute() {
    // At a server time of 1,000,000, one hour gives 1,003,600. Forever is the largest signed
    // 32-bit number. The device's own clock may differ from the server's, so it isn't used
    // directly.
    const muteUntil = duration === MuteDuration.Forever ? MAX_INT_32 : serverNowSeconds() + Number(duration);
    // A topic id of 0 counts as none and mutes the whole chat.
    if (topicId) getActions().updateTopicMutedState({ chatId, topicId, muteUntil });
    else getActions().updateChatMutedState({ chatId, muteUntil });
    onClose();
  }

  return (
    <ConfirmPrompt
      className="narrow"
      isOpen={isOpen}
      title={translate('Notifications')}
      confirmLabel={translate('Common.Done')}
      confirmHandler={mute}
      onClose={onClose}
      onCloseAnimationEnd={onCloseAnimationEnd}
    >
      <RadioGroup
        name="muteFor"
        options={[
          { value: MuteDuration.OneHour, label: translate('MuteFor.Hours', 1, 'i') },
          { value: MuteDuration.FourHours, label: translate('MuteFor.Hours', 4, 'i') },
          { value: MuteDuration.EightHours, label: translate('MuteFor.Hours', 8, 'i') },
          { value: MuteDuration.OneDay, label: translate('MuteFor.Days', 1, 'i') },
          { value: MuteDuration.ThreeDays, label: translate('MuteFor.Days', 3, 'i') },
          { value: MuteDuration.Forever, label: translate('MuteFor.Forever') },
        ]}
        selected={duration}
        onChange={setDuration}
      />
    </ConfirmPrompt>
  );
};

export default memo(MuteChatModal);
