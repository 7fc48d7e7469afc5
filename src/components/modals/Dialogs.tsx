import { getReadableErrorText } from '../../app/apiErrorTexts';
import Vexel, { memo, useBooleanState, useDeferredEffect, useTranslateFunction } from '../../framework';
import { getActions, withGlobal } from '../../global';
import { selectTabRecord } from '../../global/selectors';
import type { AppDialog, ErrorDialog } from '../../global/types';
import { renderText } from '../common/helpers/renderText';
import Button from '../ui/Button';
import Modal, { type ModalProps } from '../ui/Modal';
import ContactRequest from './ContactRequest';
import InviteDialog from './InviteDialog';

type StateProps = { dialogs: AppDialog[] };
/** What every kind of dialog hands on to its modal. */
export type DialogProps = Pick<ModalProps, 'isOpen' | 'onCloseAnimationEnd'> & { onClose: () => void };

/** Shows the dialog on top. When it has closed, the one below it opens. */
const Dialogs = ({ dialogs }: StateProps) => {
  const { dismissDialog } = getActions();
  const [isOpen, open, close] = useBooleanState();

  useDeferredEffect(() => {
    if (dialogs.length) open();
  }, [dialogs]);

  const dialog = dialogs.at(-1);
  const modalProps = { isOpen, onClose: close, onCloseAnimationEnd: () => dismissDialog() };

  if (!dialog) return undefined;
  if ('hash' in dialog) return <InviteDialog invite={dialog} {...modalProps} />;
  if ('phoneNumber' in dialog) return <ContactRequest contact={dialog} {...modalProps} />;
  return <ErrorMessage error={dialog} {...modalProps} />;
};

const ErrorMessage = ({ error, onClose, ...modalProps }: DialogProps & { error: ErrorDialog }) => {
  const translate = useTranslateFunction();
  const { message, hasErrorKey } = error;

  return (
    <Modal {...modalProps} className="error" title={getErrorTitle(error)} onClose={onClose} onEnter={onClose}>
      {hasErrorKey ? getReadableErrorText(error) : renderText(message, ['simple_markdown', 'emoji', 'br'])}
      <div className="dialog-buttons mt-2">
        <Button isText className="confirm-dialog-button" onClick={onClose}>
          {translate('OK')}
        </Button>
      </div>
    </Modal>
  );
};

function getErrorTitle({ isSlowMode, hasErrorKey }: ErrorDialog) {
  if (isSlowMode) return 'Slowmode enabled';
  return hasErrorKey ? 'Something went wrong' : 'Parlevox';
}

export default memo(withGlobal((global): StateProps => ({ dialogs: selectTabRecord(global).dialogs }))(Dialogs));
