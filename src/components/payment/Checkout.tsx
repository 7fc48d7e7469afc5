/*
 * Lays out the summary of an order, both for a payment in progress and for a finished one on a
 * receipt. The presence of dispatch decides between the two: without it the rows and tip buttons
 * can't be used. Changes leave along two paths: a pressed row asks the global actions for another
 * payment step, while a pressed tip goes to the form through dispatch. The caller computes the
 * total and keeps the state of the terms checkbox, so nothing is added up or remembered here.
 */
import smartGlocalUrl from '../../assets/pictures/payments/smartglocal.svg';
import stripeUrl from '../../assets/pictures/payments/stripe.svg';
import Vexel, { memo, useMediaHashUrl, useTranslateFunction } from '../../framework';
import { getActions } from '../../global';
import { getWebDocumentHash } from '../../global/helpers';
import { joinClassNames } from '../../shared/classNames';
import { PaymentStep } from '../../shared/enums';
import { formatCurrency } from '../../shared/formats/numberFormats';
import type { AppPaymentInvoice, AppPrice, AppWebDocument, IconName } from '../../shared/types';
import SafeLink from '../common/formattedText/SafeLink';
import { renderText } from '../common/helpers/renderText';
import Checkbox from '../ui/choices/Checkbox';
import ListItem from '../ui/lists/ListItem';
import Skeleton from '../ui/placeholders/Skeleton';
import type { PaymentFormDispatch } from './paymentForm';
import type { PaymentProvider } from './paymentProvider';
import type { CheckoutInfo } from './paymentRecords';
import './Checkout.scss';

type OwnProps = {
  /**
   * A receipt passes only the photo, text and title, so the other parts have to stay optional.
   * Without termsUrl the terms checkbox is left out.
   */
  invoice: Partial<Pick<AppPaymentInvoice, 'title' | 'text' | 'photo' | 'termsUrl'>> &
    Pick<AppPaymentInvoice, 'maxTipAmount' | 'suggestedTipAmounts'>;
  prices: readonly AppPrice[];
  /**
   * These lines are listed straight after the prices of the goods.
   */
  shippingPrices?: readonly AppPrice[];
  currency: string;
  /**
   * Expected to include shipping and tip already. The line with the total is left out only for
   * undefined, so a total of 0 is still shown.
   */
  totalPrice?: number;
  tipAmount?: number;
  info: CheckoutInfo;
  /** Title of the chat whose terms apply. Invoices that were opened from links have no chat. */
  chatTitle?: string;
  /**
   * Decides on the address row only while paying. Receipts have that row in either case, and the
   * same goes for hasShippingOptions and the shipping method.
   */
  needAddress?: boolean;
  hasShippingOptions?: boolean;
  /**
   * Chooses where the payment method row leads: to the list of saved cards, or straight to the
   * fields for a new one.
   */
  hasSavedCards?: boolean;
  /** The provider has its own page for the card. */
  isPaymentFormUrl?: boolean;
  areTermsAccepted?: boolean;
  onTermsChange?: (areAccepted: boolean) => void;
  /** Undefined for receipts, on which nothing can be changed. */
  dispatch?: PaymentFormDispatch;
};

/**
 * Being a Record over PaymentProvider, this stops compiling when a provider is added to that type
 * without a name and logo here.
 */
const PROVIDERS: Record<PaymentProvider, { name: string; logoUrl: string }> = {
  stripe: { name: 'Stripe', logoUrl: stripeUrl },
  smartglocal: { name: 'Smart Glocal', logoUrl: smartGlocalUrl },
};

