import Vexel, { memo, useTranslateFunction } from '../../../framework';
import { joinClassNames } from '../../../shared/classNames';
import type { IconName } from '../../../shared/types';
import FloatingBadge from '../../ui/FloatingBadge';
import './PremiumLimitsCompare.scss';

type OwnProps = {
  leftValue?: string;
  rightValue?: string;
  /** The icon of a badge above the bar. If it is set, the badge shows the left value. */
  floatingBadgeIcon?: IconName;
  rightStyle?: string;
  className?: string;
};

/** A bar with the limit of a free account on the left, and that of Premium on the right. */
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
