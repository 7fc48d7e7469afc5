import Vexel, {
  HAS_MEDIA_DEVICES,
  memo,
  type Signal,
  useGetterState,
  useStableCallback,
  useTranslateFunction,
} from '../../framework';
import { joinClassNames } from '../../shared/classNames';
import Button from '../ui/Button';
import Icon from '../ui/Icon';
import CustomSendMenu, { type SendingWay } from './CustomSendMenu';
import type { Voice } from './voice/useVoiceRecording';
import './MainButton.scss';

type MainButtonState = 'send' | 'record' | 'schedule' | 'edit';

type OwnProps = {
  isEditing: boolean;
  isScheduling: boolean;
  getHtml: Signal<string>;
  hasAttachments: boolean;
  isForwarding: boolean;
  voice: Voice;
  canRecord: boolean;
  canAttachMedia: boolean;
  isChatWithSelf: boolean;
  canScheduleUntilOnline: boolean;
  /** Says why nothing can be recorded. */
  onRecordingRefused: () => void;
  onClick: () => void;
  onSend: (way: SendingWay) => void;
};

const ICONS = { send: 'send', record: 'microphone', schedule: 'schedule', edit: 'check' } as const;

/** Sends what is in the composer, or lets the user speak. */
const MainButton = ({
  isEditing,
  isScheduling,
  getHtml,
  hasAttachments,
  isForwarding,
  voice,
  canRecord,
  canAttachMedia,
  isChatWithSelf,
  canScheduleUntilOnline,
  onRecordingRefused,
  onClick,
  onSend,
}: OwnProps) => {
  const translate = useTranslateFunction();
  const hasText = useGetterState(() => Boolean(getHtml()), [getHtml]);
  const isReady = voice.isRecording || isForwarding || (hasText && !hasAttachments);
  const state = getState();

  function getState(): MainButtonState {
    if (isEditing) return 'edit';
    if (HAS_MEDIA_DEVICES && !isReady) return 'record';
    return isScheduling ? 'schedule' : 'send';
  }

  function getLabel() {
    if (state === 'edit') return 'Save edited message';
    if (state !== 'record') return translate('SendMessage');
    return translate(canAttachMedia ? 'AccDescrVoiceMessage' : 'Conversation.DefaultRestrictedMedia');
  }

  const handleClick = useStableCallback(() => {
    if (state !== 'record') onClick();
    else if (canRecord) void voice.start();
    else onRecordingRefused();
  });

  return (
    <CustomSendMenu
      isDisabled={state !== 'send' || !isReady}
      isChatWithSelf={isChatWithSelf}
      canScheduleUntilOnline={canScheduleUntilOnline}
      onChoose={onSend}
    >
      <Button
        ref={voice.buttonRef}
        round
        color="secondary"
        className={joinClassNames('main-button', state, isReady && 'ready', voice.isRecording && 'recording')}
        ariaLabel={getLabel()}
        disabled={state === 'record' && !canRecord}
        allowDisabledClick
        onClick={handleClick}
      >
        <Icon key={state} name={ICONS[state]} />
      </Button>
    </CustomSendMenu>
  );
};

export default memo(MainButton);
