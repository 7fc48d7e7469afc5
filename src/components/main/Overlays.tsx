/*
 * Mounts what opens over the page from a single table, which pairs each component with a check of
 * the state. The container runs the checks and passes the results as props keyed by table index.
 * Overlays hands each Overlay the flag with its own index, and Overlay mounts the component while
 * it is open and for CLOSE_MS afterwards. The position in the table therefore links a check, its
 * flag and its component, and both passes must use the same order.
 */
import { Bundles } from '../../app/bundles';
import { lateComponent } from '../../app/lateComponent';
import Vexel, { type Component, memo, useLingeringValue } from '../../framework';
import { withGlobal } from '../../global';
import {
  selectIsCallMinimized,
  selectIsMediaViewerOpen,
  selectIsStoryViewerOpen,
  selectTabRecord,
} from '../../global/selectors';
import type { GlobalState, TabState } from '../../global/types';

/**
 * An overlay gets no other prop than isOpen, so it has to find its data by itself. It is also
 * still mounted after that data has left the state, and needs something to show while it fades
 * out.
 */
type OverlayComponent = Component<{ isOpen: boolean }>;
/**
 * The tab is looked up once for all checks; the global state is for those that need more, such as
 * the calls. A check must tell "absent" from "falsy" where that matters: deleteFolderDialogModal
 * is compared with undefined, so even a value of 0 would count as open. Checks can also exclude
 * each other: the group call window needs phoneCall to be empty, so it isn't open during a phone
 * call. The main premium dialog counts as closed once isClosing is set, even if isOpen is still
 * true.
 */
type OpenCheck = (tab: TabState, global: GlobalState) => boolean;

/** Longer than any overlay needs to fade out. */
const CLOSE_MS = 1000;

/**
 * The components that open over the page, and the conditions for it. These
 * run on every change of the state, so they must only look up values.
 */
