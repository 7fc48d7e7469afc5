/*
 * Shows the menu of a sponsored message, with up to three items: about the sponsor, about ads and
 * hiding the ad. It keeps its own open state, and each handler goes through close, which updates
 * that state and tells the parent.
 */
import Vexel, { useBooleanState, useTranslateFunction } from '../../../../framework';
import { getActions, getGlobal } from '../../../../global';
import { selectIsCurrentUserPremium, selectIsPremiumPurchaseBlocked } from '../../../../global/selectors';
import { dropFalsy } from '../../../../shared/collections';
import type { AppSponsoredMessage } from '../../../../shared/types';
import type { ContextMenuAction } from '../../../ui/menus/contextActions';
import MessageContextMenu from './MessageContextMenu';

type OwnProps = {
  message: AppSponsoredMessage;
  /** The position in the window at which the menu opens. */
  anchor?: { x: number; y: number };
  onAboutAds: () => void;
  onClose: () => void;
  onCloseAnimationEnd: () => void;
};

const SponsoredMessageContextMenuContainer = ({
  message: { sponsorInfo, additionalInfo },
  anchor,
  onAboutAds,
  onClose,
  onCloseAnimationEnd,
}: OwnProps) => {
  const translate = useTranslateFunction();
  // Starts open, so mounting the component with an anchor shows the menu at once.
  const [isOpen, , hide] = useBooleanState(true);
  if (!anchor) return undefined;

  const global = getGlobal();
  // The hideAd item leads to the premium modal, so it's offered only to users who don't have
  // Premium and can buy it.
  const canBuyPremium = !selectIsCurrentUserPremium(global) && !selectIsPremiumPurchaseBlocked(global);

  // Hiding comes through the local state, which lets the menu play its closing transition before
  // onCloseAnimationEnd is called.
  function close() {
    hide();
    onClose();
  }

  const aboutAds: ContextMenuAction = {
    icon: 'help',
    title: translate('SponsoredMessageInfo'),
    handler: () => {
      onAboutAds();
      close();
    },
  };
  // Empty parts are dropped before joining, so a sponsor without additionalInfo gives one line
  // with no trailing break.
  const aboutSponsor: ContextMenuAction = {
    icon: 'channel',
    title: translate('SponsoredMessageSponsor'),
    handler: () => {
      close();
      getActions().showDialog({ data: { message: [sponsorInfo, additionalInfo].filter(Boolean).join('\n') } });
    },
  };

  const hideAd: ContextMenuAction = {
    icon: 'close',
    title: translate('HideAd'),
    handler: () => {
      close();
      getActions().openPremiumModal();
    },
  };

  // The aboutAds item has no condition, so the list is never empty.
  return (
    <MessageContextMenu
      isOpen={isOpen}
      anchor={anchor}
      items={dropFalsy([Boolean(sponsorInfo) && aboutSponsor, aboutAds, canBuyPremium && hideAd])}
      onClose={close}
      onCloseAnimationEnd={onCloseAnimationEnd}
    />
  );
};

export default SponsoredMessageContextMenuContainer;
