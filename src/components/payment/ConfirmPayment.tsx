import { followPageLink } from '../../app/links/processDeepLink';
import { toOutsideAddress } from '../../app/links/toOutsideAddress';
import Vexel, { useStableCallback, useTranslateFunction } from '../../framework';
import { getActions } from '../../global';
import OutsidePage from '../common/outsidePage/OutsidePage';
import type { PageEvent } from '../common/outsidePage/pageEvents';
import './ConfirmPayment.scss';

type OwnProps = {
  url?: string;
  /** The invoice is for hidden media in a chat, so that chat stays open. */
  isExtendedMedia?: boolean;
  /** Called when the page has created a token for the card. */
  onCard: () => void;
  onClose: () => void;
};

type EventData = { path_full?: unknown; credentials?: { type?: unknown; token?: unknown } } | undefined;

/** Shows the provider's page for the card, or the bank's page on which the payment is confirmed. */
const ConfirmPayment = ({ url, isExtendedMedia, onCard, onClose }: OwnProps) => {
  const translate = useTranslateFunction();
  const address = toOutsideAddress(url);

  const handleEvent = useStableCallback(({ eventType, eventData }: PageEvent) => {
    const { path_full: path, credentials } = (eventData as EventData) ?? {};
    if (eventType === 'payment_form_submit') {
      const { type, token } = credentials ?? {};
      if (typeof type !== 'string' || typeof token !== 'string') return;
      getActions().setSmartGlocalCardInfo({ type, token });
      onCard();
      return;
    }
    if (eventType === 'web_app_open_vx_link' && typeof path === 'string' && !isExtendedMedia) followPageLink(path);
    onClose();
  });

  if (!address) return undefined;

  return (
    <OutsidePage
      className="ConfirmPayment"
      url={address}
      title={translate('Checkout.WebConfirmation.Title')}
      allow="payment"
      sandbox="allow-modals allow-forms allow-scripts allow-same-origin allow-top-navigation"
      onEvent={handleEvent}
      onRemove={onClose}
    />
  );
};

export default ConfirmPayment;
