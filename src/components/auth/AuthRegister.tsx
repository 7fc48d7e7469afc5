import Vexel, { type HtmlProps, useStableCallback, useState, useTranslateFunction } from '../../framework';
import { getActions, withGlobal } from '../../global';
import type { GlobalState } from '../../global/types';
import AvatarEditable from '../ui/avatarPicker/AvatarEditable';
import Button from '../ui/Button';
import InputText from '../ui/fields/InputText';

type StateProps = Pick<GlobalState, 'authIsLoading' | 'authError'>;
type InputEvent = Parameters<NonNullable<HtmlProps<HTMLInputElement>['onInput']>>[0];

const AuthRegister = ({ authIsLoading, authError }: StateProps) => {
  const { signUp, clearAuthError, uploadProfilePhoto } = getActions();
  const translate = useTranslateFunction();
  const [firstName, setFirstName] = useState('');
  const [lastName, setLastName] = useState('');
  const [photo, setPhoto] = useState<File>();

  const handleFirstNameInput = useStableCallback(({ currentTarget }: InputEvent) => {
    if (authError) clearAuthError();
    setFirstName(currentTarget.value);
  });

  const handleLastNameInput = useStableCallback(({ currentTarget }: InputEvent) => setLastName(currentTarget.value));

  const handleSubmit = useStableCallback((event: SubmitEvent) => {
    event.preventDefault();
    signUp({ firstName, lastName });
    if (photo) uploadProfilePhoto({ file: photo });
  });

  return (
    <div id="auth-registration-form" className="custom-scroll">
      <div className="auth-form" dir={translate.isRtl ? 'rtl' : undefined}>
        <form className="form" onSubmit={handleSubmit}>
          <AvatarEditable onChange={setPhoto} />
          <h1>{translate('YourName')}</h1>
          <p className="note">{translate('Login.Register.Desc')}</p>
          <InputText
            id="registration-first-name"
            label={translate('Login.Register.FirstName.Placeholder')}
            value={firstName}
            error={authError && translate(authError)}
            autoComplete="given-name"
            onInput={handleFirstNameInput}
          />
          <InputText
            id="registration-last-name"
            label={translate('Login.Register.LastName.Placeholder')}
            value={lastName}
            autoComplete="family-name"
            onInput={handleLastNameInput}
          />
          {firstName && (
            <Button type="submit" ripple isLoading={authIsLoading}>
              {translate('Next')}
            </Button>
          )}
        </form>
      </div>
    </div>
  );
};

export default withGlobal(({ authIsLoading, authError }): StateProps => ({ authIsLoading, authError }))(AuthRegister);
