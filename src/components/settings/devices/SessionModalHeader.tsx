/*
 * Renders the header shared by the dialogs for sessions and for websites, with a close button, a
 * title and a red button that ends the session.
 */
import Vexel, { useTranslateFunction } from '../../../framework';
import Button from '../../ui/Button';
import IconButton from '../../ui/IconButton';

/**
 * `onEnd` has to close the dialog itself, because the red button doesn't call `onClose`.
 */
type OwnProps = { title: string; endLabel: string; onEnd: () => void; onClose: () => void };

const SessionModalHeader = ({ title, endLabel, onEnd, onClose }: OwnProps) => {
  const translate = useTranslateFunction();

  return (
    <div className="modal-header" dir={translate.isRtl ? 'rtl' : undefined}>
      <IconButton icon="close" ariaLabel={translate('Close')} onClick={onClose} />
      <div className="modal-title">{title}</div>
      <Button color="danger" size="smaller" fluid className="end-session" onClick={onEnd}>
        {endLabel}
      </Button>
    </div>
  );
};

export default SessionModalHeader;
