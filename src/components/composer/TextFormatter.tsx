/*
 * Applies formats and links to the selected text, from buttons or from keyboard shortcuts that
 * also work while the toolbar is closed. The parent owns the open state and the selected range;
 * this component reads the formats from that range and hands back a new one after changing the
 * text. Edits mostly go through `document.execCommand`, which acts on the document's selection
 * rather than on a range, so the selection must be in the input at that moment. The link control
 * replaces the buttons for as long as an address is entered.
 */
import Vexel, {
  attachEscHandler,
  cancelEvent,
  getSelectedRange,
  getShortcutLetter,
  memo,
  PointerButton,
  selectRange,
  toElement,
  useDeferredEffect,
  useImmediateEffect,
  useOpenCloseTransition,
  usePersistentRef,
  useStableCallback,
  useState,
  useTranslateFunction,
} from '../../framework';
import { joinClassNames } from '../../shared/classNames';
import type { IconName } from '../../shared/types';
import { ensureProtocol } from '../../text/links/urls';
import IconButton from '../ui/IconButton';
import {
  FORMATS_BY_KEY,
  isTypedFormat,
  readFormats,
  removeFormatTags,
  type TextFormat,
  wrapInFormat,
  wrapInLink,
} from './input/textFormats';
import LinkControl from './LinkControl';
import './TextFormatter.scss';

type OwnProps = {
  isOpen: boolean;
  /** In px, relative to the upper left corner of the input's scroller. */
  anchorPosition?: { x: number; y: number };
  selectedRange?: Range;
  /**
   * Called after a format changed the text, since the former range may no longer fit the new
   * nodes.
   */
  setSelectedRange: (range: Range) => void;
  /** Returns the currently selected text, if it can be formatted. */
  findRange: () => Range | undefined;
  onOpen: () => void;
  onClose: () => void;
};

const NO_FORMATS: ReadonlySet<TextFormat> = new Set();

const BUTTONS: readonly { format: TextFormat; label: string; icon: IconName }[] = [
  { format: 'spoiler', label: 'Spoiler text', icon: 'eye-closed' },
  { format: 'bold', label: 'Bold text', icon: 'bold' },
  { format: 'italic', label: 'Italic text', icon: 'italic' },
  { format: 'underline', label: 'Underlined text', icon: 'underlined' },
  { format: 'strikethrough', label: 'Strikethrough text', icon: 'strikethrough' },
  { format: 'monospace', label: 'Monospace text', icon: 'monospace' },
];

const LINK_KEY = 'k';

/** These formats can't be combined with any other. */
const EXCLUSIVE_FORMATS: readonly TextFormat[] = ['strikethrough', 'monospace'];

