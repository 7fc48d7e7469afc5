import type { PaymentStep } from '../../../shared/enums';
import type {
  AppPaymentForm,
  AppPaymentInvoice,
  AppPaymentReceipt,
  AppShippingOption,
  AppTemporaryPassword,
  AppWebDocument,
} from '../../../shared/types';

export type InputInvoice = { isExtendedMedia?: boolean } & (
  | { chatId: string; messageId: number; slug?: undefined }
  | { slug: string; chatId?: undefined; messageId?: undefined }
);

export interface PaymentError {
  message?: string;
  field?: string;
  description?: string;
}

export type PaymentStatus = 'cancelled' | 'pending' | 'paid' | 'failed';

export interface PaymentState extends Partial<AppPaymentForm> {
  inputInvoice?: InputInvoice;
  isPaymentModalOpen?: boolean;
  /** The invoice is for hidden media of a message. */
  isExtendedMedia?: boolean;
  status?: PaymentStatus;
  /** The request that is running. No other request starts until it has ended. */
  runningRequest?: 'orderInfo' | 'card' | 'password' | 'payment';
  step?: PaymentStep;
  invoice?: AppPaymentInvoice;
  /** The server has accepted the delivery details. `requestId` may still be empty. */
  isOrderInfoChecked?: boolean;
  requestId?: string;
  shippingOptions?: AppShippingOption[];
  stripeCredentials?: { type: string; id: string };
  smartGlocalCredentials?: { type: string; token: string };
  temporaryPassword?: AppTemporaryPassword;
  confirmPaymentUrl?: string;
  receipt?: AppPaymentReceipt & { photo?: AppWebDocument; text?: string; title?: string };
  error?: PaymentError;
}

export interface PaymentsTabState {
  payment: PaymentState;
}
