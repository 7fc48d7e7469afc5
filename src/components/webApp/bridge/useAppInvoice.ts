import { expectOutsideQuestion } from '../../../app/page/outsideQuestions';
import { useDeferredEffect, useStableCallback } from '../../../framework';
import { getActions, getGlobal } from '../../../global';
import { selectTabRecord } from '../../../global/selectors';
import type { PaymentState } from '../../../global/types';

export type InvoiceState = {
  /** The invoice that the page has asked for. */
  slug?: string;
  isPaymentModalOpen?: boolean;
  paymentStatus?: PaymentState['status'];
};

export function isPaying() {
  const { payment, webApp } = selectTabRecord(getGlobal());
  return payment.isPaymentModalOpen || Boolean(webApp?.slug);
}

/** Opens invoices for a page, and tells the page how each payment ended. */
export function useAppInvoice(
  { slug, isPaymentModalOpen, paymentStatus }: InvoiceState,
  isAsking: () => boolean,
  sendEvent: (eventType: string, eventData?: unknown) => void,
) {
  const finish = (finishedSlug: string, status: string) => sendEvent('invoice_closed', { slug: finishedSlug, status });

  useDeferredEffect(() => {
    if (!slug || isPaymentModalOpen || !paymentStatus) return;
    finish(slug, paymentStatus);
    getActions().setWebAppPaymentSlug({});
  }, [slug, isPaymentModalOpen, paymentStatus]);

  return useStableCallback((newSlug: string) => {
    // An open invoice must not be replaced while the user is about to
    // press a button. An invoice must not open below a question, either.
    if (isPaying() || isAsking()) {
      finish(newSlug, 'failed');
      return;
    }
    expectOutsideQuestion();
    // `openInvoice` comes first, because it resets the status of the last payment.
    getActions().openInvoice({ slug: newSlug });
    getActions().setWebAppPaymentSlug({ slug: newSlug });
  });
}
