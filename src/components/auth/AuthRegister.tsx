/*
 * Collects the name and an optional photo for a new account. The submit handler sends only the
 * names with signUp, while the photo waits in the local state. When the global state reports that
 * the user is signed in, an effect uploads the photo. The component must therefore keep its state
 * until that moment.
 */
import Vexel, {
  type ElementEvent,
  HAS_COARSE_POINTER,
  useDeferredEffect,
  useMountEffect,
  usePersistentRef,
  useStableCallback,
  useState,
  useTranslateFunction,
} from '../../framework';
import { getActions, withGlobal } from '../../global';
import type { GlobalState } from '../../global/types';
import { translateNumbered } from '../../shared/translateFunction';
import AvatarEditable from '../ui/avatarPicker/AvatarEditable';
import Button from '../ui/Button';
import InputText from '../ui/fields/InputText';
import AuthForm from './AuthForm';

type StateProps = Pick<GlobalState, 'authIsLoading' | 'authError'> & { isSignedIn: boolean };

const AuthRegister = ({ authIsLoading, authError, isSignedIn }: StateProps) => {
  const { signUp, clearAuthError, uploadProfilePhoto } = getActions();
  const translate = useTranslateFunction();
  const firstNameRef = usePersistentRef<HTMLInputElement>();
  const [firstName, setFirstName] = useState('');
  const [lastName, setLastName] = useState('');
  const [photo, setPhoto] = useState<File>();

  // With a coarse pointer, the field isn't focused, since that would usually open the on-screen
  // keyboard.
  useMountEffect(() => {
    if (!HAS_COARSE_POINTER) firstNameRef.current!.focus();
  });

  // The error is displayed at the first name, so input in this field clears it, while the last
  // name leaves it alone.
  const handleFirstNameInput = useStableCallback(({ currentTarget }: ElementEvent<HTMLInputElement>) => {
    if (authError) clearAuthError();
    setFirstName(currentTarget.value);
  });

  const handleLastNameInput = useStableCallback(({ currentTarget }: ElementEvent<HTMLInputElement>) =>
    setLastName(currentTarget.value),
  );

  const handleSubmit = useStableCallback((event: SubmitEvent) => {
    event.preventDefault();
    // The form can also be submitted with the Enter key, so the loading flag is checked here to
    // keep a second signUp from starting while the first is running.
    if (!authIsLoading) signUp({ firstName, lastName });
  });

  // The photo can only be uploaded after the account exists. This
  // component is still mounted then, while the page fades to the chats.
  useDeferredEffect(() => {
    // The photo isn't a dependency. The one that is selected at the moment of the sign-in is
    // uploaded, and replacing it before or after that doesn't start an upload.
    if (isSignedIn && photo) uploadProfilePhoto({ file: photo });
  }, [isSignedIn]);

  return (
    <AuthForm id="auth-registration-form">
      <form className="form" onSubmit={handleSubmit}>
        <AvatarEditable onChange={setPhoto} />
        <h1>{translate('YourName')}</h1>
        <p className="note">{translate('Login.Register.Desc')}</p>
        <InputText
          ref={firstNameRef}
          id="registration-first-name"
          label={translate('Login.Register.FirstName.Placeholder')}
          value={firstName}
          error={authError && translateNumbered(translate, authError)}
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
    </AuthForm>
  );
};

export default withGlobal(
  ({ authIsLoading, authError, authState }): StateProps => ({
    authIsLoading,
    authError,
    isSignedIn: authState === 'authorizationStateReady',
  }),
)(AuthRegister);