const OVERLAYS: readonly (readonly [OverlayComponent, OpenCheck])[] = [
  [lateComponent('mediaViewer', 'MediaViewer'), (_tab, global) => selectIsMediaViewerOpen(global)],
  [lateComponent('story', 'StoryViewer'), (_tab, global) => selectIsStoryViewerOpen(global)],
  [lateComponent(Bundles.Extra, 'Notifications'), (tab) => tab.notifications.length > 0],
  [lateComponent(Bundles.Extra, 'Dialogs'), (tab) => tab.dialogs.length > 0],
  [lateComponent(Bundles.Extra, 'ForwardRecipientPicker'), (tab) => Boolean(tab.forwardMessages.isModalShown)],
  [
    lateComponent(Bundles.Extra, 'DraftRecipientPicker'),
    (tab) => Boolean(tab.requestedDraft && !tab.requestedDraft.chatId),
  ],
  [lateComponent('newContact', 'NewContactModal'), (tab) => Boolean(tab.newContact)],
  [lateComponent('newChat', 'InviteViaLinkModal'), (tab) => Boolean(tab.inviteViaLinkModal)],
  [lateComponent('chatDialogs', 'ChatDialog'), (tab) => Boolean(tab.chatDialog)],
  [lateComponent('language', 'ChatLanguageModal'), (tab) => Boolean(tab.chatLanguageModal)],
  [lateComponent('calendar', 'HistoryCalendar'), (tab) => Boolean(tab.historyCalendarSelectedAt)],
  [lateComponent('stickerSet', 'CustomEmojiSetsModal'), (tab) => Boolean(tab.openedCustomEmojiSetIds)],
  [lateComponent('stickerSet', 'StickerSetModal'), (tab) => Boolean(tab.openedStickerSetShortName)],
  [lateComponent('map', 'MapModal'), (tab) => Boolean(tab.mapModal)],
  [lateComponent('reactions', 'ReactionPicker'), (tab) => Boolean(tab.reactionPicker?.position)],
  [lateComponent('reactions', 'ReactorListModal'), (tab) => Boolean(tab.reactorModal)],
  [lateComponent(Bundles.Extra, 'SafeLinkModal'), (tab) => Boolean(tab.safeLinkModalUrl)],
  [lateComponent('limits', 'PremiumLimitReachedModal'), (tab) => Boolean(tab.limitReachedModal)],
  [lateComponent('webApp', 'WebAppModal'), (tab) => Boolean(tab.webApp)],
  [lateComponent('webApp', 'GameModal'), (tab) => Boolean(tab.openedGame)],
  [lateComponent('webApp', 'BotTrustModal'), (tab) => Boolean(tab.botTrustRequest)],
  [lateComponent('webApp', 'AttachBotInstallModal'), (tab) => Boolean(tab.requestedAttachBotInstall)],
  [lateComponent('webApp', 'AttachBotRecipientPicker'), (tab) => Boolean(tab.requestedAttachBotInChat)],
  [lateComponent('webApp', 'UrlAuthModal'), (tab) => Boolean(tab.urlAuth)],
  [
    lateComponent('premium', 'PremiumMainModal'),
    ({ premiumModal }) => Boolean(premiumModal?.isOpen && !premiumModal.isClosing),
  ],
  [lateComponent('premium', 'GiftPremiumModal'), (tab) => Boolean(tab.giftPremiumModal?.isOpen)],
  [lateComponent('premium', 'BoostModal'), (tab) => Boolean(tab.boostModal)],
  [lateComponent('premium', 'GiftCodeModal'), (tab) => Boolean(tab.giftCodeModal)],
  [lateComponent('payment', 'PaymentModal'), (tab) => Boolean(tab.payment.isPaymentModalOpen)],
  [lateComponent('payment', 'ReceiptModal'), (tab) => Boolean(tab.payment.receipt)],
  [lateComponent('sharedFolders', 'ChatlistModal'), (tab) => Boolean(tab.chatlistModal)],
  [lateComponent('sharedFolders', 'DeleteFolderDialog'), (tab) => tab.deleteFolderDialogModal !== undefined],
  [lateComponent('confetti', 'ConfettiContainer'), (tab) => Boolean(tab.confetti)],
  // The windows of calls only open in the master tab, which
  // plays the sound. They stay mounted while they are minimized.
  [lateComponent(Bundles.Calls, 'PhoneCall'), (tab, { phoneCall }) => Boolean(tab.isMasterTab && phoneCall)],
  [
    lateComponent(Bundles.Calls, 'GroupCall'),
    (tab, { phoneCall, groupCalls }) => Boolean(tab.isMasterTab && !phoneCall && groupCalls.activeGroupCallId),
  ],
  [lateComponent(Bundles.Calls, 'ActiveCallHeader'), (_tab, global) => selectIsCallMinimized(global)],
  [lateComponent(Bundles.Calls, 'RatePhoneCallModal'), (tab) => Boolean(tab.ratingPhoneCall)],
];

/** Renders the component while it is open, and until it has faded out. */
const Overlay = memo(({ Content, isOpen }: { Content: OverlayComponent; isOpen: boolean }) => {
  // False becomes undefined, so that closing counts as the value going away, and the hook keeps
  // returning the last true for a while. For example, an overlay that closes at 0 ms gets isOpen =
  // false at once and starts to fade, but it is unmounted only at about 1000 ms. An overlay that
  // hasn't been open yet isn't rendered at all.
  const isMounted = useLingeringValue(isOpen || undefined, CLOSE_MS);
  return isMounted && <Content isOpen={isOpen} />;
});

/**
 * The props object is the set of flags itself, so a flag is read by its number. The index can
 * serve as the key because the table is constant. Since Overlay is memoized, a change of one flag
 * renders only that overlay again.
 */
const Overlays = (areOpen: Record<number, boolean>) => (
  <>
    {OVERLAYS.map(([Content], index) => (
      <Overlay key={index} Content={Content} isOpen={areOpen[index]} />
    ))}
  </>
);

export default memo(
  withGlobal((global) => {
    const tab = selectTabRecord(global);
    // Spreading the array gives an object such as { 0: false, 1: true }, as props need to be an
    // object. The checks return booleans and not the state's own objects, so a change inside the
    // data of an open dialog leaves these props equal.
    return { ...OVERLAYS.map(([, isOpen]) => isOpen(tab, global)) };
  })(Overlays),
);
