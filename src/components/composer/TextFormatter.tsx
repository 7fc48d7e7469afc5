import Vexel, {
  attachEscHandler,
  cancelEvent,
  getSelectedRange,
  getShortcutLetter,
  isInputMethodKey,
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
import { ensureProtocol } from '../../text/urls';
import Icon from '../common/Icon';
import Button from '../ui/Button';
import { readFormats, removeFormatTags, type TextFormat, wrapInFormat, wrapInLink } from './input/textFormats';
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
const HIGHLIGHT_NAME = 'text-to-link';

/** These can't be mixed with any other format. */
const EXCLUSIVE_FORMATS: readonly TextFormat[] = ['strikethrough', 'monospace'];

/** Stands over the text that is selected in the message input and changes how it looks. */
const TextFormatter = ({ isOpen, anchorPosition, selectedRange, setSelectedRange, onClose }: OwnProps) => {
  const translate = useTranslateFunction();
  const containerRef = usePersistentRef<HTMLDivElement>();
  const linkFieldRef = usePersistentRef<HTMLInputElement>();
  const { shouldRender, transitionClassNames } = useOpenCloseTransition(isOpen);
  const [formats, setFormats] = useState(NO_FORMATS);
  const [isLinkControlOpen, setIsLinkControlOpen] = useState(false);
  const [linkUrl, setLinkUrl] = useState('');
  const [maskClassName, setMaskClassName] = useState('');

  useImmediateEffect(() => {
    if (isOpen && selectedRange) setFormats(readFormats(selectedRange));
  }, [isOpen, selectedRange]);

  useImmediateEffect(() => {
    if (shouldRender) return;
    setIsLinkControlOpen(false);
    setFormats(NO_FORMATS);
  }, [shouldRender]);

  useDeferredEffect(() => {
    if (!isLinkControlOpen) {
      setLinkUrl('');
      setMaskClassName('');
      return undefined;
    }

    linkFieldRef.current?.focus();
    // The browser shows one selection only, and that is in the address now.
    if (selectedRange) CSS.highlights.set(HIGHLIGHT_NAME, new Highlight(selectedRange));
    return () => CSS.highlights.delete(HIGHLIGHT_NAME);
  }, [isLinkControlOpen]);

  function isDisabled(format: TextFormat) {
    const isExclusive = EXCLUSIVE_FORMATS.includes(format);
    return Array.from(formats).some((other) => other !== format && (isExclusive || EXCLUSIVE_FORMATS.includes(other)));
  }

  const toggleFormat = useStableCallback((format: TextFormat) => {
    if (!selectedRange || isDisabled(format)) return;

    const isSet = formats.has(format);
    switch (format) {
      case 'bold':
      case 'italic':
      case 'underline':
        document.execCommand(format);
        break;

      default:
        if (isSet) {
          const input = findInput(selectedRange);
          setSelectedRange(removeFormatTags(selectedRange, format));
          input?.dispatchEvent(new InputEvent('input', { bubbles: true }));
        } else {
          document.execCommand('insertHTML', false, wrapInFormat(selectedRange, format));
          onClose();
        }
        return;
    }

    setSelectedRange(getSelectedRange()!.cloneRange());
  });

  const saveLink = useStableCallback(() => {
    // The state lags one frame behind what has been typed.
    const address = linkFieldRef.current?.value.trim();
    if (!selectedRange || !address) return;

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

  const updateMask = useStableCallback(({ currentTarget: field }: { readonly currentTarget: HTMLInputElement }) => {
    const { scrollLeft, scrollWidth, clientWidth } = field;
    const isMore = scrollLeft < scrollWidth - clientWidth - 1;
    setMaskClassName(joinClassNames(isMore && 'mask-right', scrollLeft > 0 && 'mask-left'));
  });

  const handleLinkInput = useStableCallback((event: InputEvent & { readonly currentTarget: HTMLInputElement }) => {
    setLinkUrl(event.currentTarget.value);
    updateMask(event);
  });

  const handleMouseDown = useStableCallback((event: MouseEvent) => {
    // The text stays selected, unless the user goes on in the address.
    if (event.target !== linkFieldRef.current) cancelEvent(event);
  });

  const handleContainerKeyDown = useStableCallback((event: KeyboardEvent) => {
    if (event.key !== 'Enter' || isInputMethodKey(event) || !isLinkControlOpen) return;
    cancelEvent(event);
    saveLink();
  });

  if (!shouldRender || !anchorPosition) return undefined;

  const { x, y } = anchorPosition;

  return (
    <div
      ref={containerRef}
      className={joinClassNames('TextFormatter', transitionClassNames, isLinkControlOpen && 'link-control-shown')}
      style={`left: ${x}px; top: ${y}px; --text-formatter-left: ${x}px`}
      role="toolbar"
      dir={translate.isRtl ? 'rtl' : undefined}
      onKeyDown={handleContainerKeyDown}
      onMouseDown={handleMouseDown}
    >
      <div className="TextFormatter-buttons" inert={isLinkControlOpen}>
        {BUTTONS.map(({ format, label, icon }) => [
          <Button
            key={format}
            className={joinClassNames(formats.has(format) && 'active')}
            color="translucent"
            round
            size="tiny"
            ariaLabel={label}
            isPressed={formats.has(format)}
            disabled={isDisabled(format)}
            onClick={() => toggleFormat(format)}
          >
            <Icon name={icon} />
          </Button>,
          (format === 'spoiler' || format === 'monospace') && <div className="TextFormatter-divider" />,
        ])}
        <Button
          color="translucent"
          round
          size="tiny"
          ariaLabel={translate('TextFormat.AddLinkTitle')}
          onClick={() => setIsLinkControlOpen(true)}
        >
          <Icon name="link" />
        </Button>
      </div>

      <div className="TextFormatter-link-control" inert={!isLinkControlOpen}>
        <Button
          color="translucent"
          round
          size="tiny"
          ariaLabel={translate('Cancel')}
          onClick={() => setIsLinkControlOpen(false)}
        >
          <Icon name="arrow-left" />
        </Button>
        <div className="TextFormatter-divider" />
        <div className={joinClassNames('TextFormatter-link-url-input-wrapper', maskClassName)}>
          <input
            ref={linkFieldRef}
            className="TextFormatter-link-url-input"
            type="text"
            value={linkUrl}
            placeholder="Enter URL..."
            aria-label={translate('TextFormat.AddLinkTitle')}
            autoComplete="off"
            inputMode="url"
            dir="auto"
            onInput={handleLinkInput}
            onScroll={updateMask}
          />
        </div>
        <div className={joinClassNames('TextFormatter-link-url-confirm', linkUrl && 'shown')} inert={!linkUrl}>
          <div className="TextFormatter-divider" />
          <Button
            className="color-primary"
            color="translucent"
            round
            size="tiny"
            ariaLabel={translate('Save')}
            onClick={saveLink}
          >
            <Icon name="check" />
          </Button>
        </div>
      </div>
    </div>
  );
};

function findInput({ startContainer }: Range) {
  return toElement(startContainer)?.closest('[contenteditable="true"]');
}

export default memo(TextFormatter);
