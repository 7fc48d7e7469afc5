import {
  attachKeyHandlers,
  getShortcutLetter,
  HAS_COARSE_POINTER,
  hasOverlayLayer,
  placeCaretAtEnd,
  queueMeasureTask,
  queueReflowTask,
  type Ref,
  useDeferredEffect,
  useEffectWithPreviousDeps,
  useStableCallback,
} from '../../../framework';
import { isInMenu } from '../../ui/menus/menuFocus';

type Options = {
  inputRef: Ref<HTMLDivElement | undefined>;
  chatId: string;
  /** A change of it means that the user wants to write. */
  replyInfo: unknown;
  canAutoFocus: boolean;
  /** Takes what is typed while nothing else that takes text has the focus. */
  canCaptureTyping: boolean;
  /** It stands in a window of its own, above which no other takes the typing. */
  isInOverlay?: boolean;
};

const FOCUS_CAPTURE_IGNORED_KEYS = new Set([
  'Esc',
  'Escape',
  'Enter',
  'PageUp',
  'PageDown',
  'Meta',
  'Alt',
  'Ctrl',
  'ArrowDown',
  'ArrowUp',
  'Control',
  'Shift',
  // It goes from one control to the next.
  'Tab',
  // They open the menu of what has the focus, such as that of a message.
  'ContextMenu',
  'F10',
]);
const TEXT_FIELD_SELECTOR = 'input, textarea, [contenteditable="true"]';
const OTHER_FIELD_SELECTOR = 'input, textarea';
/** They press what has the focus, turn it, or lead to what is beside it. */
const CONTROL_KEY = /^(Arrow\w+|Home|End| )$/;

/** Brings the caret into the message input when the user is about to write. */
export function useInputFocus({
  inputRef,
  chatId,
  replyInfo,
  canAutoFocus,
  canCaptureTyping,
  isInOverlay = false,
}: Options) {
  const focusInput = useStableCallback(() => {
    if (inputRef.current) placeCaretAtEnd(inputRef.current);
  });

  useEffectWithPreviousDeps(
    ([previousChatId]) => {
      // On a touch screen the keyboard would cover the messages.
      if (!canAutoFocus || HAS_COARSE_POINTER) return;

      // In the frame that shows the chat, although it may still slide: the next key is meant for it.
      queueReflowTask(() => {
        // The chat may have been chosen in a search field, which is then done with. Later, whoever writes in another field
        // would go on here without seeing it.
        if (chatId !== previousChatId || !document.activeElement?.matches(OTHER_FIELD_SELECTOR)) focusInput();
      });
    },
    [chatId, replyInfo, canAutoFocus],
  );

  useDeferredEffect(
    () =>
      attachKeyHandlers({
        onTab(event) {
          // From anywhere else the key leads to the next control.
          const hasFocus = document.activeElement && document.activeElement !== document.body;
          if (hasFocus || event.shiftKey || hasOverlayLayer()) return false;

          event.preventDefault();
          queueMeasureTask(focusInput);
          return true;
        },
      }),
    [],
  );

  useDeferredEffect(() => {
    if (!canCaptureTyping) return undefined;

    function handleKeyDown(event: KeyboardEvent) {
      // At once: the letter goes to whatever has the focus when the key has been handled.
      if (isMeantForInput(event, isInOverlay) && inputRef.current) placeCaretAtEnd(inputRef.current, true);
    }

    document.addEventListener('keydown', handleKeyDown, true);
    return () => document.removeEventListener('keydown', handleKeyDown, true);
  }, [canCaptureTyping, isInOverlay]);
}

function isMeantForInput(event: KeyboardEvent, isInOverlay: boolean) {
  const { key, target, ctrlKey, metaKey } = event;
  if ((hasOverlayLayer() && !isInOverlay) || FOCUS_CAPTURE_IGNORED_KEYS.has(key)) return false;

  const element = target as HTMLElement;
  if (element.closest(TEXT_FIELD_SELECTOR) || element.isContentEditable) return false;
  // There letters lead to what begins with them.
  if (element.matches('select') || isInMenu(element)) return false;
  if (element !== document.body && CONTROL_KEY.test(key)) return false;

  const isCopying = (ctrlKey || metaKey) && getShortcutLetter(event) === 'c';
  const isSelecting = key.startsWith('Arrow') && !document.getSelection()?.isCollapsed;
  return !isCopying && !isSelecting;
}
