import { Bundles } from '../../app/bundles';
import { selectIsMediaViewerOpen, selectIsStoryViewerOpen } from '../../global/selectors';
import { makeOverlays } from './makeOverlays';

/** What opens over the page: the name under which the bundle exports it, and when. */
const Overlays = makeOverlays(Bundles.Extra, {
  MediaViewer: (_tab, global) => selectIsMediaViewerOpen(global),
  StoryViewer: (_tab, global) => selectIsStoryViewerOpen(global),
  Notifications: (tab) => tab.notifications.length > 0,
  Dialogs: (tab) => tab.dialogs.length > 0,
  ForwardRecipientPicker: (tab) => Boolean(tab.forwardMessages.isModalShown),
  DraftRecipientPicker: (tab) => Boolean(tab.requestedDraft && !tab.requestedDraft.chatId),
  NewContactModal: (tab) => Boolean(tab.newContact),
  InviteViaLinkModal: (tab) => Boolean(tab.inviteViaLinkModal),
  ChatDialog: (tab) => Boolean(tab.chatDialog),
  ChatLanguageModal: (tab) => Boolean(tab.chatLanguageModal),
  HistoryCalendar: (tab) => Boolean(tab.historyCalendarSelectedAt),
  CustomEmojiSetsModal: (tab) => Boolean(tab.openedCustomEmojiSetIds),
  StickerSetModal: (tab) => Boolean(tab.openedStickerSetShortName),
  MapModal: (tab) => Boolean(tab.mapModal),
  ReactionPicker: (tab) => Boolean(tab.reactionPicker?.position),
  ReactorListModal: (tab) => Boolean(tab.reactorModal),
  SafeLinkModal: (tab) => Boolean(tab.safeLinkModalUrl),
  PremiumLimitReachedModal: (tab) => Boolean(tab.limitReachedModal),
  WebAppModal: (tab) => Boolean(tab.webApp),
  GameModal: (tab) => Boolean(tab.openedGame),
  BotTrustModal: (tab) => Boolean(tab.botTrustRequest),
  AttachBotInstallModal: (tab) => Boolean(tab.requestedAttachBotInstall),
  AttachBotRecipientPicker: (tab) => Boolean(tab.requestedAttachBotInChat),
  UrlAuthModal: (tab) => Boolean(tab.urlAuth),
  PremiumMainModal: ({ premiumModal }) => Boolean(premiumModal?.isOpen && !premiumModal.isClosing),
  GiftPremiumModal: (tab) => Boolean(tab.giftPremiumModal?.isOpen),
  BoostModal: (tab) => Boolean(tab.boostModal),
  GiftCodeModal: (tab) => Boolean(tab.giftCodeModal),
  PaymentModal: (tab) => Boolean(tab.payment.isPaymentModalOpen),
  ReceiptModal: (tab) => Boolean(tab.payment.receipt),
  ChatlistModal: (tab) => Boolean(tab.chatlistModal),
  DeleteFolderDialog: (tab) => tab.deleteFolderDialogModal !== undefined,
  ConfettiContainer: (tab) => Boolean(tab.confetti),
});

export default Overlays;
