/*
 * Asks for the password and hands it to setAuthPassword. The typed text isn't kept here: it
 * arrives with onSubmit. The loading flag, the error and the hint are read from the global state
 * and passed down to the input.
 */
import Vexel, { useState, useTranslateFunction } from '../../framework';
import { getActions, withGlobal } from '../../global';
import type { GlobalState } from '../../global/types';
import { translateNumbered } from '../../shared/translateFunction';
import PasswordMonkey from '../common/monkey/PasswordMonkey';
import PasswordInput from '../common/PasswordInput';
import AuthForm from './AuthForm';

type StateProps = Pick<GlobalState, 'authIsLoading' | 'authError' | 'authHint'>;

const AuthPassword = ({ authIsLoading, authError, authHint }: StateProps) => {
  const { setAuthPassword, clearAuthError } = getActions();
  const translate = useTranslateFunction();
  // The flag is kept in this component because two siblings depend on it: the input changes it,
  // and the monkey has to react to the same value.
  const [isPasswordVisible, setIsPasswordVisible] = useState(false);

  // Without an authError, translateNumbered isn't called and the input gets the empty value
  // itself.
  return (
    <AuthForm id="auth-password-form">
      <PasswordMonkey isPasswordVisible={isPasswordVisible} />
      <h1>{translate('Login.Header.Password')}</h1>
      <p className="note">{translate('Login.EnterPasswordDescription')}</p>
      <PasswordInput
        clearError={clearAuthError}
        error={authError && translateNumbered(translate, authError)}
        hint={authHint}
        submitLabel={translate('Login.Next')}
        isLoading={authIsLoading}
        isPasswordVisible={isPasswordVisible}
        onChangePasswordVisibility={setIsPasswordVisible}
        onSubmit={(password) => setAuthPassword({ password })}
      />
    </AuthForm>
  );
};

export default withGlobal(
  ({ authIsLoading, authError, authHint }): StateProps => ({ authIsLoading, authError, authHint }),
)(AuthPassword);
