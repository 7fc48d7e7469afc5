/*
 * Connects a bot's page in the global state with the component that displays it. The selector
 * collects the tab's opened page, its bot, the theme and the payment state, and the component
 * converts the stored address before it passes everything to `WebApp`. Nothing is rendered until
 * the address, the bot and the theme are all present.
 */
import { toOutsideAddress } from '../../app/links/toOutsideAddress';
import Vexel, { memo } from '../../framework';
import { withGlobal } from '../../global';
import { selectCurrentChat, selectTabRecord, selectTheme, selectUser } from '../../global/selectors';
import type { OpenWebApp, PageDevice, ThemeKey } from '../../global/types';
import type { AppUser } from '../../shared/types';
import { freezeWhenClosed } from '../ui/helpers/freezeWhenClosed';
import type { InvoiceState } from './bridge/useAppInvoice';
import WebApp from './WebApp';

type OwnProps = { isOpen: boolean };

/**
 * `slug` is omitted because it already travels inside `webApp`.
 */
type StateProps = Omit<InvoiceState, 'slug'> & {
  webApp?: OpenWebApp;
  bot?: AppUser;
  isInstalled?: boolean;
  isBotChatOpen?: boolean;
  allowedDevices?: readonly PageDevice[];
  theme?: ThemeKey;
};

/** Shows a bot's page inside the client. */
const WebAppModal = ({ webApp, bot, theme, ...props }: OwnProps & StateProps) => {
  const url = toOutsideAddress(webApp?.url);
  if (!url || !bot || !theme) return undefined;
  // The key gives each opening a new component, so that the next page doesn't receive old answers.
  return <WebApp key={webApp!.openingId} {...props} webApp={webApp!} url={url} bot={bot} theme={theme} />;
};

export default memo(
  withGlobal<OwnProps>((global, { isOpen }): StateProps => {
    const { webApp, payment } = selectTabRecord(global);
    // The empty result leaves `webApp` undefined, so the component returns before it reaches
    // `webApp!`.
    if (!isOpen || !webApp) return {};
    const chat = selectCurrentChat(global);
    // `isBotChatOpen` is also true when no chat is open at all, not only when the bot's own chat
    // is.
    return {
      webApp,
      bot: selectUser(global, webApp.botId),
      isInstalled: webApp.botId in global.attachMenu.bots,
      isBotChatOpen: !chat || chat.id === webApp.botId,
      allowedDevices: global.pageDevicesByBotId[webApp.botId],
      theme: selectTheme(global),
      isPaymentModalOpen: payment.isPaymentModalOpen,
      paymentStatus: payment.status,
    };
  })(freezeWhenClosed(WebAppModal)),
);
