import Vexel, { useStableCallback, type VexelNode } from '../../framework';
import { joinClassNames } from '../../shared/classNames';
import './Link.scss';

type OwnProps = {
  children: VexelNode;
  isPrimary?: boolean;
  className?: string;
  isRtl?: boolean;
  onClick?: (event: MouseEvent) => void;
};

/** A piece of text that does something instead of leading somewhere. */
const Link = ({ children, isPrimary, className, isRtl, onClick }: OwnProps) => {
  const handleClick = useStableCallback((event: MouseEvent) => {
    event.preventDefault();
    onClick!(event);
  });

  return (
    // biome-ignore lint/a11y/useValidAnchor: it stands in the middle of sentences and breaks like their words
    <a
      href="#"
      className={joinClassNames('Link', isPrimary && 'primary', className)}
      dir={isRtl ? 'rtl' : 'auto'}
      onClick={onClick && handleClick}
    >
      {children}
    </a>
  );
};

export default Link;
