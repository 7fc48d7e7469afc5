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
  /** The user is looking for a sticker. */
  onStickersBrowse: () => void;
};

export type SymbolMenuProps = {
  chatId: string;
  /** Holds the button and the menu: a press elsewhere closes it. */
  containerRef: Ref<HTMLElement | undefined>;
  isOpen: boolean;
  canSendPlainText: boolean;
  /** What can be sent by itself. Missing where the symbols only go into a text. */
  media?: MediaProps;
  /** It belongs to a story, which hides what a search would find, and is watched on black. */
  isInFront?: boolean;
  onEmojiSelect: (emoji: string) => void;
  /** Tells whether the user may have it. */
  onCustomEmojiSelect: (customEmoji: AppSticker) => boolean;
  /** Deletes what stands before the caret. */
  onRemoveSymbol: () => void;
  onContextMenuToggle?: (isOpen: boolean) => void;
  onLoad: () => void;
  onClose: () => void;
};

const TAB_COUNT = 4;
const CONTEXT_MENU_SELECTOR = `${STICKER_MENU_SELECTOR}, ${GIF_MENU_SELECTOR}`;

/** From here people choose what they don't type. It sends nothing by itself. */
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
  // The lists of recent ones stay as they are until the user has chosen all.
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
      // With a mouse, leaving it is enough, and a click may be meant for the text.
      noCloseOnBackdrop={!HAS_COARSE_POINTER}
      backdropExcludedSelector={CONTEXT_MENU_SELECTOR}
      onClose={onClose}
    >
      {content}
    </Menu>
  );
};

export default memo(SymbolMenu);