/** The summary of an order, with its prices and payment method. */
const Checkout = ({
  invoice,
  prices,
  shippingPrices = [],
  currency,
  totalPrice,
  tipAmount = 0,
  info,
  chatTitle,
  needAddress,
  hasShippingOptions,
  hasSavedCards,
  isPaymentFormUrl,
  areTermsAccepted,
  onTermsChange,
  dispatch,
}: OwnProps) => {
  const translate = useTranslateFunction();
  const { title, text, photo, termsUrl, maxTipAmount, suggestedTipAmounts } = invoice;
  const isReadOnly = !dispatch;
  // Undefined on receipts, whose info names no provider, and then the provider row is left out.
  const provider = info.paymentProvider && PROVIDERS[info.paymentProvider];
  // Only the tip buttons ask to drop the fraction of whole amounts. The price lines keep the
  // default format.
  const format = (amount: number, noFractionForWhole?: boolean) =>
    formatCurrency(amount, currency, translate.code, noFractionForWhole);

  function renderPrice(label: string, amount: number, className?: string) {
    return (
      <div className={joinClassNames('price-line', className)}>
        <span dir="auto">{renderText(label)}</span>
        <span>{format(amount)}</span>
      </div>
    );
  }

  // A row without a step, such as the name or phone, is static even while paying. If the value is
  // missing, the label stands alone, which tells the user that nothing has been chosen yet.
  function renderRow(icon: IconName, labelKey: string, value?: string, step?: PaymentStep) {
    // The step is compared with undefined because a plain truth check would also reject an enum
    // member whose value is 0.
    const canChange = !isReadOnly && step !== undefined;
    return (
      <ListItem
        icon={icon}
        multiline
        isStatic={!canChange}
        onClick={canChange ? () => getActions().setPaymentStep({ step }) : undefined}
      >
        {renderRowTexts(translate(labelKey), value)}
      </ListItem>
    );
  }

  return (
    <div className="Checkout">
      <div className="invoice-description">
        {photo && <InvoicePicture photo={photo} />}
        <div className="invoice-texts">
          <h5 dir="auto">{renderText(title ?? '')}</h5>
          {text && <p dir="auto">{renderText(text, ['br', 'links', 'emoji'])}</p>}
        </div>
      </div>

      <div className="price-info">
        {[...prices, ...shippingPrices].map(({ label, amount }) => renderPrice(label, amount))}
        {Boolean(suggestedTipAmounts?.length) && (
          <>
            {renderPrice(title ?? '', tipAmount)}
            <div className="tips">
              {suggestedTipAmounts!.map((amount) => {
                // A suggestion above the maximum is lowered to it: 500 with a maximum of 300 sets
                // a tip of 300. A maximum that is missing or 0 means no limit, since the amount is
                // then compared with itself.
                const tip = Math.min(amount, maxTipAmount || amount);
                // Compares the lowered tip, as that is the value the form receives. Pressing the
                // chosen button again takes the tip back: with a tip of 300, the button for 300
                // sends 0.
                const isChosen = tip === tipAmount;
                return (
                  <button
                    type="button"
                    className={joinClassNames('tip', isChosen && 'active')}
                    aria-pressed={isChosen}
                    disabled={isReadOnly}
                    onClick={() => dispatch?.({ type: 'setTipAmount', payload: isChosen ? 0 : tip })}
                  >
                    {format(amount, true)}
                  </button>
                );
              })}
            </div>
          </>
        )}
        {totalPrice !== undefined && renderPrice(translate('Checkout.TotalAmount'), totalPrice, 'total')}
      </div>

      <div className="order-info">
        {!isPaymentFormUrl &&
          renderRow(
            'card',
            'PaymentCheckoutMethod',
            info.paymentMethod,
            hasSavedCards ? PaymentStep.SavedPayments : PaymentStep.PaymentInfo,
          )}
        {provider && (
          <ListItem
            isStatic
            multiline
            leftElement={<img className="provider-logo" src={provider.logoUrl} alt="" draggable={false} />}
          >
            {renderRowTexts(translate('PaymentCheckoutProvider'), provider.name)}
          </ListItem>
        )}
        {(needAddress || isReadOnly) &&
          renderRow('location', 'PaymentShippingAddress', info.shippingAddress, PaymentStep.ShippingInfo)}
        {info.name && renderRow('user', 'PaymentCheckoutName', info.name)}
        {info.phone && renderRow('phone', 'PaymentCheckoutPhoneNumber', info.phone)}
        {(hasShippingOptions || isReadOnly) &&
          renderRow('truck', 'PaymentCheckoutShippingMethod', info.shippingMethod, PaymentStep.Shipping)}
      </div>

      {termsUrl && (
        <Checkbox
          className="terms"
          name="checkout_tos"
          checked={areTermsAccepted}
          label={renderTerms(translate('PaymentCheckoutAcceptRecurrent', chatTitle ?? title), termsUrl)}
          onCheck={onTermsChange}
        />
      )}
    </div>
  );
};

/**
 * The picture loads by its hash, and a placeholder takes its place until there is a URL.
 */
const InvoicePicture = ({ photo }: { photo: AppWebDocument }) => {
  const url = useMediaHashUrl(getWebDocumentHash(photo));
  // The dimensions may be missing, in which case the placeholder gets neither width nor height.
  const { width, height } = photo.dimensions ?? {};

  return (
    <div className="invoice-picture">
      {url ? (
        <img src={url} alt="" crossOrigin="anonymous" draggable={false} />
      ) : (
        <Skeleton width={width} height={height} forceAspectRatio />
      )}
    </div>
  );
};

/**
 * Puts the value above its label. With no value, or one equal to the label, the label is returned
 * alone, so the same words don't appear twice.
 */
function renderRowTexts(label: string, value?: string) {
  if (!value || value === label) return label;
  return (
    <>
      <span className="title" dir="auto">
        {renderText(value)}
      </span>
      <span className="subtitle">{label}</span>
    </>
  );
}

/** Turns the words between asterisks into a link to the terms. */
function renderTerms(text: string, termsUrl: string) {
  // For example, 'I accept the *terms* of Shop' gives 'I accept the ', 'terms' and ' of Shop'. Any
  // further asterisks are dropped when the rest is joined.
  const [start, link, ...end] = text.split('*');
  // A text without asterisks has no second part, so it is shown as it is, without a link.
  if (!link) return text;
  return (
    <>
      {start}
      <SafeLink url={termsUrl} text={link} />
      {end.join('')}
    </>
  );
}

export default memo(Checkout);
