import Vexel, { useTranslateFunction } from '../../../framework';
import { joinClassNames } from '../../../shared/classNames';
import { renderText } from '../helpers/renderText';
import './DotAnimation.scss';

type OwnProps = { content: string; className?: string };

/** A text that goes on in dots, as something that is still happening. It may end with dots of its own. */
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
