/*
 * Renders one subscription period as a radio button with its discount, its price per month and its
 * total price. The parent owns the selection: it passes `checked` and learns of a choice through
 * `onChange`.
 */
import Vexel, { memo, useTranslateFunction } from '../../framework';
import { joinClassNames } from '../../shared/classNames';
import { formatCurrency } from '../../shared/formats/numberFormats';
import type { AppPremiumSubscriptionOption } from '../../shared/types';
import { getDiscount, getMonthlyAmount } from './subscriptionPrices';
import './PremiumSubscriptionOption.scss';

type OwnProps = {
  /**
   * Just the fields that are needed, so other objects with a period and a price fit too.
   */
  option: Pick<AppPremiumSubscriptionOption, 'months' | 'amount' | 'currency'>;
  /** The `name` of all options in a dialog. It must be unique on the page. */
  name: string;
  checked: boolean;
  /** The price of a single month, for computing the discount. */
  fullMonthlyAmount?: number;
  onChange: (months: number) => void;
};

const PremiumSubscriptionOption = ({ option, name, checked, fullMonthlyAmount, onChange }: OwnProps) => {
  const translate = useTranslateFunction();
  const { months, amount, currency } = option;
  // The badge is left out if there is no discount to show.
  const discount = getDiscount(option, fullMonthlyAmount);
  // Both prices use the option's own currency and the user's language, so they can be compared at
  // a glance.
  const format = (value: number) => formatCurrency(value, currency, translate.code);

  // The input's `value` is text, but `onChange` passes on the number from `option`, so the parent
  // needs no parsing.
  return (
    <label className={joinClassNames('PremiumSubscriptionOption', checked && 'checked')}>
      <input type="radio" name={name} value={String(months)} checked={checked} onChange={() => onChange(months)} />
      <span className="period">
        {translate('Months', months, 'i')}
        {discount && (
          <span className="discount" title={translate('GiftDiscount')}>
            −{discount}%
          </span>
        )}
      </span>
      <span className="per-month">{translate('PricePerMonth', format(getMonthlyAmount(option)))}</span>
      <span className="total">{format(amount)}</span>
    </label>
  );
};

export default memo(PremiumSubscriptionOption);
