import {
  getSelectedRange,
  isRangeInsideElement,
  type Ref,
  type Signal,
  type SignalSetter,
  useBooleanState,
  useLayoutFlags,
  useStableCallback,
} from '../../../framework';
import { ApiMessageEntityTypes } from '../../../shared/constants';
import type { AppSticker } from '../../../shared/types';
import { useTextInsertion } from '../input/useTextInsertion';
import { usePremiumEmojiHint } from '../paste/usePremiumEmojiHint';
import { withoutLastSymbol } from './withoutLastSymbol';

type Options = {
  inputRef: Ref<HTMLDivElement | undefined>;
  getHtml: Signal<string>;
  setHtml: SignalSetter<string>;
  canUseCustomEmoji: boolean;
};

/** Stands for an emoji that has none. */
const PLACEHOLDER_EMOJI = '🙂';

/** Puts what is chosen from the symbol menu into the text. Gives the props of its button and of the input beside it. */
export function useSymbolMenu({ inputRef, getHtml, setHtml, canUseCustomEmoji }: Options) {
  const { isMobile } = useLayoutFlags();
  const [isOpen, open, close] = useBooleanState();
  const insertText = useTextInsertion(getHtml, setHtml);
  const showPremiumHint = usePremiumEmojiHint();

  const handleEmojiSelect = useStableCallback((text: string) => insertText({ text }, inputRef.current));

  const handleCustomEmojiSelect = useStableCallback(({ id, emoji, isFree }: AppSticker) => {
    if (!isFree && !canUseCustomEmoji) {
      showPremiumHint();
      return;
    }
    const text = emoji || PLACEHOLDER_EMOJI;
    const entity = { type: ApiMessageEntityTypes.CustomEmoji, offset: 0, length: text.length, documentId: id } as const;
    insertText({ text, entities: [entity] }, inputRef.current);
  });

  const removeSymbol = useStableCallback(() => {
    const range = getSelectedRange();
    // This way it can be undone.
    if (range && isRangeInsideElement(range, inputRef.current!.id)) document.execCommand('delete');
    else setHtml(withoutLastSymbol(getHtml()));
  });

  return {
    closeSymbolMenu: close,
    buttonProps: {
      inputRef,
      isOpen,
      onOpen: open,
      onClose: close,
      onEmojiSelect: handleEmojiSelect,
      onCustomEmojiSelect: handleCustomEmojiSelect,
      onRemoveSymbol: removeSymbol,
    },
    // On a phone, the on-screen keyboard and the menu take turns.
    inputProps: { shouldSuppressFocus: isMobile && isOpen, onSuppressedFocus: close },
  };
}
