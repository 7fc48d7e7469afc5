import Vexel, {
  attachEscHandler,
  useBooleanState,
  useDeferredEffect,
  useHistoryLayer,
  useStableCallback,
  useTranslateFunction,
} from '../../../framework';
import Button from '../../ui/Button';
import ConfirmPrompt from '../../ui/dialogs/ConfirmPrompt';
import Icon from '../../ui/Icon';
import { guardRecording } from './openRecording';
import type { Voice } from './useVoiceRecording';

/**
 * The button cancels the recording at once. The back button and Escape may be pressed by mistake, so they open a dialog
 * first.
 */
const CancelRecording = ({ voice }: { voice: Voice }) => {
  const { isRecording, cancel } = voice;
  const translate = useTranslateFunction();
  const [isAsking, ask, stopAsking] = useBooleanState();

  const handleClick = useStableCallback(({ currentTarget }: MouseEvent) => {
    // The focused button disappears, so keyboard users get the focus on the main button.
    if (document.activeElement === currentTarget) voice.buttonRef.current?.focus();
    cancel();
  });

  useDeferredEffect(() => {
    if (!isRecording) return undefined;
    const releasers = [attachEscHandler(ask), guardRecording(ask)];
    return () => {
      for (const release of releasers) release();
      stopAsking();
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
        onClose={stopAsking}
      />
    </>
  );
};

export default CancelRecording;
