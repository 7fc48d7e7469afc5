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
import { SEARCH_TYPING } from '../../ui/focus/searchTyping';
import { useSpokenResults } from '../../ui/helpers/useSpokenResults';
import IconButton from '../../ui/IconButton';

type OwnProps = {
  isActive: boolean;
  listRef: Ref<HTMLElement | undefined>;
  buttonLabel: string;
  buttonIcon: IconName;
  search: string;
  searchPlaceholder: string;
  /** The items that match the typed text. Enter selects the first one. Undefined while they are loading. */
  ids?: readonly string[];
  /** The list. */
  children: VexelNode;
  onButtonClick: () => void;
  onSearchChange: (search: string) => void;
  onSelect: (id: string) => void;
};

/** A list with a search field above it. The arrow key moves the focus from the field to the list. */
const SearchablePage = ({
  isActive,
  listRef,
  buttonLabel,
  buttonIcon,
  search,
  searchPlaceholder,
  ids,
  children,
  onButtonClick,
  onSearchChange,
  onSelect,
}: OwnProps) => {
  const translate = useTranslateFunction();
  const searchRef = usePersistentRef<HTMLInputElement>();
  const isEnterPendingRef = usePersistentRef(false);
  useFocusAfterOpen(searchRef, isActive);
  useSpokenResults(isActive && search && ids?.length ? `${translate('Results')}: ${ids.length}` : undefined);

  // If the list doesn't match the typed text yet, Enter waits for the update. Without a text, it does nothing.
  const chooseFirst = useStableCallback(() => {
    const typed = searchRef.current?.value;
    isEnterPendingRef.current = typed !== search;
    if (typed && typed === search && ids?.length) onSelect(ids[0]);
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
