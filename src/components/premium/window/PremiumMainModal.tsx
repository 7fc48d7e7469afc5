/*
 * Connects the Premium dialog with the global state and switches between the offer and the pages
 * of single features. The container reads the modal's state, looks up the people and the status
 * emoji, and passes them down while the dialog is open. Opening can be held back briefly until the
 * sticker set of a status has arrived. Choosing a feature stores the section locally, and Back
 * clears it. A purchase goes through an invoice or a bot link, and success is celebrated with
 * confetti over the dialog.
 */
import Vexel, {
  memo,
  queueMeasureTask,
  useDeferredEffect,
  useDelayedCall,
  useEffectWithPreviousDeps,
  usePersistentRef,
  useStableCallback,
  useState,
  useTranslateFunction,
} from '../../../framework';
import { getActions, withGlobal } from '../../../global';
import { selectIsCurrentUserPremium, selectStickerSet, selectTabRecord, selectUser } from '../../../global/selectors';
import type { PremiumTabState } from '../../../global/types';
import { PUBLIC_LINK_PREFIX } from '../../../shared/constants';
import type { AppConfig, AppPremiumPromo, AppSticker, AppStickerSet, AppUser } from '../../../shared/types';
import Modal from '../../ui/dialogs/Modal';
import { freezeWhenClosed } from '../../ui/helpers/freezeWhenClosed';
import Transition from '../../ui/transitions/Transition';
import WayBack from '../../ui/WayBack';
import PremiumFeatureModal from '../features/PremiumFeatureModal';
import PremiumHeader from './PremiumHeader';
import PremiumOffer from './PremiumOffer';
import './PremiumMainModal.scss';

type OwnProps = { isOpen: boolean };

/**
 * All fields are optional, because the container returns an empty object while the dialog is
 * closed.
 */
type StateProps = Partial<Pick<AppConfig, 'premiumInvoiceSlug' | 'premiumBotUsername' | 'premiumPromoOrder'>> & {
  modal?: PremiumTabState['premiumModal'];
  fromUser?: AppUser;
  toUser?: AppUser;
  isGiftSent?: boolean;
  /** The emoji status of the person whose badge has opened the dialog. */
  statusEmoji?: AppSticker;
  /**
   * Undefined until the set has loaded, and for good if it no longer exists.
   */
  statusSet?: AppStickerSet;
  isPremium?: boolean;
};

/**
 * After this time the dialog opens without the set.
 */
const SET_PATIENCE_MS = 3000;

/** Shows the advantages of Premium, and lets the user buy it. */
const PremiumMainModal = ({
  isOpen,
  modal,
  fromUser,
  toUser,
  isGiftSent,
  statusEmoji,
  statusSet,
  isPremium = false,
  premiumInvoiceSlug,
  premiumBotUsername,
  premiumPromoOrder,
}: OwnProps & StateProps) => {
  const translate = useTranslateFunction();
  const dialogRef = usePersistentRef<HTMLDivElement>();
  const { promo, initialSection, isGift, isSuccess = false, monthsAmount } = modal ?? {};
  // Stored with the `promo` it was made for. A choice without a section means that the user has
  // gone back to the offer, which is different from having no choice yet.
  const [choice, setChoice] = useState<{ promo?: AppPremiumPromo; section?: string }>();
  // Each opening has a new `promo` object. So an old choice doesn't count, and the dialog starts with `initialSection`.
  const section = choice?.promo === promo ? choice?.section : initialSection;
  const isSetAwaited = useAwaitedSet(isOpen, statusEmoji, statusSet);
  const isShown = isOpen && !isSetAwaited;

  // Compares with the previous values, so that confetti appears on a change and not on each
  // render.
  useEffectWithPreviousDeps(
    ([wasOpen, wasSuccess, wasPremium]) => {
      if (!isOpen) return;
      // `wasOpen` is needed because `isPremium` falls back to false without state. Otherwise each
      // opening by a subscriber could look like a purchase.
      const hasBecomePremium = wasOpen && wasPremium === false && isPremium;
      // A dialog that opens with `isSuccess` already set celebrates too. While it stays open and
      // successful, this half of the condition doesn't fire again.
      if ((isSuccess && !(wasOpen && wasSuccess)) || hasBecomePremium) celebrate();
    },
    [isOpen, isSuccess, isPremium] as const,
  );

  function celebrate() {
    // Reading the rectangle is put off to the measuring phase, to avoid forcing a layout in the
    // middle of an update.
    queueMeasureTask(() => {
      const area = dialogRef.current?.getBoundingClientRect();
      // The dialog may not be in the page, for instance while it waits for a sticker set.
      if (!area) return;
      const { top, left, width, height } = area;
      getActions().requestConfetti({ top, left, width, height });
    });
  }

  const close = useStableCallback(() => getActions().closePremiumModal());
  // Closing has two steps. `close` starts the animation, and this call reports its end.
  const finishClosing = useStableCallback(() => getActions().closePremiumModal({ isClosed: true }));
  const openSection = useStableCallback((newSection?: string) => setChoice({ promo, section: newSection }));
  // Drops the arguments of the caller, which `openSection` would take for a section.
  const leaveSection = useStableCallback(() => openSection());

  // The invoice comes first and ignores `startParam`; the dialog stays open behind it. With a bot
  // only, the choice of 12 months leads to `?start=12`, and the dialog closes. If neither is
  // configured, nothing happens.
  const subscribe = useStableCallback((startParam = 'promo') => {
    if (premiumInvoiceSlug) {
      getActions().openInvoice({ slug: premiumInvoiceSlug });
    } else if (premiumBotUsername) {
      getActions().openParlevoxLink({ url: `${PUBLIC_LINK_PREFIX}${premiumBotUsername}?start=${startParam}` });
      close();
    }
  });

  // Must stay below all hooks, since their number and order may not change between renders.
  if (!promo) return undefined;

  return (
    <>
      <Modal
        dialogRef={dialogRef}
        className="PremiumMainModal"
        isOpen={isShown}
        // The dialog has no visible title, because there is no room for one.
        ariaLabel={translate('ParlevoxPremium')}
        onClose={close}
        onCloseAnimationEnd={finishClosing}
      >
        <Transition name="slide" activeKey={section ? 1 : 0} shouldCleanup cleanupExceptionKey={0}>
          {section ? (
            <PremiumFeatureModal
              promo={promo}
              initialSection={section}
              isPremium={isPremium}
              premiumPromoOrder={premiumPromoOrder}
              onBack={leaveSection}
              onClickSubscribe={subscribe}
            />
          ) : (
            <PremiumOffer
              promo={promo}
              isPremium={isPremium}
              hasLegalText={!isGiftSent}
              premiumPromoOrder={premiumPromoOrder}
              onFeature={openSection}
              onSubscribe={subscribe}
              onClose={close}
            >
              <PremiumHeader
                fromUser={fromUser}
                toUser={toUser}
                isGift={isGift}
                isGiftSent={isGiftSent}
                monthsAmount={monthsAmount}
                statusEmoji={statusEmoji}
                statusSet={statusSet}
                isPremium={isPremium}
              />
            </PremiumOffer>
          )}
        </Transition>
      </Modal>
      {/* Must be rendered after the dialog. Otherwise Back would close the dialog first. */}
      {isShown && section && <WayBack onBack={leaveSection} />}
    </>
  );
};

