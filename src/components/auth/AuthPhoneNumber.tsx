import logoUrl from '../../assets/pictures/logo.svg';
import Vexel, {
  BROWSER_IS_SAFARI,
  type ElementEvent,
  HAS_COARSE_POINTER,
  queueMeasureTask,
  useDeferredEffect,
  useMemo,
  usePersistentRef,
  useStableCallback,
  useState,
  useTranslateFunction,
} from '../../framework';
import { getActions, withGlobal } from '../../global';
import type { GlobalState } from '../../global/types';
import { formatPhoneNumber, getCountriesByIso2, getCountryFromPhoneNumber } from '../../shared/formats/phoneNumbers';
import { translateNumbered } from '../../shared/translateFunction';
import type { AppCountry } from '../../shared/types';
import Button from '../ui/Button';
import Checkbox from '../ui/choices/Checkbox';
import InputText from '../ui/fields/InputText';
import { countDigits, showNumber } from '../ui/fields/phoneNumberInput';
import Loading from '../ui/placeholders/Loading';
import AuthForm from './AuthForm';
import CountryCodeInput from './CountryCodeInput';
import LanguageOffer from './LanguageOffer';
import { preloadNextScreens } from './preloadNextScreens';
import { useIsOffline } from './useIsOffline';

type StateProps = Pick<
  GlobalState,
  | 'connectionState'
  | 'authState'
  | 'authPhoneNumber'
  | 'authIsLoading'
  | 'authIsLoadingQrCode'
  | 'authError'
  | 'authRememberMe'
  | 'authNearestCountry'
> & { language: string; phoneCodes: AppCountry[] };

type PhoneNumber = {
  country?: AppCountry;
  /** The number without the calling code, or the whole number if the country is unknown. */
  numberPart: string;
  /**
   * The user has deleted the space after the calling code. It
   * must not be added again, or the code could never be deleted.
   */
  isBlankDeleted?: boolean;
};

const MIN_DIGITS = 7;

const AuthPhoneNumber = ({
  connectionState,
  authState,
  authPhoneNumber,
  authIsLoading,
  authIsLoadingQrCode,
  authError,
  authRememberMe,
  authNearestCountry,
  language,
  phoneCodes,
}: StateProps) => {
  const { setAuthPhoneNumber, setAuthRememberMe, loadNearestCountry, loadCountryList, clearAuthError, goToAuthQrCode } =
    getActions();
  const translate = useTranslateFunction();
  const inputRef = usePersistentRef<HTMLInputElement>();
  const isPastingRef = usePersistentRef(false);
  const [typed, setTyped] = useState<PhoneNumber | undefined>(undefined);

  const isConnected = connectionState === 'connectionStateReady';
  const isOffline = useIsOffline(isConnected);
  const phoneNumber = useMemo((): PhoneNumber => {
    if (typed) return readAgain(typed, phoneCodes);
    // When the user returns from the next screen, the number is shown for correction.
    if (authPhoneNumber) return readNumber(authPhoneNumber, phoneCodes);
    return {
      country: authNearestCountry ? getCountriesByIso2(phoneCodes, authNearestCountry).at(0) : undefined,
      numberPart: '',
    };
  }, [typed, phoneCodes, authPhoneNumber, authNearestCountry]);
  const { country } = phoneNumber;
  const fullNumber = joinNumber(phoneNumber);

  useDeferredEffect(() => {
    if (isConnected && !authNearestCountry) loadNearestCountry();
  }, [isConnected, authNearestCountry]);

  useDeferredEffect(() => {
    if (isConnected) loadCountryList({ langCode: language });
  }, [isConnected, language]);

  // On a slow line, these files would delay the connection, and there is no next screen without it.
  const shouldPreload = Boolean(typed && authState);
  useDeferredEffect(() => {
    if (shouldPreload) preloadNextScreens();
  }, [shouldPreload]);

  useDeferredEffect(() => {
    if (!HAS_COARSE_POINTER) inputRef.current!.focus();
  }, [country?.iso2, country?.countryCode]);

  const handleInput = useStableCallback(({ currentTarget: input }: ElementEvent<HTMLInputElement>) => {
    if (authError) clearAuthError();

    // Digits that were typed before the calling code are moved to the end of the number.
    if (country && input.value.endsWith(fullNumber)) {
      input.value = fullNumber + input.value.slice(0, -fullNumber.length);
    }
    // Safari's autofill leaves out the calling code.
    const isAutofill =
      BROWSER_IS_SAFARI && country && !isPastingRef.current && input.value.length > fullNumber.length + 1;
    const text = isAutofill ? `+${country.countryCode} ${input.value}` : input.value;
    const next = readNumber(text, phoneCodes, country);
    setTyped(next);
    showNumber(input, joinNumber(next));
  });

  const handlePaste = useStableCallback(() => {
    isPastingRef.current = true;
    queueMeasureTask(() => {
      isPastingRef.current = false;
    });
  });

  const handleCountryChange = useStableCallback((chosen: AppCountry) => {
    setTyped({ country: chosen, numberPart: '' });
  });

  const handleSubmit = useStableCallback((event: SubmitEvent) => {
    event.preventDefault();
    const { value } = inputRef.current!;
    if (authState && !authIsLoading && isComplete(value)) setAuthPhoneNumber({ phoneNumber: value });
  });

  return (
    <AuthForm id="auth-phone-number-form">
      <img id="logo" src={logoUrl} alt="" draggable={false} />
      <h1>Parlevox</h1>
      <p className="note">{translate('StartText')}</p>
      <form className="form" onSubmit={handleSubmit}>
        <CountryCodeInput
          id="sign-in-phone-code"
          value={country}
          isLoading={!authNearestCountry && !country}
          onChange={handleCountryChange}
        />
        <InputText
          ref={inputRef}
          id="sign-in-phone-number"
          label={translate('Login.PhonePlaceholder')}
          value={fullNumber}
          error={authError && translateNumbered(translate, authError)}
          inputMode="tel"
          autoComplete="tel"
          onFocus={moveCaretToEnd}
          onInput={handleInput}
          onPaste={BROWSER_IS_SAFARI ? handlePaste : undefined}
        />
        <Checkbox
          id="sign-in-keep-session"
          label={translate('Keep me signed in')}
          checked={Boolean(authRememberMe)}
          onCheck={setAuthRememberMe}
        />
        {isComplete(fullNumber) &&
          (authState ? (
            <Button type="submit" ripple isLoading={authIsLoading}>
              {translate('Login.Next')}
            </Button>
          ) : (
            <Loading />
          ))}
        {isOffline && <p role="status">{translate('WaitingForNetwork')}</p>}
        {authState && (
          <Button isText ripple isLoading={authIsLoadingQrCode} onClick={() => goToAuthQrCode()}>
            {translate('Login.QR.Login')}
          </Button>
        )}
        <LanguageOffer />
      </form>
    </AuthForm>
  );
};

