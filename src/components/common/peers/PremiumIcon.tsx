/*
 * Draws a star as inline SVG, filled either with a colour from a CSS variable or with a three-stop
 * gradient defined inside the same SVG. The press handler is optional: with it, the icon gets the
 * clickable class as well as whatever attributes makePressable returns.
 */
import Vexel, { memo, useInstanceUniqueId } from '../../../framework';
import { joinClassNames } from '../../../shared/classNames';
import { makePressable } from '../helpers/makePressable';
import './PremiumIcon.scss';

type OwnProps = {
  withGradient?: boolean;
  big?: boolean;
  className?: string;
  onClick?: (event: MouseEvent | KeyboardEvent) => void;
};

const PremiumIcon = ({ withGradient, big, className, onClick }: OwnProps) => {
  // Ids are shared by the whole page, and url(#id) takes the first match. With a common id, an
  // icon could depend on the gradient of another one and lose its fill when that one is removed.
  // The hook also runs without a gradient, since hooks can't be called conditionally.
  const gradientId = `premium-gradient-${useInstanceUniqueId()}`;

  return (
    <i
      className={joinClassNames(
        'PremiumIcon',
        className,
        withGradient && 'gradient',
        onClick && 'clickable',
        big && 'big',
      )}
      role="img"
      title="Premium"
      {...makePressable(onClick)}
    >
      <svg width="14" height="15" viewBox="0 0 14 15" aria-hidden>
        <path
          fill-rule="evenodd"
          clip-rule="evenodd"
          d="M6.57 1.69Q7 0.7 7.43 1.69L8.73 4.65Q8.97 5.19 9.55 5.25L12.77 5.57Q13.85 5.68 13.04 6.39L10.63 8.54Q10.19 8.94 10.31 9.51L11 12.67Q11.23 13.72 10.3 13.18L7.51 11.55Q7 11.25 6.49 11.55L3.7 13.18Q2.77 13.72 3 12.67L3.69 9.51Q3.81 8.94 3.37 8.54L0.96 6.39Q0.15 5.68 1.23 5.57L4.45 5.25Q5.03 5.19 5.27 4.65Z"
          fill={withGradient ? `url(#${gradientId})` : 'var(--color-fill)'}
        />
        {withGradient && (
          <defs>
            <linearGradient
              id={gradientId}
              x1="3"
              y1="63.5001"
              x2="84.1475"
              y2="-1.32262"
              gradientUnits="userSpaceOnUse"
            >
              <stop stop-color="#6B93FF" />
              <stop offset="0.439058" stop-color="#976FFF" />
              <stop offset="1" stop-color="#E46ACE" />
            </linearGradient>
          </defs>
        )}
      </svg>
    </i>
  );
};

export default memo(PremiumIcon);
