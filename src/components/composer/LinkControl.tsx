/*
 * Lets the user type a link address and passes it on, trimmed, when Enter or the confirm button is
 * pressed. The control stays mounted while closed and is merely inert, so an effect on isOpen
 * resets its state, moves the focus and marks the selected text. Typing and scrolling both update
 * the fading edges of the field.
 */
import Vexel, {
  cancelEvent,
  memo,
  useDeferredEffect,
  usePersistentRef,
  useStableCallback,
  useState,
  useTranslateFunction,
} from '../../framework';
import { joinClassNames } from '../../shared/classNames';
import type { NoneToVoid } from '../../shared/schedulers';
import IconButton from '../ui/IconButton';

type OwnProps = {
  isOpen: boolean;
  selectedRange?: Range;
  onSave: (address: string) => void;
  onCancel: NoneToVoid;
};

/**
 * The registry of highlights is shared by the whole document, so setting, deleting and styling
 * must use this same name.
 */
const HIGHLIGHT_NAME = 'text-to-link';

/** The field for the URL that the selected text will link to. */
const LinkControl = ({ isOpen, selectedRange, onSave, onCancel }: OwnProps) => {
  const translate = useTranslateFunction();
  const fieldRef = usePersistentRef<HTMLInputElement>();
  const [url, setUrl] = useState('');
  const [maskClassName, setMaskClassName] = useState('');

  // Closing clears the address, so the next opening starts empty. The cleanup removes the
  // highlight on closing and also on unmounting.
  useDeferredEffect(() => {
    if (!isOpen) {
      setUrl('');
      setMaskClassName('');
      return undefined;
    }

    fieldRef.current?.focus();
    // The browser only shows one selection, which is now in this field. So the selected text is highlighted in another
    // way.
    if (selectedRange) CSS.highlights.set(HIGHLIGHT_NAME, new Highlight(selectedRange));
    return () => CSS.highlights.delete(HIGHLIGHT_NAME);
  }, [isOpen]);

  // Spaces alone make the confirm button appear, but they trim to an empty string, so onSave isn't
  // called.
  const save = useStableCallback(() => {
    // The value of the field is read directly, since the state is updated one frame later.
    const address = fieldRef.current?.value.trim();
    if (address) onSave(address);
  });

  const updateMask = useStableCallback(({ currentTarget: field }: { readonly currentTarget: HTMLInputElement }) => {
    const { scrollLeft, scrollWidth, clientWidth } = field;
    // The one pixel of tolerance absorbs fractional scroll positions. With a scrollWidth of 300
    // and a clientWidth of 200, the right mask shows at 98 but not at 99.
    const isMore = scrollLeft < scrollWidth - clientWidth - 1;
    setMaskClassName(joinClassNames(isMore && 'mask-right', scrollLeft > 0 && 'mask-left'));
  });

  const handleInput = useStableCallback((event: InputEvent & { readonly currentTarget: HTMLInputElement }) => {
    setUrl(event.currentTarget.value);
    updateMask(event);
  });

  const handleKeyDown = useStableCallback((event: KeyboardEvent) => {
    if (event.key !== 'Enter') return;
    cancelEvent(event);
    save();
  });

  return (
    <div className="TextFormatter-link-control" inert={!isOpen} onKeyDown={handleKeyDown}>
      <IconButton icon="arrow-left" size="tiny" ariaLabel={translate('Cancel')} onClick={onCancel} />
      <div className="TextFormatter-divider" />
      <div className={joinClassNames('TextFormatter-link-url-input-wrapper', maskClassName)}>
        <input
          ref={fieldRef}
          className="TextFormatter-link-url-input"
          type="text"
          value={url}
          placeholder={translate('Enter URL...')}
          aria-label={translate('TextFormat.AddLinkTitle')}
          autoComplete="off"
          inputMode="url"
          dir="auto"
          onInput={handleInput}
          onScroll={updateMask}
        />
      </div>
      <div className={joinClassNames('TextFormatter-link-url-confirm', url && 'shown')} inert={!url}>
        <div className="TextFormatter-divider" />
        <IconButton icon="check" className="color-primary" size="tiny" ariaLabel={translate('Save')} onClick={save} />
      </div>
    </div>
  );
};

export default memo(LinkControl);
