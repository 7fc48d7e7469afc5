import '../../actions/payments/cards';
import '../../actions/payments/paying';
import '../../actions/payments/receipts';
import '../../actions/payments/wizard';

export { default as PaymentModal } from './PaymentModal';
export { default as ReceiptModal } from './ReceiptModal';
