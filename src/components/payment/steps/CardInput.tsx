/*
 * Shows the field for a card number with the logo of the detected brand. Each input is formatted
 * in the element itself, and the resulting text, including its spaces, is sent to the payment
 * form. The form's value then comes back as a prop and decides the logo.
 */
import mastercardUrl from '../../../assets/pictures/payments/mastercard.svg';
import mirUrl from '../../../assets/pictures/payments/mir.svg';
import visaUrl from '../../../assets/pictures/payments/visa.svg';
import Vexel, {
  type ElementEvent,
  memo,
  usePersistentRef,
  useStableCallback,
  useTranslateFunction,
} from '../../../framework';
import { joinClassNames } from '../../../shared/classNames';
import InputText from '../../ui/fields/InputText';
import { showNumber } from '../../ui/fields/phoneNumberInput';
import { useFieldFocus } from '../../ui/focus/useFieldFocus';
import { CardType, detectCardType, formatCardNumber } from '../cardRules';
import type { PaymentFormDispatch } from '../paymentForm';
import './CardInput.scss';

type OwnProps = { value: string; error?: string; dispatch: PaymentFormDispatch };

/** The length of nineteen digits in groups of four. */
const MAX_LENGTH = 23;
/**
 * Has no entry for the default type, so an unknown brand shows neither a logo nor the space for
 * one.
 */
const LOGOS: Partial<Record<CardType, string>> = {
  [CardType.Visa]: visaUrl,
  [CardType.Mastercard]: mastercardUrl,
  [CardType.Mir]: mirUrl,
};

const CardInput = ({ value, error, dispatch }: OwnProps) => {
  const translate = useTranslateFunction();
  const ref = usePersistentRef<HTMLInputElement>();
  useFieldFocus(ref);
  const logoUrl = LOGOS[detectCardType(value)];

  const handleInput = useStableCallback(({ currentTarget }: ElementEvent<HTMLInputElement>) => {
    // The number is formatted at once, because the next digit may be typed before the next render.
    showNumber(currentTarget, formatCardNumber(currentTarget.value));
    // The value is read again after formatting, so the form stores exactly what the field shows.
    // Sending the text from before would let the next render undo the grouping.
    dispatch({ type: 'changeCardNumber', payload: currentTarget.value });
  });

  return (
    <div className={joinClassNames('CardInput', logoUrl && 'with-addon')}>
      <InputText
        ref={ref}
        id="card-number"
        label={translate('PaymentCardNumber')}
        value={value}
        error={error}
        inputMode="numeric"
        autoComplete="cc-number"
        maxLength={MAX_LENGTH}
        onInput={handleInput}
      />
      {logoUrl && <img className="card-logo" src={logoUrl} alt="" draggable={false} />}
    </div>
  );
};

export default memo(CardInput);
