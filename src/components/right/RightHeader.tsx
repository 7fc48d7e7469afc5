import Vexel, { useLayoutFlags, useTranslateFunction, type VexelNode } from '../../framework';
import IconButton from '../ui/IconButton';
import './RightHeader.scss';

type OwnProps = {
  /** Shows an arrow in place of a cross, because the button leads back to another content. */
  isWayBack?: boolean;
  onClose: () => void;
  /** The title and the controls beside it. */
  children: VexelNode;
};

const RightHeader = ({ isWayBack, onClose, children }: OwnProps) => {
  const translate = useTranslateFunction();
  const { isMobile } = useLayoutFlags();
  const isArrow = isMobile || isWayBack;

  return (
    <div className="RightHeader" dir={translate.isRtl ? 'rtl' : undefined}>
      <IconButton
        icon={isArrow ? 'arrow-left' : 'close'}
        ariaLabel={translate(isArrow ? 'Common.Back' : 'Common.Close')}
        onClick={onClose}
      />
      {children}
    </div>
  );
};

export default RightHeader;
