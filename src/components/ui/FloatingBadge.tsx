/*
 * Draws a small label from an optional icon and an optional text, above a tail that takes the
 * current text color.
 */
import Vexel, { useTranslateFunction } from '../../framework';
import type { IconName } from '../../shared/types';
import Icon from './Icon';
import './FloatingBadge.scss';

/**
 * Either part is left out if it is missing or empty. With neither, the tail is still drawn.
 */
type OwnProps = { icon?: IconName; text?: string };

/** A badge with a tail that points down at a position on a bar. */
const FloatingBadge = ({ icon, text }: OwnProps) => {
  const { isRtl } = useTranslateFunction();

  return (
    <div className="FloatingBadge">
      {icon && <Icon name={icon} />}
      {text && <span dir={isRtl ? 'rtl' : undefined}>{text}</span>}
      <svg className="tail" width="26" height="9" viewBox="0 0 26 9" aria-hidden>
        <path d="M0 0h26c-4 0-6.5 1.6-8.7 4.1l-2.8 3.2a2 2 0 0 1-3 0L8.7 4.1C6.5 1.6 4 0 0 0Z" fill="currentColor" />
      </svg>
    </div>
  );
};

export default FloatingBadge;
