import type { PaymentServices, ServerProfile } from '../api/kordex';

/** A setting of the build, like the servers themselves. */
export function getPaymentServices(): PaymentServices {
  return (__SERVER_PROFILE__ as ServerProfile).paymentServices;
}
