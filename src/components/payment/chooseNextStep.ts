import type { PaymentState } from '../../global/types';
import { dropKeys } from '../../shared/collections';
import { PaymentStep } from '../../shared/enums';
import { valuesDeepEqual } from '../../shared/equality';
import type { AppPaymentRequestedInfo } from '../../shared/types';
import type { PaymentForm } from './paymentForm';
import type { PaymentProvider } from './paymentProvider';
import { buildCardData, buildRequestedInfo, findShippingOption } from './paymentRecords';

/** For what data the servers gave what the payment holds. Changed since, it would go to another place or another card. */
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
  /** The provider takes the card on a page of its own. */
  isPaymentFormUrl: boolean;
  /** Server time in seconds. */
  now: number;
};

const PASSWORD_GRACE_SECONDS = 3;

/** What still has to happen before the order can be paid: a step to go to, or something to ask the server for. */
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

/** Without the country: it follows the one that the order goes to, and nobody would know why the card is asked for again. */
export function readCard(form: PaymentForm) {
  return dropKeys(buildCardData(form), ['country']);
}
