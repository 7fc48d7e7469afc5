import Vexel, { useStableCallback, useTranslateFunction } from '../../../framework';
import Button from '../../ui/Button';
import Icon from '../../ui/Icon';
import type { Voice } from './useVoiceRecording';

const CancelRecording = ({ voice }: { voice: Voice }) => {
  const translate = useTranslateFunction();
  const handleClick = useStableCallback(({ currentTarget }: MouseEvent) => {
    // For whoever came by keyboard: the button that has the focus goes.
    if (document.activeElement === currentTarget) voice.buttonRef.current?.focus();
    voice.cancel();
  });

  return (
    <Button
      round
      color="danger"
      className="cancel-recording"
      ariaLabel={translate('Cancel voice recording')}
      onClick={handleClick}
    >
      <Icon name="delete" />
    </Button>
  );
};

export default CancelRecording;
