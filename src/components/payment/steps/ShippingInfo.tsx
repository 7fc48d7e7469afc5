/*
 * Renders the inputs for the address and the recipient, as far as the invoice needs them, and a
 * checkbox for saving them. The values and errors come from `form`, and each edit goes back
 * through `dispatch`, so nothing typed is stored here. `renderField` ties a text input to its
 * value, error and handler by one shared name. The country and the checkbox have their own
 * handlers, because their payloads aren't plain strings.
 */
import Vexel, {
  type ElementEvent,
  memo,
  useMemo,
  usePersistentRef,
  useStableCallback,
  useTranslateFunction,
} from '../../../framework';
import type { AppCountry } from '../../../shared/types';
import Checkbox from '../../ui/choices/Checkbox';
import InputText from '../../ui/fields/InputText';
import { showNumber } from '../../ui/fields/phoneNumberInput';
import { useFieldFocus } from '../../ui/focus/useFieldFocus';
import type { PaymentForm, PaymentFormAction, PaymentFormDispatch } from '../paymentForm';
import CountrySelect from './CountrySelect';
import './PaymentInfo.scss';

type OwnProps = {
  form: PaymentForm;
  dispatch: PaymentFormDispatch;
  countries: readonly AppCountry[];
  needAddress: boolean;
  needEmail: boolean;
  needPhone: boolean;
  needName: boolean;
};

type FieldEvent = ElementEvent<HTMLInputElement>;
/**
 * Narrows the actions to those with a string payload. This way the compiler rejects
 * `handle('changeCountry')`, whose payload is a whole country.
 */
type TextAction = Extract<PaymentFormAction, { payload: string }>['type'];

/** The form for the recipient and the address. */
const ShippingInfo = ({ form, dispatch, countries, needAddress, needEmail, needPhone, needName }: OwnProps) => {
  const translate = useTranslateFunction();
  const { formErrors } = form;
  const firstFieldRef = usePersistentRef<HTMLInputElement>();
  useFieldFocus(firstFieldRef);
  // Follows the order in which the groups appear below, so that the focus goes to the topmost
  // visible input. With only an email and a phone needed, it is `email`. If nothing is needed, it
  // is `phone`, which isn't rendered then, and the ref is attached to no input.
  const firstField = needAddress ? 'streetLine1' : needName ? 'fullName' : needEmail ? 'email' : 'phone';

  // Built once per `dispatch`, so the inputs get the same handlers on each render. The keys must
  // equal the field names in `form` and `formErrors`, because `renderField` looks up all three
  // with them.
  const handlers = useMemo(() => {
    const handle =
      (type: TextAction) =>
      ({ currentTarget }: FieldEvent) =>
        void dispatch({ type, payload: currentTarget.value });
    return {
      streetLine1: handle('changeAddress1'),
      streetLine2: handle('changeAddress2'),
      city: handle('changeCity'),
      state: handle('changeState'),
      postCode: handle('changePostCode'),
      fullName: handle('changeFullName'),
      email: handle('changeEmail'),
      phone: ({ currentTarget }: FieldEvent) => {
        // Everything but digits is dropped and one plus sign is put in front, so "1 (555) 01" is
        // passed on as "+155501". This has to happen before the dispatch, which reads the input
        // again to store the text that is shown there.
        showNumber(currentTarget, `+${currentTarget.value.replace(/\D/g, '')}`);
        dispatch({ type: 'changePhone', payload: currentTarget.value });
      },
    };
  }, [dispatch]);

  const handleCountry = useStableCallback((country: AppCountry) =>
    dispatch({ type: 'changeCountry', payload: country }),
  );
  const handleSaving = useStableCallback((isChecked: boolean) =>
    dispatch({ type: 'changeSaveInfo', payload: isChecked }),
  );

  function renderField(
    name: keyof typeof handlers,
    labelKey: string,
    autoComplete: string,
    inputMode?: 'email' | 'tel',
  ) {
    // The ref goes to a single input. If other fields received it too, they would compete for the
    // same `firstFieldRef`.
    return (
      <InputText
        ref={name === firstField ? firstFieldRef : undefined}
        id={`shipping-${name}`}
        label={translate(labelKey)}
        value={form[name]}
        error={formErrors[name]}
        inputMode={inputMode}
        autoComplete={autoComplete}
        onInput={handlers[name]}
      />
    );
  }

  return (
    <div className="ShippingInfo">
      {needAddress && (
        <>
          <h5>{translate('PaymentShippingAddress')}</h5>
          {renderField('streetLine1', 'PaymentShippingAddress1Placeholder', 'shipping address-line1')}
          {renderField('streetLine2', 'PaymentShippingAddress2Placeholder', 'shipping address-line2')}
          {renderField('city', 'PaymentShippingCityPlaceholder', 'shipping address-level2')}
          {renderField('state', 'PaymentShippingStatePlaceholder', 'shipping address-level1')}
          <CountrySelect
            id="shipping-country"
            countries={countries}
            valueKey="iso2"
            value={form.countryIso2}
            error={formErrors.countryIso2}
            autoComplete="shipping country"
            onChoose={handleCountry}
          />
          {renderField('postCode', 'PaymentShippingZipPlaceholder', 'shipping postal-code')}
        </>
      )}
      {(needName || needEmail || needPhone) && <h5>{translate('PaymentShippingReceiver')}</h5>}
      {needName && renderField('fullName', 'PaymentShippingName', 'shipping name')}
      {needEmail && renderField('email', 'PaymentShippingEmailPlaceholder', 'shipping email', 'email')}
      {needPhone && renderField('phone', 'PaymentShippingPhoneNumber', 'shipping tel', 'tel')}
      <Checkbox
        label={translate('PaymentShippingSave')}
        subLabel={translate('PaymentShippingSaveInfo')}
        checked={form.saveInfo}
        onCheck={handleSaving}
      />
    </div>
  );
};

export default memo(ShippingInfo);
