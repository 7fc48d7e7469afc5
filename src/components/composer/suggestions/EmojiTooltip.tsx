/*
 * Shows custom and ordinary emoji in one strip, which is used with the keyboard while the focus
 * stays in the input. One index runs through both kinds, custom ones first, and drives the
 * highlight, the scrolling and the spoken hints. Enter and clicks end in the same two functions,
 * which insert the emoji and then add it to the recent ones. The parent supplies the lists and
 * closes the strip.
 */
import Vexel, {
  memo,
  useHorizontalWheelScroll,
  useIntersectionPool,
  usePersistentRef,
  useStableCallback,
  useTranslateFunction,
} from '../../../framework';
import { getActions } from '../../../global';
import type { AppSticker } from '../../../shared/types';
import type { Emoji } from '../../../text/emoji/emojiData';
import EmojiButton from '../../common/symbols/emoji/EmojiButton';
import StickerButton from '../../common/symbols/sets/StickerButton';
import { freezeWhenClosed } from '../../ui/helpers/freezeWhenClosed';
import ComposerTooltip from '../tooltips/ComposerTooltip';
import { useKeyboardNavigation } from '../tooltips/useKeyboardNavigation';
import { useSelectionInView } from '../tooltips/useSelectionInView';
import { useSpokenSuggestions } from '../tooltips/useSpokenSuggestions';
import { CUSTOM_EMOJI_SIZE, OBSERVE_THROTTLE_MS } from './CustomEmojiTooltip';

type OwnProps = {
  isOpen: boolean;
  emojis: Emoji[];
  customEmojis: AppSticker[];
  onEmojiSelect: (native: string) => void;
  onCustomEmojiSelect: (customEmoji: AppSticker) => void;
  onClose: () => void;
};

/** Suggests emoji for the word after a colon. */
const EmojiTooltip = ({ isOpen, emojis, customEmojis, onEmojiSelect, onCustomEmojiSelect, onClose }: OwnProps) => {
  const translate = useTranslateFunction();
  const stripRef = usePersistentRef<HTMLDivElement>();
  // Only the custom emoji are observed. The ordinary ones get no observer.
  const { observe } = useIntersectionPool({
    rootRef: stripRef,
    throttleMs: OBSERVE_THROTTLE_MS,
    isDisabled: !isOpen,
  });
  useHorizontalWheelScroll(stripRef, !isOpen, true);

  // The character itself is inserted, while the recent emoji are stored by id.
  const chooseEmoji = useStableCallback((native: string, id: string) => {
    onEmojiSelect(native);
    getActions().addRecentEmoji({ emoji: id });
  });
  const chooseCustomEmoji = useStableCallback((customEmoji: AppSticker) => {
    onCustomEmojiSelect(customEmoji);
    getActions().addRecentCustomEmoji({ documentId: customEmoji.id });
  });

  // The order of items must be the order of the buttons below, since selectedIndex refers to both.
  // With 3 custom emoji, index 2 is the last of them, and index 4 is emojis[1].
  const selectedIndex = useKeyboardNavigation<AppSticker | Emoji>({
    isActive: isOpen,
    isHorizontal: true,
    items: [...customEmojis, ...emojis],
    shouldRemoveSelectionOnReset: true,
    onSelect(item) {
      // Only ordinary emoji have the field native, which tells the two kinds apart. A sticker type
      // with such a field would break this.
      if ('native' in item) chooseEmoji(item.native, item.id);
      else chooseCustomEmoji(item);
    },
    onClose,
  });
  // The index is matched with the buttons in the strip, so another button among them would shift
  // the selection.
  useSelectionInView(stripRef, 'button', selectedIndex, true);
  useSpokenSuggestions({
    isOpen,
    count: customEmojis.length + emojis.length,
    hint: translate('The right arrow key selects one, and Enter inserts it.'),
    listRef: stripRef,
    selectedIndex,
  });

  return (
    <ComposerTooltip
      ref={stripRef}
      className="EmojiTooltip"
      isOpen={isOpen}
      isStrip
      ariaLabel={translate('Emoji')}
      hasOptions
    >
      {customEmojis.map((customEmoji, index) => (
        <StickerButton
          key={customEmoji.id}
          isOption
          isSelected={selectedIndex === index}
          sticker={customEmoji}
          size={CUSTOM_EMOJI_SIZE}
          title={customEmoji.emoji}
          tabIndex={-1}
          observe={observe}
          onClick={chooseCustomEmoji}
        />
      ))}
      {emojis.map((emoji, index) => (
        <EmojiButton
          key={emoji.id}
          emoji={emoji}
          isFocused={selectedIndex === customEmojis.length + index}
          onClick={chooseEmoji}
        />
      ))}
    </ComposerTooltip>
  );
};

export default memo(freezeWhenClosed(EmojiTooltip));
