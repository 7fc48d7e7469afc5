import Vexel, {
  HAS_COARSE_POINTER,
  memo,
  type Ref,
  stopPropagation,
  useDeferredEffect,
  useLayoutFlags,
  useMountEffect,
  usePersistentRef,
  useStableCallback,
  useState,
  useTranslateFunction,
} from '../../../framework';
import { getActions } from '../../../global';
import type { AppSticker, AppVideo } from '../../../shared/types';
import Menu from '../../ui/menus/Menu';
import Transition from '../../ui/transitions/Transition';
import EmojiPicker from './emoji/EmojiPicker';
import { GIF_MENU_SELECTOR } from './gifs/GifButton';
import GifPicker from './gifs/GifPicker';
import MobileSymbolMenu from './MobileSymbolMenu';
import SymbolMenuFooter from './SymbolMenuFooter';
import { STICKER_MENU_SELECTOR } from './sets/StickerMenu';
import StickerPicker from './sets/StickerPicker';
import { SymbolMenuTab } from './symbolMenuTabs';
import TextCustomEmojiPicker from './TextCustomEmojiPicker';
import './SymbolMenu.scss';

type MediaProps = {
  canSendStickers: boolean;
  canSendGifs: boolean;
  isSavedMessages: boolean;
  onStickerSelect: (
    sticker: AppSticker,
    isSilent?: boolean,
    shouldSchedule?: boolean,
    shouldPreserveInput?: boolean,
    canUpdateStickerSetsOrder?: boolean,
  ) => void;
  onGifSelect: (gif: AppVideo, isSilent?: boolean, shouldSchedule?: boolean) => void;
  /** Called when the user looks through the stickers. */
  onStickersBrowse: () => void;
};

export type SymbolMenuProps = {
  chatId: string;
  /** The element that contains the button and the menu. A press outside of it closes the menu. */
  containerRef: Ref<HTMLElement | undefined>;
  isOpen: boolean;
  canSendPlainText: boolean;
  /** The handlers for stickers and GIFs. If they are missing, the menu only offers emoji for a text. */
  media?: MediaProps;
  /**
   * The menu belongs to a story. It has a dark background, and no search, since the results would be hidden behind the
   * story.
   */
  isInFront?: boolean;
  onEmojiSelect: (emoji: string) => void;
  /** Returns whether the user may use the custom emoji. */
  onCustomEmojiSelect: (customEmoji: AppSticker) => boolean;
  /** Deletes the character before the caret. */
  onRemoveSymbol: () => void;
  onContextMenuToggle?: (isOpen: boolean) => void;
  onLoad: () => void;
  onClose: () => void;
};

const TAB_COUNT = 4;
const CONTEXT_MENU_SELECTOR = `${STICKER_MENU_SELECTOR}, ${GIF_MENU_SELECTOR}`;

