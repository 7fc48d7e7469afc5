/**
 * Translates an error of the payment provider into the form field to correct and a message for it.
 * Several codes lead to the same field through a lookup table.
 */
export type CardError = {
  message: string;
  code?: string;
  param?: string;
};

const CARD_NUMBER = { field: 'cardNumber', message: 'Incorrect card number' };
const EXPIRY_YEAR = { field: 'expiry', message: 'Incorrect year' };
const EXPIRY_MONTH = { field: 'expiry', message: 'Incorrect month' };
const SECURITY_CODE = { field: 'cvv', message: 'Incorrect CVV' };

const FIELD_ERRORS = new Map([
  ['missing_payment_information', CARD_NUMBER],
  ['invalid_number', CARD_NUMBER],
  ['number', CARD_NUMBER],
  ['exp_year', EXPIRY_YEAR],
  ['invalid_expiry_year', EXPIRY_YEAR],
  ['exp_month', EXPIRY_MONTH],
  ['invalid_expiry_month', EXPIRY_MONTH],
  ['cvc', SECURITY_CODE],
  ['invalid_cvc', SECURITY_CODE],
]);

/** Finds the field that the user has to correct for an error of the payment provider. */
export function mapCardError({ message, code, param }: CardError) {
  // `param` wins over `code`. For an unlisted error, field and message stay undefined, and only
  // the provider's own text is left as the description.
  const fieldError = FIELD_ERRORS.get(param || code || '');
  return { field: fieldError?.field, message: fieldError?.message, description: message };
}