/** The toolbar above selected text in the message input, which changes the format of the text. */
const TextFormatter = ({
  isOpen,
  anchorPosition,
  selectedRange,
  setSelectedRange,
  findRange,
  onOpen,
  onClose,
}: OwnProps) => {
  const translate = useTranslateFunction();
  const containerRef = usePersistentRef<HTMLDivElement>();
  const { shouldRender, transitionClassNames } = useOpenCloseTransition(isOpen);
  const [formats, setFormats] = useState(NO_FORMATS);
  const [isLinkControlOpen, setIsLinkControlOpen] = useState(false);

  useImmediateEffect(() => {
    if (isOpen && selectedRange) setFormats(readFormats(selectedRange));
  }, [isOpen, selectedRange]);

  // The reset waits until the closing transition is over. Doing it as soon as `isOpen` turns false
  // would visibly change the toolbar while it disappears.
  useImmediateEffect(() => {
    if (shouldRender) return;
    setIsLinkControlOpen(false);
    setFormats(NO_FORMATS);
  }, [shouldRender]);

  const toggleFormat = useStableCallback((format: TextFormat, range: Range | undefined) => {
    if (!range) return;
    // The formats are read from the range again instead of taken from the state, which is still
    // empty when a shortcut comes before the toolbar has opened.
    const presentFormats = readFormats(range);
    if (isDisabled(format, presentFormats)) return;

    // There are three ways to change the text. The browser's own commands switch a typed format on
    // or off, a present format of another kind has its tags removed, and a new one is inserted as
    // HTML in place of the selection. Only the last way closes the toolbar.
    if (isTypedFormat(format)) {
      document.execCommand(format);
      // The copy is a new object, so the effect on `selectedRange` runs again and updates the
      // pressed buttons.
      setSelectedRange(getSelectedRange()!.cloneRange());
    } else if (presentFormats.has(format)) {
      setSelectedRange(removeFormatTags(findInput(range), range, format));
    } else {
      document.execCommand('insertHTML', false, wrapInFormat(range, format));
      onClose();
    }
  });

  // The address is split at each percent sign, and only the parts between are encoded. For
  // example, `50%25 ö` gives "50" and "25 ö", which are joined again as `50%25%20%C3%B6`.
  const saveLink = useStableCallback((address: string) => {
    if (!selectedRange) return;

    // Characters that are already escaped in the URL must not be escaped again.
    const url = ensureProtocol(address).split('%').map(encodeURI).join('%');
    // Typing the address moved the focus to the link field, so the text must be selected again
    // before the HTML can replace it.
    selectRange(selectedRange);
    document.execCommand('insertHTML', false, wrapInLink(selectedRange, url));
    onClose();
  });

  const handleKeyDown = useStableCallback((event: KeyboardEvent) => {
    // With Alt held down, the keys are left alone, since AltGr is reported as Ctrl+Alt on Windows
    // and types characters.
    if (!(event.ctrlKey || event.metaKey) || event.altKey) return;

    const letter = getShortcutLetter(event);
    const format = FORMATS_BY_KEY[letter];
    if (!format && letter !== LINK_KEY) return;

    // Users who know the shortcuts often press them before the toolbar opens. They must work then, too, instead of
    // those of the browser.
    const range = findRange();
    if (!range) return;

    // The key is taken from the browser only once there is text to format. This also holds for a
    // format that is disabled: nothing changes then, but the browser's shortcut doesn't run
    // either.
    cancelEvent(event);
    if (format) {
      toggleFormat(format, range);
    } else {
      // The link control is part of the toolbar and can't appear unless the toolbar is open.
      onOpen();
      setIsLinkControlOpen(true);
    }
  });

  useDeferredEffect(() => {
    // In the capture phase, this handler runs before the shortcuts of the page.
    document.addEventListener('keydown', handleKeyDown, true);
    // The listener is added once for the lifetime of the component, whether the toolbar is open or
    // not. The stable callback still sees the current props.
    return () => document.removeEventListener('keydown', handleKeyDown, true);
  }, []);

  useDeferredEffect(() => {
    if (!isOpen) return undefined;

    function handleMouseDown({ target, button }: MouseEvent) {
      // A right click keeps the toolbar open, since the context menu also applies to the selected text.
      if (button === PointerButton.Secondary || containerRef.current?.contains(target as Node)) return;
      onClose();
    }

    // Esc and presses outside are only watched while the toolbar is open, and the cleanup gives
    // both up again.
    const releaseEsc = attachEscHandler(() => onClose());
    document.addEventListener('mousedown', handleMouseDown, true);
    return () => {
      releaseEsc();
      document.removeEventListener('mousedown', handleMouseDown, true);
    };
  }, [isOpen, onClose]);

  const handleMouseDown = useStableCallback((event: MouseEvent) => {
    // Keeps the text selected when a button is pressed.
    if (!(event.target instanceof HTMLInputElement)) cancelEvent(event);
  });

  const closeLinkControl = useStableCallback(() => setIsLinkControlOpen(false));

  // `shouldRender` outlasts `isOpen`, which keeps the toolbar in the page during its closing
  // transition.
  if (!shouldRender || !anchorPosition) return undefined;

  const { x, y } = anchorPosition;

  return (
    <div
      ref={containerRef}
      className={joinClassNames('TextFormatter', transitionClassNames, isLinkControlOpen && 'link-control-shown')}
      style={`left: ${x}px; top: ${y}px; --text-formatter-left: ${x}px`}
      role="toolbar"
      dir={translate.isRtl ? 'rtl' : undefined}
      onMouseDown={handleMouseDown}
    >
      <div className="TextFormatter-buttons" inert={isLinkControlOpen}>
        {BUTTONS.map(({ format, label, icon }) => [
          <IconButton
            key={format}
            icon={icon}
            className={joinClassNames(formats.has(format) && 'active')}
            size="tiny"
            ariaLabel={translate(label)}
            isPressed={formats.has(format)}
            disabled={isDisabled(format, formats)}
            onClick={() => toggleFormat(format, selectedRange)}
          />,
          (format === 'spoiler' || format === 'monospace') && <div className="TextFormatter-divider" />,
        ])}
        <IconButton
          icon="link"
          size="tiny"
          ariaLabel={translate('TextFormat.AddLinkTitle')}
          onClick={() => setIsLinkControlOpen(true)}
        />
      </div>

      <LinkControl
        isOpen={isLinkControlOpen}
        selectedRange={selectedRange}
        onSave={saveLink}
        onCancel={closeLinkControl}
      />
    </div>
  );
};

/**
 * A format never disables itself, so it can be removed again. With bold text, monospace is
 * disabled but italic is not; with monospace text, every format except monospace is disabled.
 */
function isDisabled(format: TextFormat, formats: ReadonlySet<TextFormat>) {
  const isExclusive = EXCLUSIVE_FORMATS.includes(format);
  return Array.from(formats).some((other) => other !== format && (isExclusive || EXCLUSIVE_FORMATS.includes(other)));
}

/**
 * A range often starts in a text node, which has no `closest`, hence the step to an element. The
 * range must lie inside an editable element.
 */
function findInput({ startContainer }: Range) {
  return toElement(startContainer)!.closest<HTMLElement>('[contenteditable="true"]')!;
}

export default memo(TextFormatter);
