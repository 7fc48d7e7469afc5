import { toOutsideAddress } from '../../app/links/toOutsideAddress';
import { getPaymentServices } from '../../app/paymentServices';
import type { PaymentState } from '../../global/types';

export type PaymentProvider = 'stripe' | 'smartglocal';

/** Who takes the card. Nothing for a provider that we don't know, and for one that lacks what it needs to be asked. */
export function findPaymentProvider({ nativeProvider, nativeParams, url }: PaymentState): PaymentProvider | undefined {
  if (!nativeProvider) return isSmartGlocalPage(url) ? 'smartglocal' : undefined;
  if (nativeProvider === 'stripe' && nativeParams?.publishableKey) return 'stripe';
  if (nativeProvider === 'smartglocal' && nativeParams?.publicToken) return 'smartglocal';
  return undefined;
}

/** The address of a stranger can begin with the same letters. */
function isSmartGlocalPage(url: string | undefined) {
  const address = toOutsideAddress(url);
  if (!address) return false;

  const { origin, pathname } = new URL(address);
  const page = new URL(getPaymentServices().smartGlocalPage);
  return origin === page.origin && pathname.startsWith(page.pathname);
}
