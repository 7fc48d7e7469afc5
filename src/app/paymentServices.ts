import type { PaymentServices, ServerProfile } from '../api/kordex';

/** The payment services are part of the build's server profile. */
export function getPaymentServices(): PaymentServices {
  return (__SERVER_PROFILE__ as ServerProfile).paymentServices;
}
