/*
 * Leads the user through the steps of a payment, from the summary to its parts and to the page of
 * a provider or bank. The global state holds the current step and the results of requests, while
 * usePaymentForm holds what the user enters. Each step is drawn by its own component and reports
 * changes through dispatch. The footer button runs goNext, which either changes the step itself or
 * starts a check. Two things stay in this component: the acceptance of the terms and the password.
 */
import Vexel, {
  measureDuringMutate,
  queueMutateTask,
  useDeferredEffect,
  useHistoryLayer,
  useMountEffect,
  usePersistentRef,
  useStableCallback,
  useState,
  useTranslateFunction,
} from '../../framework';
import { getActions, getGlobal } from '../../global';
import { selectTabRecord } from '../../global/selectors';
import type { PaymentState } from '../../global/types';
import { PaymentStep } from '../../shared/enums';
import { formatCurrency } from '../../shared/formats/numberFormats';
import type { AppCountry } from '../../shared/types';
import Button from '../ui/Button';
import Modal from '../ui/dialogs/Modal';
import IconButton from '../ui/IconButton';
import Spinner from '../ui/placeholders/Spinner';
import Transition from '../ui/transitions/Transition';
import Checkout from './Checkout';
import ConfirmPayment from './ConfirmPayment';
import type { PaymentProvider } from './paymentProvider';
import { buildCheckoutInfo, findShippingOption, getNeededInfo, isPayable, sumPrices } from './paymentRecords';
import CardPassword from './steps/CardPassword';
import PaymentInfo from './steps/PaymentInfo';
import SavedCards from './steps/SavedCards';
import Shipping from './steps/Shipping';
import ShippingInfo from './steps/ShippingInfo';
import { canSaveCard, usePaymentForm } from './usePaymentForm';
import './PaymentWizard.scss';

type OwnProps = {
  isOpen: boolean;
  payment: PaymentState;
  provider: PaymentProvider;
  /**
   * Empty until the list has been loaded, so the wizard has to work without it.
   */
  countries: readonly AppCountry[];
  chatTitle?: string;
  /**
   * Lets the owner remove the wizard, and the entered data with it, once it is out of sight.
   */
  onCloseAnimationEnd: () => void;
};

const TITLES: Record<PaymentStep, string> = {
  [PaymentStep.Checkout]: 'PaymentCheckout',
  [PaymentStep.SavedPayments]: 'PaymentCheckoutMethod',
  [PaymentStep.ConfirmPassword]: 'Checkout.PasswordEntry.Title',
  [PaymentStep.PaymentInfo]: 'PaymentCardInfo',
  [PaymentStep.ShippingInfo]: 'PaymentShippingInfo',
  [PaymentStep.Shipping]: 'PaymentShippingMethod',
  [PaymentStep.ConfirmPayment]: 'Checkout.WebConfirmation.Title',
};

