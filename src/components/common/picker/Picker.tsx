import Vexel, {
  type ElementEvent,
  memo,
  queueMeasureTask,
  useDelayedCall,
  useListSliceLoader,
  useMemo,
  usePersistentRef,
  useStableCallback,
  useTranslateFunction,
} from '../../../framework';
import { joinClassNames } from '../../../shared/classNames';
import { isUserId } from '../../../shared/peerIds';
import Checkbox from '../../ui/choices/Checkbox';
import InputText from '../../ui/fields/InputText';
import LazyScrollList from '../../ui/lists/LazyScrollList';
import ListItem from '../../ui/lists/ListItem';
import Loading from '../../ui/placeholders/Loading';
import GroupChatInfo from '../peers/GroupChatInfo';
import PrivateChatInfo from '../peers/PrivateChatInfo';
import PickerSelectedItem from './PickerSelectedItem';
import './Picker.scss';

type OwnProps = {
  /** Missing until they are known. */
  itemIds?: string[];
  selectedIds: string[];
  /** These stay selected. */
  lockedIds?: string[];
  filterValue?: string;
  filterPlaceholder?: string;
  notFoundText?: string;
  searchInputId?: string;
  isLoading?: boolean;
  noScrollRestore?: boolean;
  /** Shows the search field, with the selected peers before it. */
  isSearchable?: boolean;
  isRoundCheckbox?: boolean;
  /** The current user is listed like everybody else, not as the saved messages. */
  forceShowSelf?: boolean;
  className?: string;
  onSelectedIdsChange?: (ids: string[]) => void;
  onFilterChange?: (value: string) => void;
  /** Gets the presses on locked peers. */
  onDisabledClick?: (id: string) => void;
  onLoadMore?: (request: { offsetId?: string }) => void;
};

// Focusing while the screen still slides in would make browsers scroll it.
const FOCUS_DELAY_MS = 500;
// With more chips than this only the latest keep their names.
const MAX_NAMED_CHIPS = 10;
const LATEST_CHIPS = 5;
const NO_IDS: string[] = [];

/** Lets people choose any number of chats and users from a list that they can search. */
const Picker = ({
  itemIds,
  selectedIds,
  lockedIds = NO_IDS,
  filterValue,
  filterPlaceholder,
  notFoundText = 'Sorry, nothing found.',
  searchInputId,
  isLoading,
  noScrollRestore,
  isSearchable,
  isRoundCheckbox,
  forceShowSelf,
  className,
  onSelectedIdsChange,
  onFilterChange,
  onDisabledClick,
  onLoadMore,
}: OwnProps) => {
  const translate = useTranslateFunction();
  const inputRef = usePersistentRef<HTMLInputElement>();

  useDelayedCall(() => queueMeasureTask(focusSearch), isSearchable ? FOCUS_DELAY_MS : undefined);

  const chipIds = useMemo(
    () => [...lockedIds, ...selectedIds.filter((id) => !lockedIds.includes(id))],
    [selectedIds, lockedIds],
  );
  const checkedIds = useMemo(() => new Set(chipIds), [chipIds]);
  const orderedIds = useMemo(() => {
    if (!itemIds || !lockedIds.length) return itemIds;
    const isLocked = (id: string) => lockedIds.includes(id);
    return [...itemIds.filter(isLocked), ...itemIds.filter((id) => !isLocked(id))];
  }, [itemIds, lockedIds]);
  const [viewportIds, getMore] = useListSliceLoader(onLoadMore, orderedIds, Boolean(filterValue));

  const toggle = useStableCallback((id: string) => {
    if (lockedIds.includes(id)) {
      onDisabledClick?.(id);
      return;
    }
    onSelectedIdsChange?.(
      selectedIds.includes(id) ? selectedIds.filter((selectedId) => selectedId !== id) : [...selectedIds, id],
    );
    onFilterChange?.('');
  });

  const toggleRow = useStableCallback((_event: Event, id: string) => toggle(id));

  const toggleChip = useStableCallback((id: string) => {
    toggle(id);
    // The chip that the keyboard was on goes.
    if (document.activeElement?.matches('.PickerSelectedItem')) focusSearch();
  });

  const handleInput = useStableCallback(({ currentTarget }: ElementEvent<HTMLInputElement>) =>
    onFilterChange?.(currentTarget.value),
  );

  function focusSearch() {
    inputRef.current?.focus();
  }

  function renderChip(id: string, index: number) {
    const isLocked = lockedIds.includes(id);
    return (
      <PickerSelectedItem
        key={id}
        peerId={id}
        isMinimized={chipIds.length > MAX_NAMED_CHIPS && index < chipIds.length - LATEST_CHIPS}
        canClose={!isLocked}
        forceShowSelf={isLocked && forceShowSelf}
        clickArg={id}
        onClick={toggleChip}
      />
    );
  }

  function renderRow(id: string) {
    const isLocked = lockedIds.includes(id);
    const isChecked = checkedIds.has(id);
    // Screen readers hear it of the row.
    const checkbox = (
      <div className="picker-checkbox" aria-hidden>
        <Checkbox label="" checked={isChecked} disabled={isLocked} round={isRoundCheckbox} tabIndex={-1} />
      </div>
    );

    return (
      <ListItem
        key={id}
        className={joinClassNames('chat-item-clickable picker-list-item', isRoundCheckbox && 'chat-item')}
        isChecked={isChecked}
        disabled={isLocked}
        allowDisabledClick={Boolean(onDisabledClick)}
        ripple
        clickArg={id}
        onClick={toggleRow}
      >
        {!isRoundCheckbox && checkbox}
        {isUserId(id) ? <PrivateChatInfo userId={id} forceShowSelf={forceShowSelf} /> : <GroupChatInfo chatId={id} />}
        {isRoundCheckbox && checkbox}
      </ListItem>
    );
  }

  function renderList() {
    if (viewportIds?.length) {
      return (
        <LazyScrollList
          className={joinClassNames('picker-list custom-scroll', isRoundCheckbox && 'withRoundedCheckbox')}
          items={viewportIds}
          noScrollRestore={noScrollRestore}
          onLoadMore={getMore}
        >
          {viewportIds.map(renderRow)}
        </LazyScrollList>
      );
    }
    if (isLoading || !itemIds) return <Loading />;
    return (
      <p className="no-results" dir="auto">
        {notFoundText}
      </p>
    );
  }

  return (
    <div className={joinClassNames('Picker', className)} onMouseDown={isSearchable ? keepFocus : undefined}>
      {isSearchable && (
        <div vexelFastList className="picker-header custom-scroll" dir={translate.isRtl ? 'rtl' : undefined}>
          {chipIds.map(renderChip)}
          <InputText
            key="search"
            ref={inputRef}
            id={searchInputId}
            value={filterValue}
            placeholder={filterPlaceholder || translate('SelectChat')}
            onChange={handleInput}
          />
        </div>
      )}
      {renderList()}
    </div>
  );
};

function keepFocus(event: MouseEvent) {
  if (!(event.target instanceof HTMLInputElement)) event.preventDefault();
}

export default memo(Picker);
