/*
 * Reduces the composer's props to one of five states on each render, and lets that state choose
 * the icon, the label, the class and what a click does. While a recording runs, the state is no
 * longer `record`, so the same button then ends up in `onClick`. The surrounding menu offers other
 * ways of sending and reports the choice through `onSend`, without passing through the click
 * handler.
 */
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

type MainButtonState = 'send' | 'record' | 'schedule' | 'edit' | 'forward';

type OwnProps = {
  isEditing: boolean;
  isScheduling: boolean;
  getHtml: Signal<string>;
  hasAttachments: boolean;
  isForwarding: boolean;
  voice: Voice;
  canAttachMedia: boolean;
  isChatWithSelf: boolean;
  canScheduleUntilOnline: boolean;
  /** If set, the button forwards the story while the input is empty. */
  onForward?: () => void;
  onClick: () => void;
  onSend: (way: SendingWay) => void;
};

const ICONS = { send: 'send', record: 'microphone', schedule: 'schedule', edit: 'check', forward: 'forward' } as const;

/** The round button that sends the content of the composer, or starts a voice message if there is none. */
const MainButton = ({
  isEditing,
  isScheduling,
  getHtml,
  hasAttachments,
  isForwarding,
  voice,
  canAttachMedia,
  isChatWithSelf,
  canScheduleUntilOnline,
  onForward,
  onClick,
  onSend,
}: OwnProps) => {
  const translate = useTranslateFunction();
  const hasText = useGetterState(() => Boolean(getHtml()), [getHtml]);
  const isReady = voice.isRecording || isForwarding || (hasText && !hasAttachments);
  // This call must stay below `isReady`: the function is hoisted, but the constant it reads is
  // not.
  const state = getState();

  function getState(): MainButtonState {
    // The order of the checks matters. Forwarding comes before editing, and editing before
    // recording, so an edited message whose text was deleted still shows `edit` instead of the
    // microphone.
    if (onForward && !isReady) return 'forward';
    if (isEditing) return 'edit';
    if (HAS_MEDIA_DEVICES && !isReady) return 'record';
    return isScheduling ? 'schedule' : 'send';
  }

  function getLabel() {
    if (state === 'edit') return translate('Save edited message');
    if (state === 'forward') return translate('Forward');
    if (state !== 'record') return translate('SendMessage');
    return translate(canAttachMedia ? 'AccDescrVoiceMessage' : 'Conversation.DefaultRestrictedMedia');
  }

  const handleClick = useStableCallback(({ detail }: MouseEvent) => {
    // The second click of a double click must not start a recording, nor send one that the first click has started.
    if (detail > 1 && (state === 'record' || voice.isRecording)) return;

    if (state === 'record') void voice.start();
    else if (state === 'forward') onForward!();
    else onClick();
  });

  // Without media devices, an empty composer is in the state `send` too, so the menu also has to
  // check `isReady`.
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
        disabled={state === 'record' && !voice.canRecord}
        allowDisabledClick
        onClick={handleClick}
      >
        <Icon key={state} name={ICONS[state]} />
      </Button>
    </CustomSendMenu>
  );
};

export default memo(MainButton);
