/*
 * Picks the payment of the current tab from the global state and decides what to show for it:
 * nothing without an invoice, an alert for an unsupported provider, or else the wizard. A second
 * alert reports errors that belong to no field. The wizard is keyed by the form's id, so another
 * form starts with fresh state.
 */
import Vexel, { memo, useState, useTranslateFunction } from '../../framework';
import { getActions, withGlobal } from '../../global';
import { selectChat, selectTabRecord } from '../../global/selectors';
import type { PaymentState } from '../../global/types';
import type { AppCountry } from '../../shared/types';
import { freezeWhenClosed } from '../ui/helpers/freezeWhenClosed';
import PaymentAlert from './PaymentAlert';
import PaymentWizard from './PaymentWizard';
import { findPaymentProvider } from './paymentProvider';

type OwnProps = { isOpen: boolean };
type StateProps = { payment?: PaymentState; countries?: AppCountry[]; chatTitle?: string };

/** Shows the payment of the current invoice. */
const PaymentModal = ({ isOpen, payment, countries = [], chatTitle }: OwnProps & StateProps) => {
  const translate = useTranslateFunction();
  const { closePaymentModal, clearPaymentError } = getActions();
  // Remembers the form whose wizard has finished closing. A form with another id differs from it,
  // so its wizard is shown. Before a form has an id both values are undefined, and the wizard
  // waits.
  const [closedFormId, setClosedFormId] = useState<string>();
  // This return has to stay below the hooks, which must run in the same order on each render.
  if (!payment?.invoice) return undefined;

  const provider = findPaymentProvider(payment);
  if (!provider) {
    return (
      <PaymentAlert isOpen={isOpen} title={translate('PaymentCheckout')} onClose={() => closePaymentModal()}>
        {translate("Sorry, Parlevox doesn't support payments with this provider yet.")}
        <br />
        {translate('Please use one of our mobile apps to do this.')}
      </PaymentAlert>
    );
  }

  // An error with a field is left to the wizard, which shows it in the step concerned.
  const { error, formId } = payment;
  return (
    <>
      {/* The wizard is removed when it closes, so that no card data remains in memory or in the page. */}
      {formId !== closedFormId && (
        <PaymentWizard
          key={formId}
          isOpen={isOpen}
          payment={payment}
          provider={provider}
          countries={countries}
          chatTitle={chatTitle}
          onCloseAnimationEnd={() => setClosedFormId(formId)}
        />
      )}
      <PaymentAlert
        isOpen={isOpen && Boolean(error && !error.field)}
        title={translate('The payment was declined')}
        onClose={() => clearPaymentError()}
      >
        {error?.description || translate('No reason was given. You can try another card.')}
      </PaymentAlert>
    </>
  );
};

export default memo(
  withGlobal<OwnProps>((global, { isOpen }): StateProps => {
    if (!isOpen) return {};
    const { payment } = selectTabRecord(global);
    // An invoice opened from a link has no chat, so the title stays undefined.
    const { chatId } = payment.inputInvoice ?? {};
    return {
      payment,
      countries: global.countryList.general,
      chatTitle: chatId && selectChat(global, chatId)?.title,
    };
  })(freezeWhenClosed(PaymentModal)),
);
