/*
 * Lays out a back button, a title and optional further controls in one row, mirrored for
 * right-to-left languages. The back handler is wrapped in a function so that it is called without
 * the click event.
 */
import Vexel, { useTranslateFunction, type VexelNode } from '../../framework';
import Button from '../ui/Button';
import Icon from '../ui/Icon';
import './ScreenHeader.scss';

type OwnProps = { title: string; onBack: () => void; children?: VexelNode };

/** The head of a screen that lies over the chat list. */
const ScreenHeader = ({ title, onBack, children }: OwnProps) => {
  const { isRtl } = useTranslateFunction();

  return (
    <div className="ScreenHeader left-header" dir={isRtl ? 'rtl' : undefined}>
      <Button round size="smaller" color="translucent" ariaLabel="Return to chat list" onClick={() => onBack()}>
        <Icon name="arrow-left" />
      </Button>
      <h3>{title}</h3>
      {children}
    </div>
  );
};

export default ScreenHeader;
