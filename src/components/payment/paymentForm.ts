/*
 * Holds the inputs of a payment and changes them through a reducer. Most text fields share one
 * path: a table maps the action to its field, and a helper stores the value and removes that
 * field's error. Other actions have their own cases, because they set several fields, carry other
 * types or leave the errors alone. Stored details of earlier orders are first turned into a
 * partial form, which the reducer then merges in one action. Each change returns a new object and
 * leaves the old form as it was.
 */
import { dropKeys } from '../../shared/collections';
import type { AppCountry, AppPaymentRequestedInfo } from '../../shared/types';

/** The inputs of the user during a payment. Card data only leaves this form to create a token. */
export type PaymentForm = {
  streetLine1: string;
  streetLine2: string;
  city: string;
  state: string;
  countryIso2: string;
  postCode: string;
  fullName: string;
  email: string;
  /** A plus sign followed by digits. */
  phone: string;
  /** The id of the chosen shipping option. */
  shipping: string;
  cardNumber: string;
  cardholder: string;
  expiry: string;
  cvv: string;
  /** The country's English name, which payment providers expect. */
  billingCountry: string;
  billingZip: string;
  saveInfo: boolean;
  saveCredentials: boolean;
  /** Errors by the names of the fields. */
  formErrors: Partial<Record<string, string>>;
  tipAmount: number;
  /** Empty if a new card is used. */
  savedCredentialId: string;
};

/**
 * A new text field needs just an entry here: the action type is derived from the keys, and the
 * reducer's default case finds the field. The satisfies check rejects names that aren't fields of
 * the form.
 */
const FIELDS_BY_ACTION = {
  changeAddress1: 'streetLine1',
  changeAddress2: 'streetLine2',
  changeCity: 'city',
  changeState: 'state',
  changePostCode: 'postCode',
  changeFullName: 'fullName',
  changeEmail: 'email',
  changePhone: 'phone',
  changeCardNumber: 'cardNumber',
  changeCardholder: 'cardholder',
  changeExpiryDate: 'expiry',
  changeCvvCode: 'cvv',
  changeBillingCountry: 'billingCountry',
  changeBillingZip: 'billingZip',
} as const satisfies Record<string, keyof PaymentForm>;

type FieldAction = keyof typeof FIELDS_BY_ACTION;

export type PaymentFormAction =
  | { type: FieldAction | 'changeShipping' | 'changeSavedCredentialId'; payload: string }
  | { type: 'changeCountry'; payload: Pick<AppCountry, 'iso2' | 'defaultName'> }
  | { type: 'changeSaveInfo' | 'changeSaveCredentials'; payload: boolean }
  | { type: 'updateUserInfo'; payload: Partial<PaymentForm> & { country?: string } }
  | { type: 'setFormErrors'; payload: PaymentForm['formErrors'] }
  | { type: 'setTipAmount'; payload: number };

export type PaymentFormDispatch = (action: PaymentFormAction) => void;

/**
 * Tests also use this object as a base, so it must not be modified. The reducer copies it instead.
 */
export const EMPTY_PAYMENT_FORM: PaymentForm = {
  streetLine1: '',
  streetLine2: '',
  city: '',
  state: '',
  countryIso2: '',
  postCode: '',
  fullName: '',
  email: '',
  phone: '',
  shipping: '',
  cardNumber: '',
  cardholder: '',
  expiry: '',
  cvv: '',
  billingCountry: '',
  billingZip: '',
  saveInfo: true,
  saveCredentials: false,
  formErrors: {},
  tipAmount: 0,
  savedCredentialId: '',
};

export function reducePaymentForm(form: PaymentForm, action: PaymentFormAction): PaymentForm {
  switch (action.type) {
    case 'changeCountry': {
      const { iso2, defaultName } = action.payload;
      // The shipping country also becomes the billing country, by its English name. Only the error
      // of countryIso2 is removed.
      return changeField({ ...form, billingCountry: defaultName }, 'countryIso2', iso2);
    }
    case 'changeShipping':
      return { ...form, shipping: action.payload };
    case 'changeSaveInfo':
      return { ...form, saveInfo: action.payload };
    case 'changeSaveCredentials':
      return { ...form, saveCredentials: action.payload };
    case 'changeSavedCredentialId':
      return { ...form, savedCredentialId: action.payload };
    case 'updateUserInfo': {
      // The form has no field named country, so it is taken out here and stored as the billing
      // country. If it is missing or empty, the spread adds nothing and the earlier billing
      // country stays.
      const { country, ...fields } = action.payload;
      return { ...form, ...fields, ...(country && { billingCountry: country }) };
    }
    case 'setFormErrors':
      // New errors are added to the present ones. An empty object therefore clears nothing; an
      // error goes away when its field is changed.
      return { ...form, formErrors: { ...form.formErrors, ...action.payload } };
    case 'setTipAmount':
      return { ...form, tipAmount: action.payload };
    default:
      // The lookup also covers an unknown action at runtime, for which the same form object is
      // returned.
      return action.type in FIELDS_BY_ACTION ? changeField(form, FIELDS_BY_ACTION[action.type], action.payload) : form;
  }
}

function changeField(form: PaymentForm, field: keyof PaymentForm, value: string): PaymentForm {
  return { ...form, [field]: value, formErrors: dropKeys(form.formErrors, [field]) };
}

/** Turns the stored details of earlier orders into inputs of the form. */
export function readSavedInfo(
  { name = '', phone = '', email = '', shippingAddress }: AppPaymentRequestedInfo,
  countries: readonly AppCountry[],
): Partial<PaymentForm> & { country?: string } {
  // Without an address, or with a country that isn't in the list, this is undefined. The whole
  // address is then left out below, so that no city is filled in without its country.
  const country = countries.find(({ iso2 }) => iso2 === shippingAddress?.countryIso2);
  return {
    fullName: name,
    phone: phone && !phone.startsWith('+') ? `+${phone}` : phone,
    email,
    ...(country && { country: country.defaultName, ...shippingAddress }),
  };
}
