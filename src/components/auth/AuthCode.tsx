/*
 * Shows the field for the sign-in code and sends the code as soon as its last digit is typed, so
 * there is no submit button. Each input event goes through handleInput, which strips the text,
 * compares it with latestCodeRef and only then updates the state that the field and the monkey are
 * rendered from. The error and the loading flag come back through the global state. The edit
 * button and the history layer both lead back to the phone number.
 */
import Vexel, {
  type ElementEvent,
  HAS_COARSE_POINTER,
  useDeferredEffect,
  useHistoryLayer,
  useMountEffect,
  usePersistentRef,
  useStableCallback,
  useState,
  useTranslateFunction,
} from '../../framework';
import { getActions, withGlobal } from '../../global';
import type { GlobalState } from '../../global/types';
import { translateNumbered } from '../../shared/translateFunction';
import { renderText } from '../common/helpers/renderText';
import InputText from '../ui/fields/InputText';
import Icon from '../ui/Icon';
import Loading from '../ui/placeholders/Loading';
import AuthForm from './AuthForm';
import CodeTrackingMonkey from './CodeTrackingMonkey';

type StateProps = Pick<GlobalState, 'authPhoneNumber' | 'authIsCodeViaApp' | 'authIsLoading' | 'authError'>;

const CODE_LENGTH = 5;

const AuthCode = ({ authPhoneNumber, authIsCodeViaApp, authIsLoading, authError }: StateProps) => {
  const { setAuthCode, returnToAuthPhoneNumber, clearAuthError } = getActions();
  const translate = useTranslateFunction();
  const inputRef = usePersistentRef<HTMLInputElement>();
  const [code, setCode] = useState('');
  /** The latest input. It is kept in a ref, because the user may type faster than the page renders. */
  const latestCodeRef = usePersistentRef('');

  useMountEffect(() => {
    if (!HAS_COARSE_POINTER) inputRef.current!.focus();
  });
  // The text is selected so that the next digit replaces the whole code. Since handleInput clears
  // the error, an identical error later is a change again and selects the text once more.
  useDeferredEffect(() => {
    if (authError) inputRef.current!.select();
  }, [authError]);
  useHistoryLayer({ isActive: true, onBack: () => returnToAuthPhoneNumber() });

  const handleInput = useStableCallback(({ currentTarget: input }: ElementEvent<HTMLInputElement>) => {
    if (authError) clearAuthError();

    const next = input.value.replace(/\D/g, '').slice(0, CODE_LENGTH);
    // The field is corrected directly, because a rejected character leaves the state as it was,
    // and no render would follow. "12a" goes back to "12" here.
    if (input.value !== next) input.value = next;
    // Without this check, a sixth digit would send the code again: "123456" is cut to "12345",
    // which is already in the ref.
    if (next === latestCodeRef.current) return;

    latestCodeRef.current = next;
    setCode(next);
    if (next.length === CODE_LENGTH) setAuthCode({ code: next });
  });

  const editLabel = translate('WrongNumber');

  return (
    <AuthForm id="auth-code-form">
      <CodeTrackingMonkey digitCount={code.length} codeLength={CODE_LENGTH} />
      <h1>
        <span dir="ltr">{authPhoneNumber}</span>
        <button
          type="button"
          className="auth-number-edit div-button"
          title={editLabel}
          aria-label={editLabel}
          onClick={() => returnToAuthPhoneNumber()}
        >
          <Icon name="edit" />
        </button>
      </h1>
      <p className="note">
        {renderText(translate(authIsCodeViaApp ? 'SentAppCode' : 'Login.JustSentSms'), ['simple_markdown'])}
      </p>
      <InputText
        ref={inputRef}
        id="sign-in-code"
        label={translate('Code')}
        value={code}
        error={authError && translateNumbered(translate, authError)}
        inputMode="numeric"
        autoComplete="off"
        onInput={handleInput}
      />
      {authIsLoading && <Loading />}
    </AuthForm>
  );
};

export default withGlobal(
  ({ authPhoneNumber, authIsCodeViaApp, authIsLoading, authError }): StateProps => ({
    authPhoneNumber,
    authIsCodeViaApp,
    authIsLoading,
    authError,
  }),
)(AuthCode);
