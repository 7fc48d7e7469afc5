import Vexel, {
  attachEscHandler,
  useBooleanState,
  useDeferredEffect,
  useHistoryLayer,
  usePersistentRef,
  useStableCallback,
  useTranslateFunction,
} from '../../../framework';
import type { NoneToVoid } from '../../../shared/schedulers';
import Button from '../../ui/Button';
import ConfirmPrompt from '../../ui/dialogs/ConfirmPrompt';
import Icon from '../../ui/Icon';
import { guardRecording } from './guardRecording';
import type { Voice } from './useVoiceRecording';

/**
 * The button cancels the recording at once. Whatever else would delete it may be pressed by mistake, such as the back
 * button, Escape or another chat, and opens a dialog first.
 */
const CancelRecording = ({ voice }: { voice: Voice }) => {
  const { isRecording, getElapsed, cancel } = voice;
  const translate = useTranslateFunction();
  const [isAsking, ask, stopAsking] = useBooleanState();
  /** Goes where the user wanted to go when the dialog opened. */
  const leaveRef = usePersistentRef<NoneToVoid>();

  const handleClick = useStableCallback(({ currentTarget }: MouseEvent) => {
    // The focused button disappears, so keyboard users get the focus on the main button.
    if (document.activeElement === currentTarget) voice.buttonRef.current?.focus();
    cancel();
  });

  const stay = useStableCallback(() => {
    leaveRef.current = undefined;
    stopAsking();
  });

  useDeferredEffect(() => {
    if (!isRecording) return undefined;
    const askToLeave = (leave: NoneToVoid) => {
      leaveRef.current = leave;
      ask();
    };
    const releasers = [attachEscHandler(ask), guardRecording(getElapsed, askToLeave)];
    return () => {
      for (const release of releasers) release();
      leaveRef.current?.();
      stay();
    };
  }, [isRecording]);
  useHistoryLayer({
    isActive: isRecording,
    onBack() {
      ask();
      return true;
    },
  });

  return (
    <>
      {isRecording && (
        <Button
          round
          color="danger"
          className="cancel-recording"
          ariaLabel={translate('Cancel voice recording')}
          onClick={handleClick}
        >
          <Icon name="delete" />
        </Button>
      )}
      <ConfirmPrompt
        isOpen={isAsking}
        title={translate('AttachAudio')}
        text={translate('Do you want to delete what you have recorded?')}
        confirmLabel={translate('Delete')}
        confirmIsDestructive
        confirmHandler={cancel}
        onClose={stay}
      />
    </>
  );
};

export default CancelRecording;
