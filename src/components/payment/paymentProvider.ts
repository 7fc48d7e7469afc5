import { toOutsideAddress } from '../../app/links/toOutsideAddress';
import { getPaymentServices } from '../../app/paymentServices';
import type { PaymentState } from '../../global/types';

export type PaymentProvider = 'stripe' | 'smartglocal';

/**
 * Returns the provider that processes the card. The result is undefined
 * for unknown providers, and if data for the request is missing.
 */
export function findPaymentProvider({ nativeProvider, nativeParams, url }: PaymentState): PaymentProvider | undefined {
  if (!nativeProvider) return isSmartGlocalPage(url) ? 'smartglocal' : undefined;
  if (nativeProvider === 'stripe' && nativeParams?.publishableKey) return 'stripe';
  if (nativeProvider === 'smartglocal' && nativeParams?.publicToken) return 'smartglocal';
  return undefined;
}

/** The whole host name is compared, because other addresses could start with the same letters. */
function isSmartGlocalPage(url: string | undefined) {
  const address = toOutsideAddress(url);
  if (!address) return false;

  const { origin, pathname } = new URL(address);
  const page = new URL(getPaymentServices().smartGlocalPage);
  return origin === page.origin && pathname.startsWith(page.pathname);
}
