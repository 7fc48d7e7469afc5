/*
 * Asks for consent before an action goes ahead, and lets the user switch the question off. The
 * tick stays in local state until the user confirms; only then is the setting written. Both ways
 * out call onClose.
 */
import Vexel, { useState, useTranslateFunction } from '../../../framework';
import { getActions } from '../../../global';
import Checkbox from '../../ui/choices/Checkbox';
import ConfirmPrompt from '../../ui/dialogs/ConfirmPrompt';

type OwnProps = {
  isOpen: boolean;
  onConfirm: () => void;
  onClose: () => void;
};

/** Warns before an SVG file is saved. It can contain scripts, which browsers run when the file is opened. */
const SvgWarning = ({ isOpen, onConfirm, onClose }: OwnProps) => {
  const translate = useTranslateFunction();
  const [isNeverAgain, setIsNeverAgain] = useState(false);

  // Clears the tick, so that a choice the user backed out of isn't still there when this instance
  // opens again.
  function cancel() {
    setIsNeverAgain(false);
    onClose();
  }

  function confirm() {
    // The choice is inverted here: a tick stores false, no tick stores true.
    getActions().setSettingOption({ shouldWarnAboutSvg: !isNeverAgain });
    onClose();
    onConfirm();
  }

  return (
    <ConfirmPrompt isOpen={isOpen} text={translate('lng_launch_svg_warning')} confirmHandler={confirm} onClose={cancel}>
      <Checkbox
        className="dialog-checkbox"
        label={translate('lng_launch_exe_dont_ask')}
        checked={isNeverAgain}
        onCheck={setIsNeverAgain}
      />
    </ConfirmPrompt>
  );
};

export default SvgWarning;
