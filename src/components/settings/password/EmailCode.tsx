/*
 * Takes the e-mailed code and submits it without a button, as soon as the expected number of
 * characters is there. The length, the loading state and the error come from the global two-step
 * settings, while the typed text stays local. Nothing here selects the next screen.
 */
import Vexel, {
  type ElementEvent,
  memo,
  useDeferredEffect,
  usePersistentRef,
  useStableCallback,
  useState,
  useTranslateFunction,
} from '../../../framework';
import { getActions, withGlobal } from '../../../global';
import type { TwoFaSettings } from '../../../global/types';
import type { SettingsScreens } from '../../../shared/enums';
import type { ScreenProps } from '../../common/screens/screenTable';
import EmojiIcon from '../../common/stickers/EmojiIcon';
import InputText from '../../ui/fields/InputText';
import { useFieldFocus } from '../../ui/focus/useFieldFocus';
import Spinner from '../../ui/placeholders/Spinner';
import './PasswordForm.scss';

type OwnProps = Pick<ScreenProps<SettingsScreens>, 'isActive'>;

const EMOJI_SIZE = 160;

/** Asks for the code from the e-mail, and sends it as soon as it is complete. */
const EmailCode = ({ isActive, waitingEmailCodeLength: length, isLoading, error }: OwnProps & TwoFaSettings) => {
  const translate = useTranslateFunction();
  const fieldRef = usePersistentRef<HTMLInputElement>();
  const [code, setCode] = useState('');
  useFieldFocus(fieldRef, isActive);

  // A new visit starts with an empty field and without the error of the last one.
  useDeferredEffect(() => {
    if (!isActive) return;
    setCode('');
    getActions().clearTwoFaError();
  }, [isActive]);
  // Selects the refused code, so that typing replaces it. A hidden screen leaves its field alone.
  useDeferredEffect(() => {
    if (isActive && error) fieldRef.current!.select();
  }, [isActive, error]);

  const handleInput = useStableCallback(({ currentTarget }: ElementEvent<HTMLInputElement>) => {
    // With an undefined length, slice keeps the whole text and the comparison below never matches,
    // so nothing is sent.
    const typed = currentTarget.value.trim().slice(0, length);
    if (error) getActions().clearTwoFaError();
    setCode(typed);
    // The first condition avoids sending a code twice. With a length of 6 and "123456" in the
    // field, typing a 7 is cut back to "123456", which equals the current code.
    if (typed !== code && typed.length === length) getActions().provideTwoFaEmailCode({ code: typed });
  });

  return (
    <div className="PasswordForm custom-scroll">
      <EmojiIcon emoji="💌" size={EMOJI_SIZE} />
      <InputText
        ref={fieldRef}
        label={translate('YourEmailCode')}
        value={code}
        inputMode="decimal"
        autoComplete="one-time-code"
        readOnly={isLoading}
        error={error}
        vexelExperimentControlled
        onInput={handleInput}
      />
      {isLoading && <Spinner />}
    </div>
  );
};

export default memo(withGlobal<OwnProps>((global): TwoFaSettings => global.twoFaSettings)(EmailCode));