/**
 * Waits a moment for the sticker set of the status, because the header shows its name. Some sets don't exist any more.
 */
function useAwaitedSet(isOpen: boolean, emoji: AppSticker | undefined, set: AppStickerSet | undefined) {
  // Remembers the emoji whose set took too long. A later opening with the same emoji doesn't wait
  // again, but another emoji gets its own wait.
  const [lateEmojiId, setLateEmojiId] = useState<string>();
  const wasShownRef = usePersistentRef(false);
  // A set already marked as missing isn't waited for.
  const isSetMissing = Boolean(emoji && !set && !('isMissing' in emoji.stickerSetInfo));
  // Once the dialog has been visible, it no longer waits. Otherwise an emoji that loads late would
  // hide it again.
  const isAwaited = isOpen && !wasShownRef.current && isSetMissing && emoji!.id !== lateEmojiId;
  // Written during rendering, after the line above has read the value of the previous render.
  // Closing sets it to false, so the next opening may wait again.
  wasShownRef.current = isOpen && !isAwaited;

  useDeferredEffect(() => {
    if (isAwaited) getActions().loadStickers({ stickerSetInfo: emoji!.stickerSetInfo });
  }, [isAwaited]);
  // The delay is only given while waiting. For emoji 5 without a set, `lateEmojiId` becomes 5
  // after 3000 ms, `isAwaited` turns false, and the dialog appears.
  useDelayedCall(() => setLateEmojiId(emoji?.id), isAwaited ? SET_PATIENCE_MS : undefined);
  return isAwaited;
}

export default memo(
  withGlobal<OwnProps>((global, { isOpen }): StateProps => {
    // `isOpen` comes from the parent, so the rest of the state isn't looked up for a closed
    // dialog.
    const modal = isOpen ? selectTabRecord(global).premiumModal : undefined;
    if (!modal) return {};

    const { fromUserId, toUserId, isGift } = modal;
    const fromUser = fromUserId ? selectUser(global, fromUserId) : undefined;
    // The cast adds `undefined`, because the person may have no status or its emoji may not have
    // loaded yet.
    const statusEmoji = global.customEmojis.byId[fromUser?.emojiStatus?.documentId ?? ''] as AppSticker | undefined;
    const { premiumInvoiceSlug, premiumBotUsername, premiumPromoOrder } = global.appConfig ?? {};
    // A gift counts as sent if the current user is the one it comes from. The offer then leaves
    // out the legal text.
    return {
      modal,
      fromUser,
      toUser: toUserId ? selectUser(global, toUserId) : undefined,
      isGiftSent: Boolean(isGift && fromUserId === global.currentUserId),
      statusEmoji,
      statusSet: statusEmoji && selectStickerSet(global, statusEmoji.stickerSetInfo),
      isPremium: selectIsCurrentUserPremium(global),
      premiumInvoiceSlug,
      premiumBotUsername,
      premiumPromoOrder,
    };
  })(freezeWhenClosed(PremiumMainModal)),
);