/** Reads the typed number again, because the list of countries may load later, and again for another language. */
function readAgain(typed: PhoneNumber, phoneCodes: AppCountry[]): PhoneNumber {
  const { country, numberPart } = typed;
  if (!country) return readNumber(numberPart, phoneCodes);
  const isSame = ({ iso2, countryCode }: AppCountry) => iso2 === country.iso2 && countryCode === country.countryCode;
  return { ...typed, country: phoneCodes.find(isSame) ?? country };
}

function joinNumber({ country, numberPart, isBlankDeleted }: PhoneNumber) {
  return country ? `+${country.countryCode}${isBlankDeleted ? '' : ' '}${numberPart}` : numberPart;
}

/** Finds the country from the digits, and groups the digits as usual there. */
function readNumber(text: string, phoneCodes: AppCountry[], current?: AppCountry): PhoneNumber {
  if (!text) return { country: current, numberPart: '' };

  // If a number with its own calling code was pasted behind the old code, only the pasted one counts.
  const number = text.slice(Math.max(0, text.lastIndexOf('+')));
  const detected = getCountryFromPhoneNumber(phoneCodes, number);
  const country = current && detected?.iso2 === current.iso2 ? current : detected;
  return {
    country,
    numberPart: formatPhoneNumber(number, country),
    isBlankDeleted: number === `+${country?.countryCode}`,
  };
}

/** The Tab key selects the whole text, and the next digit would replace the calling code. */
function moveCaretToEnd({ currentTarget: input }: ElementEvent<HTMLInputElement>) {
  input.setSelectionRange(input.value.length, input.value.length);
}

function isComplete(number: string) {
  return countDigits(number) >= MIN_DIGITS;
}

export default withGlobal(
  ({
    connectionState,
    authState,
    authPhoneNumber,
    authIsLoading,
    authIsLoadingQrCode,
    authError,
    authRememberMe,
    authNearestCountry,
    settings,
    countryList,
  }): StateProps => ({
    connectionState,
    authState,
    authPhoneNumber,
    authIsLoading,
    authIsLoadingQrCode,
    authError,
    authRememberMe,
    authNearestCountry,
    language: settings.byKey.language,
    phoneCodes: countryList.phoneCodes,
  }),
)(AuthPhoneNumber);
