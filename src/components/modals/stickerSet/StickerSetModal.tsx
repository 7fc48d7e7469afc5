/*
 * Displays a set of stickers or custom emoji, with a button that adds or removes the set. The tab
 * state holds the set's short name: opening the dialog requests the stickers, and a loading sign
 * is shown until the selector delivers them. Clicks on stickers and entries of the sticker menu
 * both end in `send`, which checks for Premium and then calls `sendPicked`. After sending,
 * `showSent` closes the dialog.
 */
import Vexel, {
  HAS_COARSE_POINTER,
  memo,
  scaleWithText,
  useDeferredEffect,
  useIntersectionPool,
  usePersistentRef,
  usePreviousWhileEmpty,
  useStableCallback,
  useState,
  useTranslateFunction,
} from '../../../framework';
import { getActions, getGlobal, withGlobal } from '../../../global';
import {
  selectIsCurrentUserPremium,
  selectShouldLoopStickers,
  selectStickerSet,
  selectTabRecord,
} from '../../../global/selectors';
import { joinClassNames } from '../../../shared/classNames';
import { PUBLIC_LINK_PREFIX } from '../../../shared/constants';
import type { AppSticker, AppStickerSet } from '../../../shared/types';
import { copyText } from '../../common/helpers/copyText';
import { type PickedTarget, selectPickedTarget } from '../../common/helpers/pickedTarget';
import { renderText } from '../../common/helpers/renderText';
import { sendPicked } from '../../common/helpers/sendPicked';
import { useArrowGrid } from '../../common/symbols/picker/useArrowGrid';
import { getSendingActions } from '../../common/symbols/sendingActions';
import StickerButton from '../../common/symbols/sets/StickerButton';
import StickerMenu from '../../common/symbols/sets/StickerMenu';
import Button from '../../ui/Button';
import Modal from '../../ui/dialogs/Modal';
import IconButton from '../../ui/IconButton';
import DropdownMenu from '../../ui/menus/DropdownMenu';
import MenuItem from '../../ui/menus/MenuItem';
import Loading from '../../ui/placeholders/Loading';
import { useScheduleCalendar } from '../calendar/useScheduleCalendar';
import './StickerSetModal.scss';

type OwnProps = { isOpen: boolean };

/**
 * `messageList`, `canSendStickers` and the other fields about the chat come from `PickedTarget`,
 * which `selectPickedTarget` fills below.
 */
type StateProps = PickedTarget & {
  /**
   * Undefined while no set is opened.
   */
  shortName?: string;
  stickerSet?: AppStickerSet;
  canAnimate: boolean;
  isCurrentUserPremium: boolean;
};

/**
 * Before scaling, emoji get half the side length of stickers, 36 against 72, so more of them fit
 * into a row.
 */
const EMOJI_SIZE_MODAL = scaleWithText(36);
const STICKER_SIZE_MODAL = scaleWithText(72);
const SIGHT_THROTTLE_MS = 200;
const SIGHT_MARGIN = 100;

