import Vexel, {
  type ElementEvent,
  getShortcutLetter,
  HAS_COARSE_POINTER,
  memo,
  PLATFORM_IS_MOBILE,
  PointerButton,
  type Ref,
  removeAllSelections,
  type Signal,
  useGetterState,
  useLayoutFlags,
  usePersistentRef,
  useStableCallback,
  useState,
  useTranslateFunction,
} from '../../framework';
import { getActions, withGlobal } from '../../global';
import { selectCanPlayAnimatedEmojis, selectChosenReplyInfo, selectIsInSelectMode } from '../../global/selectors';
import { joinClassNames } from '../../shared/classNames';
import { EDITABLE_INPUT_ID } from '../../shared/constants';
import type { AppInputMessageReplyInfo } from '../../shared/types';
import { ZERO_WIDTH_SPACE } from '../../text/html';
import Icon from '../ui/Icon';
import '../common/formattedText/formattedText.scss';
import CountdownText from '../ui/counters/CountdownText';
import { hasFormatLeft, isInputEmpty } from './input/isInputEmpty';
import { FORMATS_BY_KEY, isTypedFormat } from './input/textFormats';
import { useFormatterOpening } from './input/useFormatterOpening';
import { useInputContent } from './input/useInputContent';
import { useInputCustomEmojiLayer } from './input/useInputCustomEmojiLayer';
import { useInputFocus } from './input/useInputFocus';
import TextFormatter from './TextFormatter';
import './MessageInput.scss';

export type ForcedPlaceholder = { typed: string; text: string };

type OwnProps = {
  /** The editable element. */
  ref?: Ref<HTMLDivElement | undefined>;
  id: string;
  chatId: string;
  threadId: number;
  /** The number of characters that may still be typed, shown beside the text. */
  captionLimit?: number;
  isAttachmentModalInput?: boolean;
  isStoryInput?: boolean;
  /** Tells the animated emoji of this input apart from those of others. */
  customEmojiPrefix: string;
  editableInputId?: string;
  isReady: boolean;
  /** An inactive input is empty, whatever text its parent holds. */
  isActive: boolean;
  getHtml: Signal<string>;
  placeholder: string;
  /** If set, the placeholder counts down to `timedPlaceholderDate`, which is in seconds of server time. */
  timedPlaceholderLangKey?: string;
  timedPlaceholderDate?: number;
  /** Shown after the typed text, in place of the placeholder. */
  getForcedPlaceholder?: Signal<ForcedPlaceholder | undefined>;
  canSendPlainText?: boolean;
  canAutoFocus: boolean;
  noFocusInterception?: boolean;
  /** A click doesn't focus the input, but calls `onSuppressedFocus`. */
  shouldSuppressFocus?: boolean;
  shouldSuppressTextFormatter?: boolean;
  onUpdate: (html: string) => void;
  onSuppressedFocus?: () => void;
  onSend: () => void;
  onScroll?: (event: Event) => void;
  onFocus?: () => void;
  onBlur?: () => void;
};

type StateProps = {
  messageSendKeyCombo: 'enter' | 'ctrl-enter';
  replyInfo?: AppInputMessageReplyInfo;
  isSelectModeActive: boolean;
  canPlayAnimatedEmojis: boolean;
};

const INPUT_MAX_HEIGHT = { modal: 160, story: 128, mobile: 256, default: 416 };

