import {
  getSelectedRange,
  insertHtmlInSelection,
  isRangeInsideElement,
  placeCaretAtEnd,
  type Ref,
  type Signal,
  type SignalSetter,
  useBooleanState,
  useLayoutFlags,
  useStableCallback,
} from '../../../framework';
import type { AppFormattedText, AppSticker } from '../../../shared/types';
import { toCustomEmojiText } from '../../common/customEmoji/toCustomEmojiText';
import { formattedTextToEditorHtml } from '../../common/formattedText/editorHtml';
import { forgetEdits } from '../input/forgetEdits';
import { usePremiumEmojiHint } from '../paste/usePremiumEmojiHint';
import { withoutLastSymbol } from './withoutLastSymbol';

type Options = {
  inputRef: Ref<HTMLDivElement | undefined>;
  getHtml: Signal<string>;
  setHtml: SignalSetter<string>;
  canUseCustomEmoji: boolean;
};

const MENU_SELECTOR = '.SymbolMenuButton';

/** Inserts symbols from the menu into the text. Returns the props of the menu's button and of the input beside it. */
export function useSymbolMenu({ inputRef, getHtml, setHtml, canUseCustomEmoji }: Options) {
  const { isMobile } = useLayoutFlags();
  const [isOpen, open, markClosed] = useBooleanState();
  const showPremiumHint = usePremiumEmojiHint();

  const close = useStableCallback(() => {
    // Returns the focus to the input, so that keyboard users can continue to write.
    if (!isMobile && findFocusInMenu()) inputRef.current?.focus();
    markClosed();
  });

  function insert(text: AppFormattedText) {
    const html = formattedTextToEditorHtml(text);
    edit(
      () => document.execCommand('insertHTML', false, html),
      () => insertHtmlInSelection(html),
      () => getHtml() + html,
    );
  }

  const removeSymbol = useStableCallback(() => {
    edit(
      () => document.execCommand('delete'),
      () => {
        const selection = document.getSelection()!;
        if (selection.isCollapsed) selection.modify('extend', 'backward', 'character');
        selection.deleteFromDocument();
      },
      () => withoutLastSymbol(getHtml()),
    );
  });

  /**
   * Changes the text. Elsewhere than on phones, this uses a command that the user can undo. It focuses the input, which
   * would open the keyboard of a phone.
   */
  function edit(command: () => void, changeSelection: () => void, getNewHtml: () => string) {
    const input = inputRef.current!;
    const range = getSelectedRange();
    const hasCaret = range && isRangeInsideElement(range, input.id);
    if (!isMobile) {
      const focused = findFocusInMenu();
      if (!hasCaret) placeCaretAtEnd(input, true);
      command();
      focused?.focus({ preventScroll: true });
    } else if (hasCaret) {
      changeSelection();
      const { startContainer, startOffset } = getSelectedRange()!;
      forgetEdits(input);
      document.getSelection()!.collapse(startContainer, startOffset);
      setHtml(input.innerHTML);
    } else {
      setHtml(getNewHtml());
    }
  }

  const handleEmojiSelect = useStableCallback((text: string) => insert({ text }));

  const handleCustomEmojiSelect = useStableCallback((customEmoji: AppSticker) => {
    if (!customEmoji.isFree && !canUseCustomEmoji) {
      showPremiumHint();
      return false;
    }
    insert(toCustomEmojiText(customEmoji));
    return true;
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
    // On phones, either the keyboard or the menu is open.
    inputProps: { shouldSuppressFocus: isMobile && isOpen, onSuppressedFocus: close },
  };
}

function findFocusInMenu() {
  const { activeElement } = document;
  return activeElement?.closest(MENU_SELECTOR) ? (activeElement as HTMLElement) : undefined;
}
