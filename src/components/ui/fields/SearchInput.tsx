import Vexel, {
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
  /** Content before the text, such as the chats that have already been chosen. */
  children?: VexelNode;
  /** Class of the element that contains the results. The arrow key moves the focus to its first row. */
  parentContainerClassName?: string;
  value?: string;
  inputId?: string;
  className?: string;
  /** A change to true gives the field the focus, a change to false removes it. */
  focused?: boolean;
  isLoading?: boolean;
  spinnerColor?: SpinnerColor;
  spinnerBackgroundColor?: 'dark' | 'light';
  placeholder?: string;
  disabled?: boolean;
  autoComplete?: string;
  /** Shows the reset button even while the field is empty. */
  canClose?: boolean;
  /** Gives the field the focus after the screen around it has opened. */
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

  // The blur happens without delay. Otherwise it could hit a user who has returned to the field.
  useMutatePhaseEffect(() => {
    if (!focused) inputRef.current?.blur();
  }, [focused, placeholder]);
  useDeferredEffect(() => {
    // Without `preventScroll`, browsers would scroll the whole page to the field while the column slides in.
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
    if (!parentContainerClassName) return;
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
        // The placeholder has the direction of the interface.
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
      {onReset && (value || canClose) && (
        <IconButton icon="close" size="tiny" ariaLabel={translate('Common.Close')} onClick={onReset} />
      )}
    </div>
  );
};

/** False for hidden rows, and for those of a list that is fading out because the results replace it. */
function isShown(element: HTMLElement) {
  return element.getClientRects().length > 0 && !element.closest('.Transition_slide-from');
}

export default SearchInput;
