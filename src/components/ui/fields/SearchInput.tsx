import Vexel, {
  isInputMethodKey,
  type Ref,
  useDeferredEffect,
  useFocusAfterOpen,
  useMutatePhaseEffect,
  usePersistentRef,
  useStableCallback,
  useState,
  useTranslateFunction,
  type VexelNode,
} from '../../../framework';
import { joinClassNames } from '../../../shared/classNames';
import Icon from '../Icon';
import IconButton from '../IconButton';
import Loading from '../placeholders/Loading';
import type { SpinnerColor } from '../placeholders/Spinner';
import Transition from '../transitions/Transition';
import './SearchInput.scss';

type OwnProps = {
  ref?: Ref<HTMLInputElement | undefined>;
  /** Stands before the text, such as what has been chosen already. */
  children?: VexelNode;
  /** Class of the element with the results. The arrow key leads to their first row. */
  parentContainerClassName?: string;
  value?: string;
  inputId?: string;
  className?: string;
  /** Each change moves the focus. */
  focused?: boolean;
  isLoading?: boolean;
  spinnerColor?: SpinnerColor;
  spinnerBackgroundColor?: 'dark' | 'light';
  placeholder?: string;
  disabled?: boolean;
  autoComplete?: string;
  /** Can be reset even when it is empty. */
  canClose?: boolean;
  /** Takes the focus when the screen around it has opened. */
  autoFocusSearch?: boolean;
  onChange: (value: string) => void;
  onReset?: () => void;
  onClick?: () => void;
  onFocus?: () => void;
  onBlur?: () => void;
  onSpinnerClick?: () => void;
};

const SearchInput = ({
  ref,
  children,
  parentContainerClassName,
  value,
  inputId,
  className,
  focused = false,
  isLoading = false,
  spinnerColor,
  spinnerBackgroundColor,
  placeholder,
  disabled,
  autoComplete,
  canClose,
  autoFocusSearch = false,
  onChange,
  onReset,
  onClick,
  onFocus,
  onBlur,
  onSpinnerClick,
}: OwnProps) => {
  const translate = useTranslateFunction();
  const ownRef = usePersistentRef<HTMLInputElement>();
  const inputRef = ref ?? ownRef;
  const [isFocused, setIsFocused] = useState(focused);

  useFocusAfterOpen(inputRef, autoFocusSearch, () => setIsFocused(false));

  // At once: later, it would take the focus away from whoever has come back meanwhile.
  useMutatePhaseEffect(() => {
    if (!focused) inputRef.current?.blur();
  }, [focused, placeholder]);
  useDeferredEffect(() => {
    // While the column slides in, browsers would scroll the whole page towards the field, and leave it there.
    if (focused) inputRef.current?.focus({ preventScroll: true });
  }, [focused, placeholder]);

  const handleFocus = useStableCallback(() => {
    setIsFocused(true);
    onFocus?.();
  });

  const handleBlur = useStableCallback(() => {
    setIsFocused(false);
    onBlur?.();
  });

  const handleKeyDown = useStableCallback((event: KeyboardEvent) => {
    if (isInputMethodKey(event) || !parentContainerClassName) return;
    if (event.key !== 'ArrowDown' && event.key !== 'Enter') return;

    const rows = document.querySelectorAll<HTMLElement>(`.${parentContainerClassName} .ListItem-button`);
    const firstRow = Array.from(rows).find(isShown);
    if (!firstRow) return;
    event.preventDefault();
    firstRow.focus();
  });

  return (
    <div
      className={joinClassNames('SearchInput', className, isFocused && 'has-focus')}
      dir={translate.isRtl ? 'rtl' : undefined}
    >
      {children}
      <input
        ref={inputRef}
        id={inputId}
        type="text"
        // The placeholder runs as the interface does.
        dir={value ? 'auto' : undefined}
        className="form-control"
        value={value || ''}
        placeholder={placeholder || translate('Search')}
        aria-label={placeholder || translate('Search')}
        disabled={disabled}
        autoComplete={autoComplete}
        onChange={({ currentTarget }) => onChange(currentTarget.value)}
        onClick={onClick}
        onFocus={handleFocus}
        onBlur={handleBlur}
        onKeyDown={handleKeyDown}
      />
      <Transition name="fade" shouldCleanup activeKey={Number(isLoading)} className="icon-container">
        {isLoading ? (
          <Loading color={spinnerColor} backgroundColor={spinnerBackgroundColor} onClick={onSpinnerClick} />
        ) : (
          <Icon name="search" className="search-icon" />
        )}
      </Transition>
      {!isLoading && onReset && (value || canClose) && (
        <IconButton icon="close" size="tiny" ariaLabel={translate('Common.Close')} onClick={onReset} />
      )}
    </div>
  );
};

/** Behind the results may lie what they took the place of. */
function isShown(element: HTMLElement) {
  return element.getClientRects().length > 0 && !element.closest('.Transition_slide-from');
}

export default SearchInput;
