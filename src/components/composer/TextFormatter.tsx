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
import { readFormats, removeFormatTags, type TextFormat, wrapInFormat, wrapInLink } from './input/textFormats';
import LinkControl from './LinkControl';
import './TextFormatter.scss';

type OwnProps = {
  isOpen: boolean;
  /** In px, from the upper left corner of the input's scroller. */
  anchorPosition?: { x: number; y: number };
  selectedRange?: Range;
  setSelectedRange: (range: Range) => void;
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

const FORMATS_BY_KEY: Readonly<Record<string, TextFormat | undefined>> = {
  b: 'bold',
  u: 'underline',
  i: 'italic',
  m: 'monospace',
  s: 'strikethrough',
  p: 'spoiler',
};
const LINK_KEY = 'k';

/** These can't be mixed with any other format. */
const EXCLUSIVE_FORMATS: readonly TextFormat[] = ['strikethrough', 'monospace'];

/** Stands over the text that is selected in the message input and changes how it looks. */
const TextFormatter = ({ isOpen, anchorPosition, selectedRange, setSelectedRange, onClose }: OwnProps) => {
  const translate = useTranslateFunction();
  const containerRef = usePersistentRef<HTMLDivElement>();
  const { shouldRender, transitionClassNames } = useOpenCloseTransition(isOpen);
  const [formats, setFormats] = useState(NO_FORMATS);
  const [isLinkControlOpen, setIsLinkControlOpen] = useState(false);

  useImmediateEffect(() => {
    if (isOpen && selectedRange) setFormats(readFormats(selectedRange));
  }, [isOpen, selectedRange]);

  useImmediateEffect(() => {
    if (shouldRender) return;
    setIsLinkControlOpen(false);
    setFormats(NO_FORMATS);
  }, [shouldRender]);

  function isDisabled(format: TextFormat) {
    const isExclusive = EXCLUSIVE_FORMATS.includes(format);
    return Array.from(formats).some((other) => other !== format && (isExclusive || EXCLUSIVE_FORMATS.includes(other)));
  }

  const toggleFormat = useStableCallback((format: TextFormat) => {
    if (!selectedRange || isDisabled(format)) return;

    if (format === 'bold' || format === 'italic' || format === 'underline') {
      document.execCommand(format);
      setSelectedRange(getSelectedRange()!.cloneRange());
    } else if (formats.has(format)) {
      const input = findInput(selectedRange);
      setSelectedRange(removeFormatTags(selectedRange, format));
      input?.dispatchEvent(new InputEvent('input', { bubbles: true }));
    } else {
      document.execCommand('insertHTML', false, wrapInFormat(selectedRange, format));
      onClose();
    }
  });

  const saveLink = useStableCallback((address: string) => {
    if (!selectedRange) return;

    // What is escaped in the address stays so.
    const url = ensureProtocol(address).split('%').map(encodeURI).join('%');
    selectRange(selectedRange);
    document.execCommand('insertHTML', false, wrapInLink(selectedRange, url));
    onClose();
  });

  useDeferredEffect(() => {
    if (!isOpen) return undefined;

    function handleKeyDown(event: KeyboardEvent) {
      if (!(event.ctrlKey || event.metaKey) || event.altKey) return;

      const letter = getShortcutLetter(event);
      const format = FORMATS_BY_KEY[letter];
      if (!format && letter !== LINK_KEY) return;

      cancelEvent(event);
      if (format) toggleFormat(format);
      else setIsLinkControlOpen(true);
    }

    function handleMouseDown({ target, button }: MouseEvent) {
      // The context menu is about what is selected.
      if (button === PointerButton.Secondary || containerRef.current?.contains(target as Node)) return;
      onClose();
    }

    const releaseEsc = attachEscHandler(() => onClose());
    // Before the shortcuts of the page
    document.addEventListener('keydown', handleKeyDown, true);
    document.addEventListener('mousedown', handleMouseDown, true);
    return () => {
      releaseEsc();
      document.removeEventListener('keydown', handleKeyDown, true);
      document.removeEventListener('mousedown', handleMouseDown, true);
    };
  }, [isOpen, onClose]);

  const handleMouseDown = useStableCallback((event: MouseEvent) => {
    // The text stays selected, unless the user goes on in the address.
    if (!(event.target instanceof HTMLInputElement)) cancelEvent(event);
  });

  const closeLinkControl = useStableCallback(() => setIsLinkControlOpen(false));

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
            disabled={isDisabled(format)}
            onClick={() => toggleFormat(format)}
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

function findInput({ startContainer }: Range) {
  return toElement(startContainer)?.closest('[contenteditable="true"]');
}

export default memo(TextFormatter);
