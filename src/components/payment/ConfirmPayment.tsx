import { followPageLink } from '../../app/links/processDeepLink';
import { toOutsideAddress } from '../../app/links/toOutsideAddress';
import Vexel, { useStableCallback, useTranslateFunction } from '../../framework';
import { getActions } from '../../global';
import OutsidePage from '../common/outsidePage/OutsidePage';
import type { PageEvent } from '../common/outsidePage/pageEvents';
import './ConfirmPayment.scss';

type OwnProps = {
  url?: string;
  /** The invoice pays for hidden media: the chat with these stays open. */
  isExtendedMedia?: boolean;
  /** The page has made a token of the card. */
  onCard: () => void;
  onClose: () => void;
};

type EventData = { path_full?: unknown; credentials?: { type?: unknown; token?: unknown } } | undefined;

/** The page on which the provider takes the card, or the bank has the payment confirmed. */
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
    />
  );
};

export default ConfirmPayment;
