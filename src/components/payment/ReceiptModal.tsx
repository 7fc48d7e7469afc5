/*
 * Shows the receipt of a finished payment by passing it to the same summary that the payment
 * wizard uses. The receipt comes from the current tab's payment state, and closing the modal
 * clears it there.
 */
import Vexel, { memo, useTranslateFunction } from '../../framework';
import { getActions, withGlobal } from '../../global';
import { selectTabRecord } from '../../global/selectors';
import type { PaymentState } from '../../global/types';
import Modal from '../ui/dialogs/Modal';
import Checkout from './Checkout';
import { describeAddress } from './paymentRecords';
import './ReceiptModal.scss';

type OwnProps = { isOpen: boolean };
type StateProps = Pick<PaymentState, 'receipt'>;

const ReceiptModal = ({ isOpen, receipt }: OwnProps & StateProps) => {
  const translate = useTranslateFunction();

  function renderReceipt() {
    // Without a receipt the modal has no content.
    if (!receipt) return undefined;
    // The fields not named here go to Checkout under their own names, so a new field of the
    // receipt would become a prop of it as well.
    const { photo, text, title, info, credentialsTitle, shippingMethod, totalAmount, ...prices } = receipt;
    const { shippingAddress, name, phone } = info;
    // No dispatch is passed, which makes the summary read-only.
    return (
      <Checkout
        {...prices}
        invoice={{ photo, text, title }}
        totalPrice={totalAmount}
        info={{
          paymentMethod: credentialsTitle,
          shippingAddress: shippingAddress && describeAddress(shippingAddress),
          name,
          phone,
          shippingMethod,
        }}
      />
    );
  }

  return (
    <Modal
      className="ReceiptModal"
      isOpen={isOpen}
      title={translate('PaymentReceipt')}
      hasCloseButton
      onClose={() => getActions().clearReceipt()}
    >
      {renderReceipt()}
    </Modal>
  );
};

export default memo(
  withGlobal<OwnProps>((global): StateProps => ({ receipt: selectTabRecord(global).payment.receipt }))(ReceiptModal),
);
