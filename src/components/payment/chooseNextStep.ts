import type { PaymentState } from '../../global/types';
import { dropKeys } from '../../shared/collections';
import { PaymentStep } from '../../shared/enums';
import { valuesDeepEqual } from '../../shared/equality';
import type { AppPaymentRequestedInfo } from '../../shared/types';
import type { PaymentForm } from './paymentForm';
import type { PaymentProvider } from './paymentProvider';
import { buildCardData, buildRequestedInfo, findShippingOption } from './paymentRecords';

/**
 * The inputs for which the servers have sent shipping options and a card
 * token. If the user changes an input afterwards, it must be checked again.
 */
export type CheckedData = {
  orderInfo?: AppPaymentRequestedInfo;
  card?: CardText;
};

type CardText = ReturnType<typeof readCard>;

type Facts = {
  payment: PaymentState;
  form: PaymentForm;
  checked: CheckedData;
  provider: PaymentProvider;
  /** The provider has its own page for the card. */
  isPaymentFormUrl: boolean;
  /** Server time in seconds. */
  now: number;
};

const PASSWORD_GRACE_SECONDS = 3;

/** Returns what is still missing before the order can be paid: the next step, or a request to the server. */
export function chooseNextStep(facts: Facts): PaymentStep | 'checkOrderInfo' | 'pay' {
  const { payment, form, checked, isPaymentFormUrl } = facts;
  const { invoiceContainer, shippingOptions } = payment;

  const orderInfo = buildRequestedInfo(form, invoiceContainer);
  const isOrderInfoChecked = payment.isOrderInfoChecked && valuesDeepEqual(orderInfo, checked.orderInfo);
  if (!isOrderInfoChecked && hasText(orderInfo)) return 'checkOrderInfo';

  if (!isPaymentFormUrl) {
    if (form.savedCredentialId) {
      if (!isPasswordFresh(facts)) return PaymentStep.ConfirmPassword;
    } else if (!hasCardToken(facts)) {
      return PaymentStep.PaymentInfo;
    }
  }

  const { isShippingAddressRequested, isEmailRequested, isPhoneRequested, isNameRequested } = invoiceContainer ?? {};
  const isInfoMissing =
    (isShippingAddressRequested && !isOrderInfoChecked) ||
    (isEmailRequested && !form.email) ||
    (isPhoneRequested && !form.phone) ||
    (isNameRequested && !form.fullName);
  if (isInfoMissing) return PaymentStep.ShippingInfo;
  if (shippingOptions?.length && !findShippingOption(form, payment)) return PaymentStep.Shipping;

  return isPaymentFormUrl ? PaymentStep.ConfirmPayment : 'pay';
}

function hasText({ shippingAddress, ...fields }: AppPaymentRequestedInfo) {
  return [...Object.values(fields), ...Object.values(shippingAddress ?? {})].some(Boolean);
}

function isPasswordFresh({ payment: { temporaryPassword }, now }: Facts) {
  return Boolean(temporaryPassword && temporaryPassword.validUntil > now - PASSWORD_GRACE_SECONDS);
}

function hasCardToken({ payment: { stripeCredentials, smartGlocalCredentials }, form, checked, provider }: Facts) {
  const token = provider === 'stripe' ? stripeCredentials : smartGlocalCredentials;
  return Boolean(token) && valuesDeepEqual(readCard(form), checked.card);
}

/**
 * Returns the card data to compare. The country is left out, because it also changes with
 * the shipping address. The user wouldn't understand why the card must be entered again.
 */
export function readCard(form: PaymentForm) {
  return dropKeys(buildCardData(form), ['country']);
}
