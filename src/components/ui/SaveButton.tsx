/*
 * Wraps a floating button with a check mark for saving. While `isSaving` is set, a spinner takes
 * the place of the mark and the button is disabled whatever `disabled` says, which keeps a second
 * save from being started with it.
 */
import Vexel, { useTranslateFunction } from '../../framework';
import FloatingActionButton from './FloatingActionButton';
import Icon from './Icon';
import Spinner from './placeholders/Spinner';

type OwnProps = {
  isShown: boolean;
  isSaving?: boolean;
  disabled?: boolean;
  ariaLabel?: string;
  onClick: () => void;
};

const SaveButton = ({ isShown, isSaving, disabled, ariaLabel, onClick }: OwnProps) => {
  const translate = useTranslateFunction();

  return (
    <FloatingActionButton
      isShown={isShown}
      disabled={isSaving || disabled}
      ariaLabel={ariaLabel ?? translate('Save')}
      onClick={onClick}
    >
      {isSaving ? <Spinner color="white" /> : <Icon name="check" />}
    </FloatingActionButton>
  );
};

export default SaveButton;
