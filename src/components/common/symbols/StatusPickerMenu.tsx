/*
 * Shows a picker for the emoji status in a menu placed below the status button. Picking an emoji
 * hands it to the owner and closes the menu, while the sticker menu offers timed choices that set
 * the status directly through a global action. The first section of the picker is built from the
 * default status set and the recent statuses. As long as the sticker menu is open, a press on the
 * backdrop doesn't close the picker beneath it.
 */
import Vexel, {
  type Ref,
  stopPropagation,
  useDeferredEffect,
  useMemo,
  usePersistentRef,
  useStableCallback,
  useState,
  useTranslateFunction,
} from '../../../framework';
import { getActions, withGlobal } from '../../../global';
import { selectStickerSet } from '../../../global/selectors';
import { dedupeByField } from '../../../shared/collections';
import { DEFAULT_STATUS_ICON_ID, RECENT_SYMBOL_SET_ID } from '../../../shared/constants';
import { clampValue } from '../../../shared/numbers';
import { serverNowSeconds } from '../../../shared/serverTime';
import type { AppSticker, AppStickerSet } from '../../../shared/types';
import { trapFocus } from '../../ui/focus/dialogFocus';
import Icon from '../../ui/Icon';
import Menu from '../../ui/menus/Menu';
import PremiumIcon from '../peers/PremiumIcon';
import CustomEmojiPicker from './sets/CustomEmojiPicker';
import StickerMenu, { STICKER_MENU_SELECTOR } from './sets/StickerMenu';
import type { SymbolSet } from './sets/symbolSets';
import './StatusPickerMenu.scss';

type OwnProps = {
  isOpen: boolean;
  statusButtonRef: Ref<HTMLElement | undefined>;
  onEmojiStatusSelect: (emojiStatus: { id: string }) => void;
  onClose: () => void;
};

type StateProps = { defaultSet?: AppStickerSet; recentStatuses?: AppSticker[] };

const HOUR = 3600;
const DAY = 24 * HOUR;
/**
 * Each entry holds a text key, the number shown in that text and the duration in seconds, so the
 * last one shows 2 and lasts 172800 seconds. The number and the duration must be changed together.
 */
const EMOJI_STATUS_DURATIONS = [
  ['SetTimeoutFor.Hours', 1, HOUR],
  ['SetTimeoutFor.Hours', 2, 2 * HOUR],
  ['SetTimeoutFor.Hours', 8, 8 * HOUR],
  ['SetTimeoutFor.Days', 1, DAY],
  ['SetTimeoutFor.Days', 2, 2 * DAY],
] as const;
const EDGE_MARGIN = 8;

/** The menu in which premium users choose the emoji beside their name. */
const StatusPickerMenu = ({
  isOpen,
  statusButtonRef,
  defaultSet,
  recentStatuses,
  onEmojiStatusSelect,
  onClose,
}: OwnProps & StateProps) => {
  const translate = useTranslateFunction();
  const bubbleRef = usePersistentRef<HTMLDivElement>();
  const contentRef = usePersistentRef<HTMLDivElement>();
  const [place, setPlace] = useState({ left: 0, top: 0, originX: 0 });
  const [isStickerMenuOpen, setIsStickerMenuOpen] = useState(false);

  // The menu's right edge follows the button's, but stays within the window. With a button from
  // 200 to 240, a menu 320 wide and a window 800 wide, 240 - 320 = -80 is raised to 8. The origin
  // is then 220 - 8 = 212, so the menu still grows from the middle of the button.
  useDeferredEffect(() => {
    if (!isOpen) return undefined;
    const { left, right, bottom } = statusButtonRef.current!.getBoundingClientRect();
    // The layout width ignores transforms, so a menu that is still scaled by its opening
    // transition is measured at its full size.
    const { offsetWidth } = bubbleRef.current!;
    const menuLeft = clampValue(right - offsetWidth, EDGE_MARGIN, window.innerWidth - offsetWidth - EDGE_MARGIN);
    setPlace({ left: menuLeft, top: bottom + EDGE_MARGIN, originX: (left + right) / 2 - menuLeft });
    // The returned function is the cleanup of the effect, so the focus is released when the menu
    // closes.
    return trapFocus(contentRef.current!);
  }, [isOpen]);

  const select = useStableCallback((emojiStatus: { id: string }) => {
    onEmojiStatusSelect(emojiStatus);
    onClose();
  });

  // Until the stickers of the default set are there, the picker gets no section of its own from
  // here, not even the default icon. A recent status that is also in the default set appears once.
  const firstSets = useMemo((): SymbolSet[] => {
    if (!defaultSet?.stickers) return [];
    const recent: SymbolSet = {
      id: RECENT_SYMBOL_SET_ID,
      title: translate('RecentStickers'),
      cover: <Icon name="recent" />,
      hasNoTitle: true,
      isEmoji: true,
      stickers: dedupeByField([...defaultSet.stickers, ...(recentStatuses ?? [])], 'id'),
      leadingCells: [
        <button
          key={DEFAULT_STATUS_ICON_ID}
          type="button"
          className="StickerButton default-status"
          tabIndex={-1}
          onClick={() => select({ id: DEFAULT_STATUS_ICON_ID })}
        >
          <PremiumIcon big withGradient />
        </button>,
      ],
    };
    return [recent];
  }, [defaultSet, recentStatuses, translate]);

  // These handlers don't use `select`, because the owner's callback has no place for an expiry
  // time. They have to close the menu themselves.
  const getStickerActions = useStableCallback((id: string) =>
    EMOJI_STATUS_DURATIONS.map(([langKey, count, duration]) => ({
      title: translate(langKey, count, 'i'),
      icon: 'timer' as const,
      handler() {
        // The expiry is a point in time and not a duration: one hour chosen at server second 1000
        // gives 4600. Counting from the server's time keeps a wrong device clock from shifting it.
        getActions().setEmojiStatus({ emojiStatus: { id }, expires: serverNowSeconds() + duration });
        onClose();
      },
    })),
  );

  return (
    <Menu
      ref={bubbleRef}
      className="StatusPickerMenu"
      isOpen={isOpen}
      style={`left: ${place.left}px; top: ${place.top}px`}
      transformOriginX={place.originX}
      noCompact
      noCloseOnBackdrop={isStickerMenuOpen}
      backdropExcludedSelector={STICKER_MENU_SELECTOR}
      withPortal
      onClose={onClose}
    >
      <div ref={contentRef} className="status-picker" onKeyDown={stopPropagation}>
        <CustomEmojiPicker firstSets={firstSets} onSelect={select} />
        <StickerMenu containerRef={contentRef} getActions={getStickerActions} onToggle={setIsStickerMenuOpen} />
      </div>
    </Menu>
  );
};

/**
 * The set is looked up only once its id is known. Before that, the menu can already open, but
 * without its first section.
 */
export default withGlobal<OwnProps>((global): StateProps => {
  const { defaultStatusIconsId, customEmojis } = global;
  return {
    defaultSet: defaultStatusIconsId ? selectStickerSet(global, defaultStatusIconsId) : undefined,
    recentStatuses: customEmojis.statusRecent.emojis,
  };
})(StatusPickerMenu);
