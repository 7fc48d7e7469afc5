import { isUserWriting } from '../../../app/page/userInput';
import {
  attachKeyHandlers,
  getShortcutLetter,
  HAS_COARSE_POINTER,
  hasOverlayLayer,
  placeCaretAtEnd,
  queueMeasureTask,
  queueReflowTask,
  type Ref,
  TEXT_FIELD_SELECTOR,
  useDeferredEffect,
  useEffectWithPreviousDeps,
  useStableCallback,
} from '../../../framework';
import { getGlobal } from '../../../global';
import { selectFocusedMessageId } from '../../../global/selectors';
import { isReachedByKeyboard } from '../../ui/focus/keyboardUse';
import { isInMenu } from '../../ui/focus/menuFocus';
import { SEARCHED_SELECTOR } from '../../ui/focus/searchTyping';
import { canTakeFocus } from '../../ui/focus/tabStops';

type Options = {
  inputRef: Ref<HTMLDivElement | undefined>;
  chatId: string;
  threadId: number;
  /** When the answered message changes, the input gets the focus. */
  replyInfo: unknown;
  canAutoFocus: boolean;
  /** Whether letters go into the input if they are typed while no other text field has the focus. */
  canCaptureTyping: boolean;
  /** The input belongs to an overlay, so that it also captures typing while one is open. */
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
  // Tab moves the focus to the next control.
  'Tab',
  // These keys open the context menu of the focused element, such as a message.
  'ContextMenu',
  'F10',
]);
/**
 * Other fields, and a story that is closing. If it was opened by keyboard, it returns the focus to where this happened.
 */
const KEEPS_FOCUS_SELECTOR = 'input, textarea, #StoryViewer :focus-visible';
/** These keys press the focused control, change its value, or move to the next one. */
const CONTROL_KEY = /^(Arrow\w+|Home|End| )$/;

/** Focuses the message input when the user is about to write. */
export function useInputFocus({
  inputRef,
  chatId,
  threadId,
  replyInfo,
  canAutoFocus,
  canCaptureTyping,
  isInOverlay = false,
}: Options) {
  const focusInput = useStableCallback(() => {
    if (inputRef.current) placeCaretAtEnd(inputRef.current);
  });

  useEffectWithPreviousDeps(
    ([previousChatId, previousThreadId, previousReplyInfo]) => {
      if (!canAutoFocus) return;
      const isNewChat = chatId !== previousChatId || threadId !== previousThreadId;
      // On touch screens, the keyboard would cover the messages. It only opens when the user chooses one to answer.
      const isAnswering = !isNewChat && replyInfo && replyInfo !== previousReplyInfo;
      if (HAS_COARSE_POINTER && !isAnswering) return;

      // The input gets the focus in the same frame in which the chat appears, even if it's still sliding in. The next
      // key is meant for it.
      queueReflowTask(() => {
        // A newly opened chat takes the focus even from a search field in which it was chosen, but not in the middle of a
        // word. Later, a field keeps the focus in any case.
        const { activeElement } = document;
        // Keyboard users who jump to a message of the chat find the focus there.
        const isJump =
          isNewChat && selectFocusedMessageId(getGlobal(), chatId, threadId) && isReachedByKeyboard(activeElement);
        const isFieldUsed = activeElement?.matches(KEEPS_FOCUS_SELECTOR) && (!isNewChat || isUserWriting());
        if (!isJump && !isFieldUsed) focusInput();
      });
    },
    [chatId, threadId, replyInfo, canAutoFocus],
  );

  useDeferredEffect(
    () =>
      attachKeyHandlers({
        onTab(event) {
          // If another element has the focus, Tab moves to the next control as usual.
          const hasFocus = document.activeElement && document.activeElement !== document.body;
          const isInReach = !hasOverlayLayer() && inputRef.current && canTakeFocus(inputRef.current);
          if (hasFocus || event.shiftKey || !isInReach) return false;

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
      // The focus has to change at once, since the letter goes to the element that has it after this event.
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
  if (element.closest(`${TEXT_FIELD_SELECTOR}, ${SEARCHED_SELECTOR}`) || element.isContentEditable) return false;
  // In menus and selects, letters choose the items that begin with them.
  if (element.matches('select') || isInMenu(element)) return false;
  if (element !== document.body && CONTROL_KEY.test(key)) return false;

  const isCopying = (ctrlKey || metaKey) && getShortcutLetter(event) === 'c';
  const isSelecting = key.startsWith('Arrow') && !document.getSelection()?.isCollapsed;
  return !isCopying && !isSelecting;
}
