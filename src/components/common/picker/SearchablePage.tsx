import Vexel, {
  isInputMethodKey,
  type Ref,
  useFocusAfterOpen,
  usePersistentRef,
  useStableCallback,
  useTranslateFunction,
  type VexelNode,
} from '../../../framework';
import type { IconName } from '../../../shared/types';
import Button from '../../ui/Button';
import SearchInput from '../../ui/fields/SearchInput';
import Icon from '../../ui/Icon';

type OwnProps = {
  isActive: boolean;
  listRef: Ref<HTMLElement | undefined>;
  buttonLabel: string;
  buttonIcon: IconName;
  search: string;
  searchPlaceholder: string;
  /** The list. */
  children: VexelNode;
  onButtonClick: () => void;
  onSearchChange: (search: string) => void;
  /** Chooses what is found first. */
  onEnter: () => void;
};

/** A list below its search field, from which the arrow key leads into the list. */
const SearchablePage = ({
  isActive,
  listRef,
  buttonLabel,
  buttonIcon,
  search,
  searchPlaceholder,
  children,
  onButtonClick,
  onSearchChange,
  onEnter,
}: OwnProps) => {
  const translate = useTranslateFunction();
  const searchRef = usePersistentRef<HTMLInputElement>();
  useFocusAfterOpen(searchRef, isActive);

  const handleKeyDown = useStableCallback((event: KeyboardEvent) => {
    if (event.target !== searchRef.current || isInputMethodKey(event)) return;

    if (event.key === 'Enter') onEnter();
    else if (event.key === 'ArrowDown') listRef.current?.querySelector<HTMLElement>('.ListItem-button')?.focus();
    else return;
    event.preventDefault();
  });

  return (
    <div className="SearchablePage">
      <div className="page-header" dir={translate.isRtl ? 'rtl' : undefined} onKeyDown={handleKeyDown}>
        <Button round color="translucent" size="smaller" ariaLabel={buttonLabel} onClick={onButtonClick}>
          <Icon name={buttonIcon} />
        </Button>
        <SearchInput ref={searchRef} value={search} placeholder={searchPlaceholder} onChange={onSearchChange} />
      </div>
      {children}
    </div>
  );
};

export default SearchablePage;