/** The field for messages, with formats, emoji and several lines. Its parent holds the text as HTML. */
const MessageInput = ({
  ref,
  id,
  chatId,
  threadId,
  captionLimit,
  isAttachmentModalInput,
  isStoryInput,
  customEmojiPrefix,
  editableInputId = EDITABLE_INPUT_ID,
  isReady,
  isActive,
  getHtml,
  placeholder,
  timedPlaceholderLangKey,
  timedPlaceholderDate,
  getForcedPlaceholder,
  canSendPlainText,
  canAutoFocus,
  noFocusInterception,
  shouldSuppressFocus,
  shouldSuppressTextFormatter = false,
  messageSendKeyCombo,
  replyInfo,
  isSelectModeActive,
  canPlayAnimatedEmojis,
  onUpdate,
  onSuppressedFocus,
  onSend,
  onScroll,
  onFocus,
  onBlur,
}: OwnProps & StateProps) => {
  const translate = useTranslateFunction();
  const { isMobile } = useLayoutFlags();
  const ownRef = usePersistentRef<HTMLDivElement>();
  const inputRef = ref ?? ownRef;
  const scrollerRef = usePersistentRef<HTMLDivElement>();
  const canvasRef = usePersistentRef<HTMLCanvasElement>();
  const canvasHqRef = usePersistentRef<HTMLCanvasElement>();
  const videoContainerRef = usePersistentRef<HTMLDivElement>();
  const isRefocusingRef = usePersistentRef(false);
  const [endedCountdown, setEndedCountdown] = useState<number>();

  const canWrite = isAttachmentModalInput || canSendPlainText;
  const isOnTouchPhone = isMobile && PLATFORM_IS_MOBILE;
  const forcedPlaceholder = useGetterState(() => getForcedPlaceholder?.(), [getForcedPlaceholder]);
  const isTouched = useGetterState(() => Boolean(isActive && getHtml()), [isActive, getHtml]);
  const isCountingDown =
    timedPlaceholderLangKey && timedPlaceholderDate && timedPlaceholderDate !== endedCountdown && !forcedPlaceholder;

  const heightKind = isAttachmentModalInput ? 'modal' : isStoryInput ? 'story' : isMobile ? 'mobile' : 'default';
  useInputContent({ inputRef, scrollerRef, getHtml, isActive, maxHeight: INPUT_MAX_HEIGHT[heightKind] });
  useInputFocus({
    inputRef,
    chatId,
    threadId,
    replyInfo,
    canAutoFocus,
    canCaptureTyping:
      Boolean(chatId) &&
      (isAttachmentModalInput ? isActive : editableInputId === EDITABLE_INPUT_ID) &&
      !isOnTouchPhone &&
      !isSelectModeActive &&
      !shouldSuppressFocus &&
      !noFocusInterception,
    isInOverlay: isAttachmentModalInput,
  });
  useInputCustomEmojiLayer({
    inputRef,
    canvasRef,
    canvasHqRef,
    videoContainerRef,
    getHtml,
    prefix: customEmojiPrefix,
    canPlay: canPlayAnimatedEmojis,
    isReady,
    isActive,
  });
  const { formatter, examineSelection, noteContextMenu, handleContextMenu } = useFormatterOpening({
    inputRef,
    inputId: editableInputId,
    scrollerRef,
    isSuppressed: shouldSuppressTextFormatter,
  });

  const handleInput = useStableCallback(
    ({ currentTarget: input, inputType }: ElementEvent<HTMLDivElement, InputEvent>) => {
      const isEmpty = isInputEmpty(input);
      if (isEmpty && hasFormatLeft(input) && inputType.startsWith('delete')) {
        // The user has deleted everything, but Chromium keeps the last line break with its format. This also calls the
        // handler again.
        document.execCommand('undo');
        document.getSelection()!.selectAllChildren(input);
        document.execCommand('insertHTML', false, '<br>');
        return;
      }
      onUpdate(isEmpty ? '' : input.innerHTML);

      // Without the blur, the browser would give the next letters the format of the deleted text.
      if (isEmpty && !HAS_COARSE_POINTER) {
        isRefocusingRef.current = true;
        input.blur();
        removeAllSelections();
        input.focus();
        // The next text belongs before the line break that may be left.
        document.getSelection()!.collapse(input, 0);
        isRefocusingRef.current = false;
      }
    },
  );

  const handleKeyDown = useStableCallback((event: KeyboardEvent) => {
    const { key, ctrlKey, metaKey, altKey, shiftKey } = event;
    if (key === 'Backspace') passZeroWidthSpace();

    const isControlled = ctrlKey || metaKey;
    // In a caption or a reply to a story, these keys don't lead to the messages behind it.
    const canLeaveToMessages = !getHtml() && !isAttachmentModalInput && !isStoryInput;

    if (canLeaveToMessages && isControlled && (key === 'ArrowUp' || key === 'ArrowDown')) {
      event.preventDefault();
      getActions().replyToNextMessage({ targetIndexDelta: key === 'ArrowDown' ? 1 : -1 });
    } else if (key === 'Enter' && !shiftKey) {
      if (isOnTouchPhone || (messageSendKeyCombo === 'ctrl-enter' && !isControlled)) return;
      event.preventDefault();
      formatter.onClose();
      onSend();
    } else if (canLeaveToMessages && key === 'ArrowUp' && !isControlled && !altKey) {
      event.preventDefault();
      // If the user has typed something by then, the last message isn't edited.
      getActions().editLastMessage({ isStillMeant: () => !getHtml() });
    } else if (isControlled && !altKey && !shiftKey) {
      const format = FORMATS_BY_KEY[getShortcutLetter(event)];
      if (!isTypedFormat(format)) return;
      // Without this, Firefox would open its bookmarks for Ctrl+B.
      event.preventDefault();
      document.execCommand(format);
    }
  });

  const handleMouseDown = useStableCallback((event: MouseEvent) => {
    if (event.button === PointerButton.Secondary) noteContextMenu();
    // The mouse button is often released outside of the field.
    else document.addEventListener('mouseup', examineSelection, { once: true });
  });

  const handleFocus = useStableCallback(({ currentTarget: input }: { readonly currentTarget: HTMLDivElement }) => {
    if (shouldSuppressFocus) input.blur();
    else if (!isRefocusingRef.current) onFocus?.();
  });

  const handleBlur = useStableCallback(() => {
    if (!isRefocusingRef.current) onBlur?.();
  });

  const handleRefusedClick = useStableCallback(() => getActions().showAllowedMessageTypesNotification({ chatId }));

  return (
    // biome-ignore lint/a11y/useKeyWithClickEvents: keyboard events reach the text box inside
    <div
      id={id}
      className="MessageInput"
      dir={translate.isRtl ? 'rtl' : undefined}
      onClick={shouldSuppressFocus ? onSuppressedFocus : undefined}
    >
      {/* biome-ignore lint/a11y/useKeyWithClickEvents: the click only explains why nothing can be written */}
      <div
        ref={scrollerRef}
        className="custom-scroll input-scroller"
        onScroll={onScroll}
        onClick={canWrite ? undefined : handleRefusedClick}
      >
        <div className="input-scroller-content">
          {/* biome-ignore lint/a11y/useSemanticElements: a text area can't contain formats or images */}
          <div
            ref={inputRef}
            id={editableInputId}
            className={joinClassNames(
              'form-control allow-selection',
              isTouched && 'touched',
              shouldSuppressFocus && 'focus-disabled',
            )}
            contentEditable={Boolean(canWrite)}
            role="textbox"
            aria-multiline
            aria-label={placeholder || translate('Message')}
            dir="auto"
            tabIndex={0}
            onInput={handleInput}
            onKeyDown={handleKeyDown}
            onKeyUp={examineSelection}
            onMouseDown={handleMouseDown}
            onContextMenu={handleContextMenu}
            onTouchCancel={examineSelection}
            onFocus={handleFocus}
            onBlur={handleBlur}
          />
          {!forcedPlaceholder && (
            <span className={joinClassNames('placeholder-text', !canWrite && 'with-icon')} aria-hidden>
              {!canWrite && <Icon name="lock-badge" className="placeholder-icon" />}
              {isCountingDown ? (
                <CountdownText
                  langKey={timedPlaceholderLangKey}
                  endsAt={timedPlaceholderDate}
                  onEnd={() => setEndedCountdown(timedPlaceholderDate)}
                />
              ) : (
                placeholder
              )}
            </span>
          )}
          <canvas ref={canvasRef} className="shared-canvas" />
          <canvas ref={canvasHqRef} className="shared-canvas" />
          <div ref={videoContainerRef} className="absolute-video-container" />
        </div>
      </div>
      {captionLimit !== undefined && <div className="max-length-indicator">{captionLimit}</div>}
      <TextFormatter {...formatter} />
      {forcedPlaceholder && (
        <span className="forced-placeholder" dir="auto">
          <span className="typed">{forcedPlaceholder.typed}</span>
          {forcedPlaceholder.text}
        </span>
      )}
    </div>
  );
};

/**
 * Moves the caret past a zero-width space. Otherwise, Backspace would only delete this space, and seem to have no
 * effect.
 */
function passZeroWidthSpace() {
  const selection = document.getSelection();
  const { focusNode, focusOffset, isCollapsed } = selection ?? {};
  if (isCollapsed && focusNode instanceof Text && focusNode.data[focusOffset! - 1] === ZERO_WIDTH_SPACE) {
    selection!.modify('move', 'backward', 'character');
  }
}

export default memo(
  withGlobal<OwnProps>(
    (global, { chatId, threadId }): StateProps => ({
      messageSendKeyCombo: global.settings.byKey.messageSendKeyCombo,
      replyInfo: selectChosenReplyInfo(global, chatId, threadId),
      isSelectModeActive: selectIsInSelectMode(global),
      canPlayAnimatedEmojis: selectCanPlayAnimatedEmojis(global),
    }),
  )(MessageInput),
);
