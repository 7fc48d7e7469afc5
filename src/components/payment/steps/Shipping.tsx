/*
 * Shows the shipping options with their prices as radio buttons. The chosen id isn't stored here,
 * so a click and the automatic first choice take the same path, through `choose` to the form's
 * reducer.
 */
import Vexel, { memo, useDeferredEffect, useStableCallback, useTranslateFunction } from '../../../framework';
import { formatCurrency } from '../../../shared/formats/numberFormats';
import type { AppShippingOption } from '../../../shared/types';
import RadioGroup from '../../ui/choices/RadioGroup';
import type { PaymentFormDispatch } from '../paymentForm';
import './Shipping.scss';

type OwnProps = {
  options: readonly AppShippingOption[];
  selectedId?: string;
  currency: string;
  dispatch: PaymentFormDispatch;
};

const Shipping = ({ options, selectedId, currency, dispatch }: OwnProps) => {
  const translate = useTranslateFunction();
  const choose = useStableCallback((id: string) => dispatch({ type: 'changeShipping', payload: id }));

  useDeferredEffect(() => {
    // Preselects the first option while nothing is chosen. An existing choice stays, and an empty
    // list is skipped because it has no first `id` to read.
    if (options.length && !selectedId) choose(options[0].id);
  }, [options, selectedId]);

  return (
    <div className="Shipping">
      <h5>{translate('PaymentShippingMethod')}</h5>
      <RadioGroup
        name="shipping-options"
        options={options.map(({ id, title, amount }) => ({
          value: id,
          label: title,
          subLabel: formatCurrency(amount, currency, translate.code),
        }))}
        selected={selectedId}
        onChange={choose}
      />
    </div>
  );
};

export default memo(Shipping);
