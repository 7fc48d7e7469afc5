import Vexel, {
  type Ref,
  useDeferredEffect,
  useFocusAfterOpen,
  usePersistentRef,
  useStableCallback,
  useTranslateFunction,
  type VexelNode,
} from '../../../framework';
import type { IconName } from '../../../shared/types';
import SearchInput from '../../ui/fields/SearchInput';
import { SEARCH_TYPING } from '../../ui/helpers/searchTyping';
import IconButton from '../../ui/IconButton';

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
  /** Chooses the first item of the list for the typed text. */
  onEnter: () => void;
};

/** A list with a search field above it. The arrow key moves the focus from the field to the list. */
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
  const isEnterPendingRef = usePersistentRef(false);
  useFocusAfterOpen(searchRef, isActive);

  // If the list doesn't match the typed text yet, Enter waits for the update. Without a text, it does nothing.
  const chooseFirst = useStableCallback(() => {
    const typed = searchRef.current?.value;
    isEnterPendingRef.current = typed !== search;
    if (typed && typed === search) onEnter();
  });
  useDeferredEffect(() => {
    if (isEnterPendingRef.current) chooseFirst();
  }, [search]);

  const handleKeyDown = useStableCallback((event: KeyboardEvent) => {
    if (event.target !== searchRef.current) return;

    if (event.key === 'Enter') chooseFirst();
    else if (event.key === 'ArrowDown') listRef.current?.querySelector<HTMLElement>('.ListItem-button')?.focus();
    else return;
    event.preventDefault();
  });

  return (
    <div className="SearchablePage" {...SEARCH_TYPING}>
      <div className="page-header" dir={translate.isRtl ? 'rtl' : undefined} onKeyDown={handleKeyDown}>
        <IconButton icon={buttonIcon} ariaLabel={buttonLabel} onClick={onButtonClick} />
        <SearchInput ref={searchRef} value={search} placeholder={searchPlaceholder} onChange={onSearchChange} />
      </div>
      {children}
    </div>
  );
};

export default SearchablePage;
