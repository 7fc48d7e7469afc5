/*
 * Renders the inputs for a new card and sends their changes to the payment form. The handlers for
 * the number, name, expiry date and CVV first correct the text in the element and then dispatch
 * what it shows, so that the state and the field agree even between renders. The name, country and
 * postal code only appear if they are needed. All values come from the form in the props; the only
 * thing kept here is the last shown expiry date.
 */
import Vexel, {
  type ElementEvent,
  memo,
  usePersistentRef,
  useStableCallback,
  useTranslateFunction,
} from '../../../framework';
import type { AppCountry } from '../../../shared/types';
import Checkbox from '../../ui/choices/Checkbox';
import InputText from '../../ui/fields/InputText';
import { showNumber } from '../../ui/fields/phoneNumberInput';
import { formatCardExpiry } from '../cardRules';
import type { PaymentForm, PaymentFormDispatch } from '../paymentForm';
import CardInput from './CardInput';
import CountrySelect from './CountrySelect';
import './PaymentInfo.scss';

type OwnProps = {
  form: PaymentForm;
  dispatch: PaymentFormDispatch;
  /**
   * If false, the checkbox is disabled and a different note is shown below it.
   */
  canSave: boolean;
  needCardholderName?: boolean;
  needCountry?: boolean;
  needZip?: boolean;
  countries: readonly AppCountry[];
};

type FieldEvent = ElementEvent<HTMLInputElement>;

/**
 * Two digits for the month, a slash and two digits for the year.
 */
const MAX_EXPIRY_LENGTH = 5;
const MAX_CVV_LENGTH = 3;
const MAX_ZIP_LENGTH = 12;

/** The form for a new card. */
const PaymentInfo = ({ form, dispatch, canSave, needCardholderName, needCountry, needZip, countries }: OwnProps) => {
  const translate = useTranslateFunction();
  const { cardNumber, cardholder, expiry, cvv, billingCountry, billingZip, saveCredentials, formErrors } = form;
  // Holds the expiry date as the handler last left it. The prop can lag behind during quick
  // typing, and the formatter needs the true previous text to notice a deleted slash.
  const shownExpiryRef = usePersistentRef(expiry);

  // The fields format their text at once, because the next key may be pressed before the next render.
  const handleCardholder = useStableCallback(({ currentTarget }: FieldEvent) => {
    // The selection must be read before the value is set, because setting a changed value moves
    // the caret to the end. Without this, correcting a letter in the middle would make the caret
    // jump.
    const { value, selectionStart, selectionEnd } = currentTarget;
    currentTarget.value = value.toUpperCase();
    currentTarget.setSelectionRange(selectionStart, selectionEnd);
    dispatch({ type: 'changeCardholder', payload: currentTarget.value });
  });
  const handleExpiry = useStableCallback(({ currentTarget }: FieldEvent) => {
    // The reference still holds the text from before this input here and is updated afterwards.
    // Typing "0539" shows "0", "05/", "05/3" and "05/39". Deleting the slash of "05/" leaves "05",
    // and a following "2" gives "05/2".
    showNumber(currentTarget, formatCardExpiry(currentTarget.value, shownExpiryRef.current));
    shownExpiryRef.current = currentTarget.value;
    dispatch({ type: 'changeExpiryDate', payload: currentTarget.value });
  });
  const handleCvv = useStableCallback(({ currentTarget }: FieldEvent) => {
    // Letters are removed before the dispatch, so "1x23" is stored as "123".
    showNumber(currentTarget, currentTarget.value.replace(/\D/g, ''));
    dispatch({ type: 'changeCvvCode', payload: currentTarget.value });
  });
  // The text isn't reduced to digits, since postal codes can contain letters.
  const handleZip = useStableCallback(({ currentTarget }: FieldEvent) =>
    dispatch({ type: 'changeBillingZip', payload: currentTarget.value }),
  );
  // Stores the English name, which is also the key by which the select below finds its current
  // value. Both must stay the same, or the chosen country wouldn't be shown as selected.
  const handleCountry = useStableCallback(({ defaultName }: AppCountry) =>
    dispatch({ type: 'changeBillingCountry', payload: defaultName }),
  );
  const handleSaving = useStableCallback((isChecked: boolean) =>
    dispatch({ type: 'changeSaveCredentials', payload: isChecked }),
  );

  // The checkbox looks unchecked while saving isn't possible, even if saveCredentials is true. The
  // value in the form isn't changed by this, so code that uses it can't take it from the look of
  // the checkbox.
  return (
    <div className="PaymentInfo">
      <h5>{translate('PaymentCardTitle')}</h5>
      <CardInput value={cardNumber} error={formErrors.cardNumber} dispatch={dispatch} />
      {needCardholderName && (
        <InputText
          id="cardholder"
          label={translate('Checkout.NewCard.CardholderNamePlaceholder')}
          value={cardholder}
          error={formErrors.cardholder}
          autoComplete="cc-name"
          onInput={handleCardholder}
        />
      )}
      <div className="field-pair">
        <InputText
          id="card-expiry"
          label={translate('PaymentCardExpireDate')}
          value={expiry}
          error={formErrors.expiry}
          inputMode="numeric"
          autoComplete="cc-exp"
          maxLength={MAX_EXPIRY_LENGTH}
          onInput={handleExpiry}
        />
        <InputText
          id="card-cvv"
          label={translate('lng_payments_card_cvc')}
          value={cvv}
          error={formErrors.cvv}
          inputMode="numeric"
          autoComplete="cc-csc"
          maxLength={MAX_CVV_LENGTH}
          onInput={handleCvv}
        />
      </div>
      {(needCountry || needZip) && <h5>{translate('PaymentBillingAddress')}</h5>}
      {needCountry && (
        <CountrySelect
          id="billing-country"
          countries={countries}
          valueKey="defaultName"
          value={billingCountry}
          error={formErrors.billingCountry}
          autoComplete="billing country-name"
          onChoose={handleCountry}
        />
      )}
      {needZip && (
        <InputText
          id="billing-zip"
          label={translate('PaymentShippingZipPlaceholder')}
          value={billingZip}
          error={formErrors.billingZip}
          autoComplete="billing postal-code"
          maxLength={MAX_ZIP_LENGTH}
          onInput={handleZip}
        />
      )}
      <Checkbox
        label={translate('PaymentCardSavePaymentInformation')}
        checked={canSave && saveCredentials}
        disabled={!canSave}
        onCheck={handleSaving}
      />
      <p className="note">{translate(canSave ? 'Checkout.NewCard.SaveInfoHelp' : 'Checkout.2FA.Text')}</p>
    </div>
  );
};

export default memo(PaymentInfo);
