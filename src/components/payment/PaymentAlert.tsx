/*
 * Shows a modal with a title, the caller's text and a single OK button. It keeps no state: the
 * button, Enter and the modal's own closing all call onClose, so the caller has to change isOpen
 * there.
 */
import Vexel, { useTranslateFunction, type VexelNode } from '../../framework';
import AnswerButton from '../ui/dialogs/AnswerButton';
import Modal from '../ui/dialogs/Modal';

type OwnProps = { isOpen: boolean; title: string; onClose: () => void; children: VexelNode };

/** Explains why a payment isn't possible. */
const PaymentAlert = ({ isOpen, title, onClose, children }: OwnProps) => {
  const translate = useTranslateFunction();

  return (
    <Modal isOpen={isOpen} className="error" title={title} onClose={onClose} onEnter={onClose}>
      <p>{children}</p>
      <div className="dialog-buttons mt-2">
        <AnswerButton onClick={onClose}>{translate('OK')}</AnswerButton>
      </div>
    </Modal>
  );
};

export default PaymentAlert;
