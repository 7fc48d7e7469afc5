import { getReadableErrorText } from '../../app/errors/apiErrorTexts';
import Vexel, { memo, useStableCallback, useState, useTranslateFunction } from '../../framework';
import { getActions, getGlobal, withGlobal } from '../../global';
import { selectTabRecord } from '../../global/selectors';
import type { AppDialog, ErrorDialog } from '../../global/types';
import { renderText } from '../common/helpers/renderText';
import AnswerButton from '../ui/dialogs/AnswerButton';
import Modal, { type ModalProps } from '../ui/dialogs/Modal';
import ContactRequest from './ContactRequest';
import InviteDialog from './InviteDialog';

type StateProps = { dialogs: AppDialog[] };
/** Props that all dialogs pass on to their modal. */
export type DialogProps = Pick<ModalProps, 'isOpen' | 'onCloseAnimationEnd'> & { onClose: () => void };

/** Shows the last dialog of the list. When it has closed, the one before it appears. */
const Dialogs = ({ dialogs }: StateProps) => {
  // The closing dialog has already been removed from the list. A dialog
  // that is added while it fades out, such as an error, appears after it.
  const [closing, setClosing] = useState<AppDialog>();
  const dialog = closing ?? dialogs.at(-1);

  const close = useStableCallback(() => {
    // On a busy page, another press or dialog can come before the next render. Only the visible dialog may be closed.
    if (selectTabRecord(getGlobal()).dialogs.at(-1) !== dialog) return;
    setClosing(dialog);
    getActions().dismissDialog();
  });
  const modalProps = { isOpen: !closing, onClose: close, onCloseAnimationEnd: () => setClosing(undefined) };

  if (!dialog) return undefined;
  if ('hash' in dialog) return <InviteDialog invite={dialog} {...modalProps} />;
  if ('phoneNumber' in dialog) return <ContactRequest contact={dialog} {...modalProps} />;
  return <ErrorMessage error={dialog} {...modalProps} />;
};

const ErrorMessage = ({ error, onClose, ...modalProps }: DialogProps & { error: ErrorDialog }) => {
  const translate = useTranslateFunction();
  const { message, hasErrorKey } = error;

  return (
    <Modal
      {...modalProps}
      className="error"
      title={translate(getErrorTitle(error))}
      onClose={onClose}
      onEnter={onClose}
    >
      {hasErrorKey ? getReadableErrorText(error) : renderText(message, ['simple_markdown', 'emoji', 'br'])}
      <div className="dialog-buttons mt-2">
        <AnswerButton onClick={onClose}>{translate('OK')}</AnswerButton>
      </div>
    </Modal>
  );
};

function getErrorTitle({ isSlowMode, hasErrorKey }: ErrorDialog) {
  if (isSlowMode) return 'Slowmode enabled';
  return hasErrorKey ? 'Something went wrong' : 'Parlevox';
}

export default memo(withGlobal((global): StateProps => ({ dialogs: selectTabRecord(global).dialogs }))(Dialogs));