/** Shows all stickers of a set. The user can add the set, or send one of its stickers. */
const StickerSetModal = ({
  isOpen,
  shortName,
  messageList,
  canSendStickers,
  canScheduleUntilOnline,
  canAnimate,
  isSavedMessages,
  isCurrentUserPremium,
  ...state
}: OwnProps & StateProps) => {
  const translate = useTranslateFunction();
  const listRef = usePersistentRef<HTMLDivElement>();
  const canvasRef = usePersistentRef<HTMLCanvasElement>();
  const [isScrolled, setIsScrolled] = useState(false);
  const { observe } = useIntersectionPool({
    rootRef: listRef,
    throttleMs: SIGHT_THROTTLE_MS,
    margin: SIGHT_MARGIN,
    isDisabled: !isOpen,
  });
  const grid = useArrowGrid(listRef);
  // The hook gives a function that asks for the sending time and the calendar belonging to it. The
  // calendar must be rendered in this dialog, or the question could not appear.
  const [askForTime, calendar] = useScheduleCalendar(canScheduleUntilOnline);

  // While the dialog closes, it keeps its content.
  const set = usePreviousWhileEmpty(state.stickerSet);
  // Until a set is there, all of these are undefined. The set then counts as not added.
  const { isEmoji, stickers, installedDate, isArchived } = set ?? {};
  // An archived set counts as not added even if it has an installation date, so the button offers
  // to add it.
  const isAdded = Boolean(installedDate) && !isArchived;
  // Custom emoji can be viewed here but not sent. Without `canSend`, the stickers get no click
  // handler and the menu is not rendered.
  const canSend = canSendStickers && !isEmoji;

  const close = useStableCallback(() => getActions().closeStickerSetModal());

  // The short name is a dependency, so a different set is also loaded if it replaces the current
  // one while the dialog is open.
  useDeferredEffect(() => {
    if (isOpen && shortName) getActions().loadStickers({ stickerSetInfo: { shortName } });
  }, [isOpen, shortName]);

  // A sticker with an effect is locked for users without Premium. Custom emoji are never locked
  // here.
  const isLocked = (sticker: AppSticker) => !isEmoji && Boolean(sticker.hasEffect) && !isCurrentUserPremium;

  const send = useStableCallback((sticker: AppSticker, isSilent?: boolean, shouldSchedule?: boolean) => {
    // Locked stickers keep their click handler, so the check has to happen here. The click then
    // leads to the Premium dialog, and this one is not closed.
    if (isLocked(sticker)) {
      getActions().openPremiumModal({ initialSection: 'premium_stickers' });
      return;
    }
    // The order changes only for a set the user has added, and only if the setting is on. The
    // setting is read at the moment of sending, so it needs no prop.
    const shouldUpdateStickerSetOrder = isAdded && getGlobal().settings.byKey.shouldUpdateStickerSetOrder;
    // Closing is left to `onSent` and does not happen here, because with `shouldSchedule` the user
    // first needs the calendar that this dialog renders.
    sendPicked(
      { messageList, sticker, isSilent, shouldUpdateStickerSetOrder },
      { shouldSchedule, askForTime, onSent: showSent },
    );
  });

  function showSent() {
    close();
    // On touch screens, the sticker search covers the chat, so it closes.
    if (HAS_COARSE_POINTER) getActions().setStickerSearchQuery({ query: undefined });
  }

  // The menu passes only an id, so the sticker is looked up in the current set. An unknown or
  // locked sticker gets an empty list, which keeps the menu from offering what `send` would
  // refuse.
  const getMenuActions = useStableCallback((stickerId: string) => {
    const sticker = stickers?.find(({ id }) => id === stickerId);
    if (!sticker || isLocked(sticker)) return [];
    return getSendingActions(translate, isSavedMessages, (isSilent, shouldSchedule) =>
      send(sticker, isSilent, shouldSchedule),
    );
  });

  // One action both adds and removes the set. The set can be asserted to exist, as the button is
  // rendered only when it does.
  const toggleSet = useStableCallback(() => {
    getActions().toggleStickerSet({ stickerSetId: set!.id });
    close();
  });

  // The path depends on the kind of set: a sticker set with the short name "Cats" gives
  // "addstickers/Cats" after the prefix, an emoji set "addemoji/Cats". The menu item exists only
  // if there is a set.
  const copyLink = useStableCallback(() => {
    copyText(`${PUBLIC_LINK_PREFIX}${isEmoji ? 'addemoji' : 'addstickers'}/${set!.shortName}`, translate('LinkCopied'));
  });

  // The key is put together from two choices. An added emoji set gives
  // "StickerPack.RemoveEmojiCount", and a sticker set not yet added gives
  // "StickerPack.AddStickerCount". A search for the full keys will not find this place, so keep
  // all four texts when tidying up.
  function getButtonText({ count }: AppStickerSet) {
    const key = `StickerPack.${isAdded ? 'Remove' : 'Add'}${isEmoji ? 'Emoji' : 'Sticker'}Count`;
    return translate(key, count, 'i');
  }

  // A general title is used until the set is there. The rendered title is for display, while the
  // label of the dialog takes the plain `set.title`.
  const title = set ? renderText(set.title, ['emoji', 'links']) : translate('AccDescrStickerSet');
  const header = (
    <div className={joinClassNames('modal-header', isScrolled && 'with-top-border')}>
      <IconButton icon="close" ariaLabel={translate('Close')} onClick={close} />
      <div className="modal-title" dir="auto">
        {title}
      </div>
      {set && (
        <DropdownMenu className="stickers-more-menu" positionX={translate.isRtl ? 'left' : 'right'}>
          <MenuItem icon="copy" onClick={copyLink}>
            {translate('StickersCopy')}
          </MenuItem>
        </DropdownMenu>
      )}
    </div>
  );

  // The header keeps its close button while the set is loading, so the user can leave at any time.
  // The stickers are out of the tab order and lie in one toolbar, which takes its keyboard props
  // from `grid`. They all share the canvas at the start of the grid.
  return (
    <Modal
      className={joinClassNames('StickerSetModal', isEmoji && 'custom-emoji')}
      isOpen={isOpen}
      header={header}
      ariaLabel={set?.title ?? translate('AccDescrStickerSet')}
      onClose={close}
    >
      {set && stickers ? (
        <>
          <div
            ref={listRef}
            className="sticker-set-stickers custom-scroll"
            role="toolbar"
            {...grid}
            onScroll={({ currentTarget }) => setIsScrolled(currentTarget.scrollTop > 0)}
          >
            <div className="sticker-set-grid">
              <canvas ref={canvasRef} className="shared-canvas" />
              {stickers.map((sticker) => (
                <StickerButton
                  key={sticker.id}
                  sticker={sticker}
                  size={isEmoji ? EMOJI_SIZE_MODAL : STICKER_SIZE_MODAL}
                  tabIndex={-1}
                  noPlay={!canAnimate}
                  withPremiumBadge={!isEmoji && sticker.hasEffect}
                  isLocked={isLocked(sticker)}
                  observe={observe}
                  sharedCanvasRef={canvasRef}
                  onClick={canSend ? send : undefined}
                />
              ))}
            </div>
            {canSend && <StickerMenu containerRef={listRef} getActions={getMenuActions} />}
          </div>
          <Button size="smaller" color={isAdded ? 'danger' : 'primary'} isText={isAdded} onClick={toggleSet}>
            {getButtonText(set)}
          </Button>
        </>
      ) : (
        <Loading />
      )}
      {calendar}
    </Modal>
  );
};

export default memo(
  withGlobal<OwnProps>((global): StateProps => {
    // Without a short name no set is looked up. The component then goes on showing the previous
    // one while it closes.
    const shortName = selectTabRecord(global).openedStickerSetShortName;
    return {
      shortName,
      stickerSet: shortName ? selectStickerSet(global, { shortName }) : undefined,
      ...selectPickedTarget(global),
      canAnimate: selectShouldLoopStickers(global),
      isCurrentUserPremium: selectIsCurrentUserPremium(global),
    };
  })(StickerSetModal),
);
