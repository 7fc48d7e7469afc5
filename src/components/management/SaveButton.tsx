/*
 * A floating button with a check mark that is disabled and shows a spinner while saving. It holds
 * no state: the caller decides when it is shown and what a click does.
 */
import Vexel, { useTranslateFunction } from '../../framework';
import FloatingActionButton from '../ui/FloatingActionButton';
import Icon from '../ui/Icon';
import Spinner from '../ui/placeholders/Spinner';

type OwnProps = { isShown: boolean; isSaving: boolean; onClick: () => void };

const SaveButton = ({ isShown, isSaving, onClick }: OwnProps) => (
  <FloatingActionButton
    isShown={isShown}
    disabled={isSaving}
    ariaLabel={useTranslateFunction()('Save')}
    onClick={onClick}
  >
    {isSaving ? <Spinner color="white" /> : <Icon name="check" />}
  </FloatingActionButton>
);

export default SaveButton;
