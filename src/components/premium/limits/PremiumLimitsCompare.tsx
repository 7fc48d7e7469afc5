import Vexel, { memo, useTranslateFunction } from '../../../framework';
import { joinClassNames } from '../../../shared/classNames';
import type { IconName } from '../../../shared/types';
import Icon from '../../ui/Icon';
import './PremiumLimitsCompare.scss';

type OwnProps = {
  leftValue?: string;
  rightValue?: string;
  /** Of a badge above the bar, which holds the left value then. */
  floatingBadgeIcon?: IconName;
  rightStyle?: string;
  className?: string;
};

/** What one has without premium, beside what one would have with it. */
const PremiumLimitsCompare = ({ leftValue, rightValue, floatingBadgeIcon, rightStyle, className }: OwnProps) => {
  const translate = useTranslateFunction();

  return (
    <div className={joinClassNames('PremiumLimitsCompare', className)} dir={translate.isRtl ? 'rtl' : undefined}>
      {floatingBadgeIcon && (
        <div className="floating-badge">
          <Icon name={floatingBadgeIcon} />
          <span>{leftValue}</span>
          <svg className="tail" width="26" height="9" viewBox="0 0 26 9" aria-hidden>
            <path d="M0 0h26c-4 0-6.5 1.6-8.7 4.1l-2.8 3.2a2 2 0 0 1-3 0L8.7 4.1C6.5 1.6 4 0 0 0Z" fill="#7E85FF" />
          </svg>
        </div>
      )}
      <div className="bar">
        <div className="half">
          <span>{translate('LimitFree')}</span>
          {!floatingBadgeIcon && <span>{leftValue}</span>}
        </div>
        <div className="half premium" style={rightStyle}>
          <span>{translate('LimitPremium')}</span>
          <span>{rightValue}</span>
        </div>
      </div>
    </div>
  );
};

export default memo(PremiumLimitsCompare);
