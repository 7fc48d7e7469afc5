import Vexel, { useTranslateFunction } from '../../../framework';
import { joinClassNames } from '../../../shared/classNames';
import { renderText } from '../helpers/renderText';
import './DotAnimation.scss';

type OwnProps = { content: string; className?: string };

/** Shows a text with animated dots at its end. Dots that the text itself ends with are replaced. */
const DotAnimation = ({ content, className }: OwnProps) => {
  const { isRtl } = useTranslateFunction();

  return (
    <span className={joinClassNames('DotAnimation', className)} dir={isRtl ? 'rtl' : 'auto'}>
      {renderText(content.replace(/\.+$/, ''))}
      <span className="ellipsis" />
    </span>
  );
};

export default DotAnimation;
