/*
 * Shows a password field with an animated monkey before a saved card is used. The typed password
 * isn't kept here but handed to the parent with each change, while the visibility is local state
 * shared by the monkey and the field. The hint comes from the global state, and the error from the
 * parent.
 */
import Vexel, { memo, useState, useTranslateFunction } from '../../../framework';
import { getActions, withGlobal } from '../../../global';
import PasswordMonkey from '../../common/monkey/PasswordMonkey';
import PasswordInput from '../../common/PasswordInput';
import './PaymentInfo.scss';

type OwnProps = {
  cardTitle?: string;
  /** A language key. */
  error?: string;
  /**
   * Called while the user types, so the text may still be incomplete.
   */
  onChange: (password: string) => void;
};
type StateProps = { hint?: string };

/** Asks for the account's password before a saved card is used. */
const CardPassword = ({ cardTitle, error, hint, onChange }: OwnProps & StateProps) => {
  const translate = useTranslateFunction();
  const [isPasswordVisible, setIsPasswordVisible] = useState(false);

  return (
    <div className="PaymentInfo">
      <PasswordMonkey isBig isPasswordVisible={isPasswordVisible} />
      <PasswordInput
        error={error && translate(error)}
        hint={hint}
        placeholder={translate('Password')}
        description={translate('PaymentConfirmationMessage', cardTitle)}
        isPasswordVisible={isPasswordVisible}
        clearError={() => getActions().clearPaymentError()}
        onChangePasswordVisibility={setIsPasswordVisible}
        onInputChange={onChange}
      />
    </div>
  );
};

export default memo(withGlobal<OwnProps>((global): StateProps => ({ hint: global.twoFaSettings.hint }))(CardPassword));
