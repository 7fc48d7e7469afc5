/*
 * Renders a back button, a heading and then any children in one row. Pressing the button calls
 * `onBack` without the click event, so the caller alone decides where it leads.
 */
import Vexel, { useTranslateFunction, type VexelNode } from '../../../framework';
import IconButton from '../../ui/IconButton';
import './ScreenHeader.scss';

type OwnProps = { title: VexelNode; onBack: () => void; children?: VexelNode };

/** The header of a screen, with its title and a back button. */
const ScreenHeader = ({ title, onBack, children }: OwnProps) => {
  const translate = useTranslateFunction();

  return (
    <div className="ScreenHeader left-header" dir={translate.isRtl ? 'rtl' : undefined}>
      <IconButton icon="arrow-left" ariaLabel={translate('AccDescrGoBack')} onClick={() => onBack()} />
      <h3>{title}</h3>
      {children}
    </div>
  );
};

export default ScreenHeader;