const PaymentWizard = ({ isOpen, payment, provider, countries, chatTitle, onCloseAnimationEnd }: OwnProps) => {
  const translate = useTranslateFunction();
  const dialogRef = usePersistentRef<HTMLDivElement>();
  const { setPaymentStep, closePaymentModal } = getActions();
  // What remains in order are the functions that check a step or pay. They are called from goNext
  // and, for pay, from the provider's page.
  const { form, dispatch, isPaymentFormUrl, ...order } = usePaymentForm({ payment, provider, countries });
  // Kept here and not in Checkout, because that step is removed when another one opens and the
  // tick would be lost on the way back.
  const [areTermsAccepted, setAreTermsAccepted] = useState(false);
  /** The password is kept in a ref, because Enter may be pressed before the next render. */
  const passwordRef = usePersistentRef('');

  // Until the first step is known, the title and buttons behave as on the summary, while the body
  // shows a spinner.
  const { step = PaymentStep.Checkout, invoice, invoiceContainer, nativeParams, savedCredentials, error } = payment;
  const isLoading = Boolean(payment.runningRequest);
  const isOnCheckout = step === PaymentStep.Checkout;
  const isOnPassword = step === PaymentStep.ConfirmPassword;
  const { currency, prices = [] } = invoiceContainer ?? {};
  const shippingOption = findShippingOption(form, payment);
  // If goods and shipping come to 1200 and the tip is 300, the total is 1500. The summary, the pay
  // button and the check for a payable amount all use this one value.
  const total = sumPrices(prices, shippingOption?.prices) + form.tipAmount;

  useMountEffect(() => getActions().loadPasswordInfo());
  const fieldError = error?.field && form.formErrors[error.field];
  // Moves the focus to the wrong field, which may be outside of the visible area.
  // The field is found by its error, which is only shown after the next render.
  useDeferredEffect(() => {
    // Depends on the error object as well as its text, so a second refusal with the same words
    // moves the focus again.
    if (fieldError) queueMutateTask(focusWrongField);
  }, [error, fieldError]);
  useDeferredEffect(() => {
    // Leaving the password step by any path empties the ref, so an old password can't be sent on a
    // later visit.
    if (!isOnPassword) passwordRef.current = '';
  }, [isOnPassword]);

  function focusWrongField() {
    // Focusing may scroll and makes the browser work out the layout, so it has to be declared as a
    // measurement within the mutation phase. If no field is marked as invalid, nothing happens.
    measureDuringMutate(() => dialogRef.current?.querySelector<HTMLElement>('[aria-invalid="true"]')?.focus());
  }

  // Writing to the ref causes no render, so the footer button can't follow whether the password is
  // empty. That check is made in goNext instead.
  const keepPassword = useStableCallback((password: string) => {
    passwordRef.current = password;
  });
  const close = useStableCallback(() => closePaymentModal());
  // Goes one level up: from the password to the saved cards, from there to the summary, and from
  // the summary out of the modal. The header button and both history layers share it.
  const goBack = useStableCallback(() => {
    if (isOnCheckout) close();
    else setPaymentStep({ step: isOnPassword ? PaymentStep.SavedPayments : PaymentStep.Checkout });
  });
  // Covers each step but the summary, so going back in the browser leads to the summary before it
  // closes the modal.
  useHistoryLayer({ isActive: isOpen && !isOnCheckout, onBack: goBack });
  // The password is two steps away from the summary, so it needs a second entry in the history.
  useHistoryLayer({ isActive: isOpen && isOnPassword, onBack: goBack });

  const handleCloseEnd = useStableCallback(() => {
    onCloseAnimationEnd();
    // Another invoice may have been opened in the meantime.
    if (selectTabRecord(getGlobal()).payment.formId === payment.formId) closePaymentModal();
  });

  const goNext = useStableCallback(() => {
    // Enter in the password step calls this directly and isn't stopped by the disabled button, so
    // a running request has to be checked here too.
    if (isLoading) return;
    switch (step) {
      case PaymentStep.Checkout:
        order.leaveCheckout();
        break;
      case PaymentStep.SavedPayments:
        // A saved card needs the password before it can be used. With none selected there is
        // nothing to confirm, so the summary comes next.
        setPaymentStep({ step: form.savedCredentialId ? PaymentStep.ConfirmPassword : PaymentStep.Checkout });
        break;
      case PaymentStep.ConfirmPassword:
        // An empty password is ignored. Otherwise the step doesn't change here, as it depends on
        // the outcome of the request.
        if (passwordRef.current) getActions().validatePaymentPassword({ password: passwordRef.current });
        break;
      case PaymentStep.PaymentInfo:
        order.checkCard();
        break;
      case PaymentStep.ShippingInfo:
        order.checkOrderInfo();
        break;
      case PaymentStep.Shipping:
        // The choice went to the form through dispatch when it was made, so only the step is left
        // to change.
        setPaymentStep({ step: PaymentStep.Checkout });
        break;
    }
  });

  // Disables the footer button on the summary and on the card step. The other steps leave it
  // enabled, and what they need is looked at after the press.
  function isIncomplete() {
    // The terms hold up the payment only if the invoice is recurring and also has an address for
    // them.
    if (isOnCheckout)
      return !isPayable(total, currency!) || Boolean(invoice?.isRecurring && invoice.termsUrl && !areTermsAccepted);
    if (step !== PaymentStep.PaymentInfo) return false;
    const { cardNumber, cvv, expiry, cardholder } = form;
    // Looks only for empty fields, so a card number with a typo still enables the button and is
    // left to checkCard. The cardholder counts only if the provider asks for the name.
    return !cardNumber || !cvv || !expiry || Boolean(nativeParams?.needCardholderName && !cardholder);
  }

  function renderStep() {
    switch (step) {
      case PaymentStep.Checkout:
        return (
          <Checkout
            invoice={invoice!}
            prices={prices}
            shippingPrices={shippingOption?.prices}
            currency={currency!}
            totalPrice={total}
            tipAmount={form.tipAmount}
            info={buildCheckoutInfo(form, payment, provider)}
            chatTitle={chatTitle}
            needAddress={invoiceContainer?.isShippingAddressRequested}
            hasShippingOptions={Boolean(payment.shippingOptions?.length)}
            hasSavedCards={Boolean(savedCredentials?.length)}
            isPaymentFormUrl={isPaymentFormUrl}
            areTermsAccepted={areTermsAccepted}
            onTermsChange={setAreTermsAccepted}
            dispatch={dispatch}
          />
        );
      case PaymentStep.SavedPayments:
        return <SavedCards cards={savedCredentials ?? []} selectedId={form.savedCredentialId} dispatch={dispatch} />;
      case PaymentStep.ConfirmPassword:
        return (
          <CardPassword
            cardTitle={savedCredentials?.find(({ id }) => id === form.savedCredentialId)?.title}
            error={error?.field === 'password' ? error.message : undefined}
            onChange={keepPassword}
          />
        );
      case PaymentStep.PaymentInfo:
        return (
          <PaymentInfo
            form={form}
            dispatch={dispatch}
            canSave={canSaveCard(payment)}
            needCardholderName={nativeParams?.needCardholderName}
            needCountry={nativeParams?.needCountry}
            needZip={nativeParams?.needZip}
            countries={countries}
          />
        );
      case PaymentStep.ShippingInfo:
        // The spread adds the flags for the details this invoice asks for.
        return (
          <ShippingInfo form={form} dispatch={dispatch} countries={countries} {...getNeededInfo(invoiceContainer)} />
        );
      case PaymentStep.Shipping:
        return (
          <Shipping
            options={payment.shippingOptions ?? []}
            selectedId={shippingOption?.id}
            currency={currency!}
            dispatch={dispatch}
          />
        );
      case PaymentStep.ConfirmPayment:
        // The address for confirming a payment goes before the provider's card page, which is used
        // while there is no such address. This step has no footer button: a card token leads to
        // pay, and other events of the page that reach onClose end the payment.
        return (
          <ConfirmPayment
            url={payment.confirmPaymentUrl ?? payment.url}
            isExtendedMedia={payment.isExtendedMedia}
            onCard={order.pay}
            onClose={close}
          />
        );
    }
  }

  const title = translate(TITLES[step]);
  return (
    <Modal
      dialogRef={dialogRef}
      className="PaymentWizard"
      isOpen={isOpen}
      ariaLabel={title}
      header={
        <div className="modal-header">
          <IconButton
            icon={isOnCheckout ? 'close' : 'arrow-left'}
            ariaLabel={translate(isOnCheckout ? 'Close' : 'Common.Back')}
            onClick={goBack}
          />
          <div className="modal-title">{title}</div>
        </div>
      }
      onClose={close}
      onCloseAnimationEnd={handleCloseEnd}
      onEnter={isOnPassword ? goNext : undefined}
    >
      {payment.step === undefined ? (
        <Spinner color="gray" />
      ) : (
        <Transition
          name="slide"
          activeKey={step}
          slideClassName="custom-scroll"
          // Removes the old step, so that no password and no page of a bank remains.
          shouldCleanup
        >
          {renderStep()}
        </Transition>
      )}
      {step !== PaymentStep.ConfirmPayment && (
        <div className="wizard-footer">
          <Button isLoading={isLoading} disabled={isLoading || isIncomplete()} ripple onClick={goNext}>
            {isOnCheckout
              ? translate('Checkout.PayPrice', formatCurrency(total, currency!, translate.code))
              : translate('Next')}
          </Button>
        </div>
      )}
    </Modal>
  );
};

export default PaymentWizard;
