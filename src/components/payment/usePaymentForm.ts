/*
 * Keeps the form of a payment in a reducer and offers the actions with which its screens check the
 * inputs and pay. Effects fill in saved details, preselect a saved card and copy server errors
 * into the form. The checks remember in `checkedRef` what they sent, and `leaveCheckout` passes
 * this with the latest form to `chooseNextStep`, which decides between another check, another step
 * and paying. The actions read `latestFormRef` and not `form`, so changes must go through
 * `dispatch`, which updates both.
 */
import { translate } from '../../app/localization';
import {
  useDeferredEffect,
  useEffectWithPreviousDeps,
  usePersistentRef,
  useReducerState,
  useStableCallback,
} from '../../framework';
import { getActions } from '../../global';
import type { PaymentState } from '../../global/types';
import { mapObjectValues } from '../../shared/collections';
import { PaymentStep } from '../../shared/enums';
import { serverNowSeconds } from '../../shared/serverTime';
import type { AppCountry } from '../../shared/types';
import { type CheckedData, chooseNextStep, readCard } from './chooseNextStep';
import {
  EMPTY_PAYMENT_FORM,
  type PaymentForm,
  type PaymentFormAction,
  readSavedInfo,
  reducePaymentForm,
} from './paymentForm';
import type { PaymentProvider } from './paymentProvider';
import { buildCardData, buildRequestedInfo, findShippingOption } from './paymentRecords';

type Options = { payment: PaymentState; provider: PaymentProvider; countries: readonly AppCountry[] };

/** Holds the inputs of a payment, and sends them to the servers. */
export function usePaymentForm({ payment, provider, countries }: Options) {
  const [form, changeForm] = useReducerState(reducePaymentForm, EMPTY_PAYMENT_FORM);
  // A key or click can come before the next render, so the latest inputs are also kept in a ref.
  const latestFormRef = usePersistentRef(form);
  const dispatch = useStableCallback((action: PaymentFormAction) => {
    latestFormRef.current = changeForm(action);
  });
  // What was last sent for checking. It is a ref because no output depends on it, so a change
  // needs no render.
  const checkedRef = usePersistentRef<CheckedData>({});
  const { step, error, isOrderInfoChecked, savedInfo, savedCredentials, nativeProvider, invoiceContainer } = payment;
  // Without a native provider, the missing card number doesn't send the user back to `PaymentInfo`
  // in the effect below.
  const isPaymentFormUrl = !nativeProvider;
  const hasCountries = countries.length > 0;

  // The countries may load when the user has already typed other details, which must stay.
  useDeferredEffect(() => {
    if (!savedInfo || !hasCountries) return;
    const payload = readSavedInfo(savedInfo, countries);
    // Saved details are filled in as a whole or not at all. If the user has typed just a city, and
    // the saved info has one too, the other fields stay empty as well.
    const isUntouched = Object.keys(payload).every((field) => !latestFormRef.current[field as keyof PaymentForm]);
    if (isUntouched) dispatch({ type: 'updateUserInfo', payload });
  }, [hasCountries]);
  useDeferredEffect(() => {
    // Runs once, after mounting, so it can't override a card that the user picks later.
    if (savedCredentials?.length) dispatch({ type: 'changeSavedCredentialId', payload: savedCredentials[0].id });
  }, []);

  useDeferredEffect(() => {
    if (!error?.field) return;
    dispatch({ type: 'setFormErrors', payload: { [error.field]: error.message && translate(error.message) } });
  }, [error]);

  useEffectWithPreviousDeps(
    ([, previousStep]) => {
      // True when the check finishes while the user stays on the checkout. If the step has just
      // changed to `Checkout`, `previousStep` differs and nothing happens, so arriving there
      // doesn't throw the user out again. After a check on the spot, a payment with neither a
      // saved card nor a card number goes on to the card form.
      const isCheckedHere = isOrderInfoChecked && step === PaymentStep.Checkout && previousStep === step;
      if (isCheckedHere && !isPaymentFormUrl && !form.savedCredentialId && !form.cardNumber) {
        getActions().setPaymentStep({ step: PaymentStep.PaymentInfo });
      }
    },
    [isOrderInfoChecked, step],
  );

  function clearErrors() {
    // Keeps the field names and sets their messages to undefined.
    dispatch({ type: 'setFormErrors', payload: mapObjectValues(latestFormRef.current.formErrors, () => undefined) });
  }

  const checkOrderInfo = useStableCallback(() => {
    const latestForm = latestFormRef.current;
    const requestInfo = buildRequestedInfo(latestForm, invoiceContainer);
    // Recorded at sending, not on success. Whether the server accepted it is told by
    // `isOrderInfoChecked` in the payment.
    checkedRef.current.orderInfo = requestInfo;
    clearErrors();
    getActions().validateRequestedInfo({ requestInfo, saveInfo: latestForm.saveInfo });
  });

  const checkCard = useStableCallback(() => {
    const latestForm = latestFormRef.current;
    checkedRef.current.card = readCard(latestForm);
    clearErrors();
    getActions().sendCredentialsInfo({ credentials: { data: buildCardData(latestForm) } });
    // A newly entered card replaces the saved one. If the old id stayed, `pay` would still send
    // it.
    dispatch({ type: 'changeSavedCredentialId', payload: '' });
  });

  const pay = useStableCallback(() => {
    const latestForm = latestFormRef.current;
    // An empty `savedCredentialId` means that no saved card is used, and is sent as undefined. The
    // wish to save the card is checked again with `canSaveCard`, because the form may hold
    // `saveCredentials` although the account doesn't allow it.
    const { saveCredentials, savedCredentialId, tipAmount } = latestForm;
    getActions().sendPaymentForm({
      shippingOptionId: findShippingOption(latestForm, payment)?.id,
      saveCredentials: saveCredentials && canSaveCard(payment),
      savedCredentialId: savedCredentialId || undefined,
      tipAmount,
    });
  });

  const leaveCheckout = useStableCallback(() => {
    const checked = checkedRef.current;
    const next = chooseNextStep({
      payment,
      form: latestFormRef.current,
      checked,
      provider,
      isPaymentFormUrl,
      now: serverNowSeconds(),
    });
    // Two of the results are actions to run here. Any other result is a step to show.
    if (next === 'checkOrderInfo') checkOrderInfo();
    else if (next === 'pay') pay();
    else getActions().setPaymentStep({ step: next });
  });

  return { form, dispatch, isPaymentFormUrl, checkOrderInfo, checkCard, pay, leaveCheckout };
}

/** Cards can only be saved if the account has a password. Otherwise anybody with this device could pay with them. */
export function canSaveCard({ canSaveCredentials, isPasswordMissing }: PaymentState) {
  return Boolean(canSaveCredentials && !isPasswordMissing);
}
