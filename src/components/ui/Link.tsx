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

/** A link in a text that calls a handler instead of opening an address. */
const Link = ({ children, isPrimary, className, isRtl, onClick }: OwnProps) => {
  const handleClick = useStableCallback((event: MouseEvent) => {
    event.preventDefault();
    onClick!(event);
  });

  return (
    // biome-ignore lint/a11y/useValidAnchor: unlike a button, a link breaks across lines like the text around it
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