/** The menu with emoji, stickers and GIFs. It only calls its handlers, and sends nothing itself. */
const SymbolMenu = ({
  chatId,
  containerRef,
  isOpen,
  canSendPlainText,
  media,
  isInFront,
  onEmojiSelect,
  onCustomEmojiSelect,
  onRemoveSymbol,
  onContextMenuToggle,
  onLoad,
  onClose,
}: SymbolMenuProps) => {
  const { isMobile } = useLayoutFlags();
  const { isRtl } = useTranslateFunction();
  useMountEffect(onLoad);
  const [activeTab, setActiveTab] = useState(SymbolMenuTab.Emoji);

  useDeferredEffect(() => {
    if (!canSendPlainText) setActiveTab(SymbolMenuTab.Stickers);
  }, [canSendPlainText]);

  const pickedEmojisRef = usePersistentRef<string[]>([]);
  const pickedCustomEmojisRef = usePersistentRef<string[]>([]);
  // The lists of recent symbols are updated when the menu closes, so that they don't change while the user is choosing.
  const rememberPicked = useStableCallback(() => {
    for (const emoji of pickedEmojisRef.current.splice(0)) getActions().addRecentEmoji({ emoji });
    for (const documentId of pickedCustomEmojisRef.current.splice(0)) getActions().addRecentCustomEmoji({ documentId });
  });
  useDeferredEffect(() => (isOpen ? rememberPicked : undefined), [isOpen]);

  const handleEmojiSelect = useStableCallback((native: string, id: string) => {
    pickedEmojisRef.current.push(id);
    onEmojiSelect(native);
  });

  const handleCustomEmojiSelect = useStableCallback((customEmoji: AppSticker) => {
    if (onCustomEmojiSelect(customEmoji)) pickedCustomEmojisRef.current.push(customEmoji.id);
  });

  const handleStickerSelect = useStableCallback((sticker: AppSticker, isSilent?: boolean, shouldSchedule?: boolean) => {
    media!.onStickerSelect(sticker, isSilent, shouldSchedule, true, true);
  });

  const openSearch = useStableCallback(() => {
    const isForStickers = activeTab === SymbolMenuTab.Stickers;
    onClose();
    getActions().setStickerSearchQuery({ query: isForStickers ? '' : undefined });
    getActions().setGifSearchQuery({ query: isForStickers ? undefined : '' });
  });

  function renderTab(tab: SymbolMenuTab) {
    switch (tab) {
      case SymbolMenuTab.Emoji:
        return <EmojiPicker className="picker-tab" onEmojiSelect={handleEmojiSelect} />;
      case SymbolMenuTab.CustomEmoji:
        return <TextCustomEmojiPicker className="picker-tab" chatId={chatId} onSelect={handleCustomEmojiSelect} />;
      case SymbolMenuTab.Stickers:
        return (
          media && (
            <StickerPicker
              className="picker-tab"
              chatId={chatId}
              canSendStickers={media.canSendStickers}
              noContextMenus={isInFront}
              onStickerSelect={handleStickerSelect}
              onBrowse={media.onStickersBrowse}
              onContextMenuToggle={onContextMenuToggle}
            />
          )
        );
      case SymbolMenuTab.GIFs:
        return (
          media && (
            <GifPicker
              className="picker-tab"
              canSendGifs={media.canSendGifs}
              isSavedMessages={media.isSavedMessages}
              onGifSelect={media.onGifSelect}
              onContextMenuToggle={onContextMenuToggle}
            />
          )
        );
    }
  }

  const content = (
    <div className="SymbolMenu-content" onKeyDown={stopPropagation}>
      <Transition className="SymbolMenu-main" name="slide" activeKey={activeTab} renderCount={TAB_COUNT}>
        {renderTab(activeTab)}
      </Transition>
      <SymbolMenuFooter
        activeTab={activeTab}
        canSendPlainText={canSendPlainText}
        withMedia={Boolean(media)}
        onSwitchTab={setActiveTab}
        onRemoveSymbol={onRemoveSymbol}
        onSearch={isInFront ? undefined : openSearch}
        onClose={isMobile ? onClose : undefined}
      />
    </div>
  );

  if (isMobile) {
    return (
      <MobileSymbolMenu
        className={isInFront ? 'component-theme-dark' : undefined}
        isOpen={isOpen}
        isInFront={isInFront || !media}
        onClose={onClose}
      >
        {content}
      </MobileSymbolMenu>
    );
  }
  return (
    <Menu
      className="SymbolMenu"
      isOpen={isOpen}
      positionX={isRtl ? 'right' : 'left'}
      positionY="bottom"
      noCompact
      containerRef={containerRef}
      // With a mouse, the menu closes when the pointer leaves it. A click outside may be meant for the text.
      noCloseOnBackdrop={!HAS_COARSE_POINTER}
      backdropExcludedSelector={CONTEXT_MENU_SELECTOR}
      onClose={onClose}
    >
      {content}
    </Menu>
  );
};

export default memo(SymbolMenu);
