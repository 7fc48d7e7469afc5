/*
 * Lists the saved cards as radio buttons and lets the user pick one for the payment. The selection
 * isn't kept here: a choice goes out through `dispatch` as `changeSavedCredentialId`, and the
 * parent passes the current one in as `selectedId`. The button below the list leads to the
 * `PaymentInfo` step and leaves the selection as it is.
 */
import Vexel, { memo, useStableCallback, useTranslateFunction } from '../../../framework';
import { getActions } from '../../../global';
import { PaymentStep } from '../../../shared/enums';
import type { AppSavedCredentials } from '../../../shared/types';
import Button from '../../ui/Button';
import RadioGroup from '../../ui/choices/RadioGroup';
import type { PaymentFormDispatch } from '../paymentForm';
import './PaymentInfo.scss';

type OwnProps = { cards: readonly AppSavedCredentials[]; selectedId: string; dispatch: PaymentFormDispatch };

const SavedCards = ({ cards, selectedId, dispatch }: OwnProps) => {
  const translate = useTranslateFunction();
  // The payload is the card's `id`, because the options below use it as their `value`.
  const handleChange = useStableCallback((id: string) => dispatch({ type: 'changeSavedCredentialId', payload: id }));

  return (
    <div className="PaymentInfo">
      <h5>{translate('PaymentCardTitle')}</h5>
      <RadioGroup
        name="saved-credentials"
        options={cards.map(({ id, title }) => ({ value: id, label: title }))}
        selected={selectedId}
        onChange={handleChange}
      />
      <Button isText onClick={() => getActions().setPaymentStep({ step: PaymentStep.PaymentInfo })}>
        {translate('PaymentCheckoutMethodNewCard')}
      </Button>
    </div>
  );
};

export default memo(SavedCards);
