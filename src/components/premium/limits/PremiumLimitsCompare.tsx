import Vexel, { memo, useTranslateFunction } from '../../../framework';
import { joinClassNames } from '../../../shared/classNames';
import type { IconName } from '../../../shared/types';
import FloatingBadge from '../../ui/FloatingBadge';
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
      {floatingBadgeIcon && <FloatingBadge icon={floatingBadgeIcon} text={leftValue} />}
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
