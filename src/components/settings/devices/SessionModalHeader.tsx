import Vexel, { useTranslateFunction } from '../../../framework';
import Button from '../../ui/Button';
import Icon from '../../ui/Icon';

type OwnProps = { title: string; endLabel: string; onEnd: () => void; onClose: () => void };

const SessionModalHeader = ({ title, endLabel, onEnd, onClose }: OwnProps) => {
  const translate = useTranslateFunction();

  return (
    <div className="modal-header" dir={translate.isRtl ? 'rtl' : undefined}>
      <Button round color="translucent" size="smaller" ariaLabel={translate('Close')} onClick={onClose}>
        <Icon name="close" />
      </Button>
      <div className="modal-title">{title}</div>
      <Button color="danger" size="smaller" fluid className="end-session" onClick={onEnd}>
        {endLabel}
      </Button>
    </div>
  );
};

export default SessionModalHeader;
