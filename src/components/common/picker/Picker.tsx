/*
 * Shows a list of peers with checkboxes and, if searchable, a field that holds the chosen ones as
 * chips. The owner keeps the selection and the search text: a press or a key only calls back with
 * new values, and the result appears once the owner passes them in again. The owner also does the
 * filtering, so itemIds has to match filterValue. Locked peers are moved to the front of both
 * chips and rows, and useListSliceLoader decides which part of the ordered ids is rendered.
 */
import Vexel, {
  type ElementEvent,
  memo,
  resetScroll,
  useFocusAfterOpen,
  useListSliceLoader,
  useMemo,
  useMutatePhaseEffect,
  usePersistentRef,
  useStableCallback,
  useTranslateFunction,
  type VexelNode,
} from '../../../framework';
import { joinClassNames } from '../../../shared/classNames';
import { isUserId } from '../../../shared/peerIds';
import type { IconName } from '../../../shared/types';
import Checkbox from '../../ui/choices/Checkbox';
import InputText from '../../ui/fields/InputText';
import { SEARCH_TYPING } from '../../ui/focus/searchTyping';
import { useSpokenResults } from '../../ui/helpers/useSpokenResults';
import Icon from '../../ui/Icon';
import LazyScrollList from '../../ui/lists/LazyScrollList';
import ListItem from '../../ui/lists/ListItem';
import Loading from '../../ui/placeholders/Loading';
import GroupChatInfo from '../peers/GroupChatInfo';
import PrivateChatInfo from '../peers/PrivateChatInfo';
import { ROW_SELECTOR } from '../rows/focusNeighbourRow';
import { useSingleTabStop } from '../rows/useSingleTabStop';
import PickerSelectedItem from './PickerSelectedItem';
import './Picker.scss';

/** An option that includes all peers of a certain type. */
export type PickerType = { key: string; icon: IconName; title: string };

type OwnProps = {
  /**
   * If the picker is on a screen that stays rendered behind others, the search field gets the focus each time the
   * screen is shown.
   */
  isActive?: boolean;
  /** Shown above the list, and scrolled together with it. */
  head?: VexelNode;
  /** Shown above the peers. */
  types?: readonly PickerType[];
  /**
   * Contains keys of types. They're kept apart from the ids of peers, with a callback of their
   * own.
   */
  selectedTypes?: readonly string[];
  typesTitle?: string;
  itemsTitle?: string;
  /** Undefined while the peers are loading. */
  itemIds?: string[];
  selectedIds: string[];
  /** These peers can't be deselected. */
  lockedIds?: string[];
  /** These peers can't be selected. */
  unavailableIds?: string[];
  filterValue?: string;
  filterPlaceholder?: string;
  notFoundText?: string;
  searchInputId?: string;
  isLoading?: boolean;
  noScrollRestore?: boolean;
  /** Shows a search field that also contains the selected peers. */
  isSearchable?: boolean;
  isRoundCheckbox?: boolean;
  /** Shows the current user by name instead of as Saved Messages. */
  forceShowSelf?: boolean;
  className?: string;
  onSelectedTypesChange?: (types: string[]) => void;
  onSelectedIdsChange?: (ids: string[]) => void;
  onFilterChange?: (value: string) => void;
  /** Called when a locked or unavailable peer is pressed. */
  onDisabledClick?: (id: string) => void;
  /**
   * Not used while there is a filterValue; then only the given items are revealed step by step.
   */
  onLoadMore?: (request: { offsetId?: string }) => void;
};

// If there are more chips than this, only the latest ones have a name.
const MAX_NAMED_CHIPS = 10;
const LATEST_CHIPS = 5;
/**
 * Defaults need a constant identity. A new array on each render would make the memoized lists
 * below recompute each time, as they depend on lockedIds.
 */
const NO_IDS: string[] = [];
const NO_TYPES: PickerType[] = [];

/** Lets the user choose any number of chats and users from a list with a search field. */
const Picker = ({
  isActive = true,
  head,
  types = NO_TYPES,
  selectedTypes = NO_IDS,
  typesTitle,
  itemsTitle,
  itemIds,
  selectedIds,
  lockedIds = NO_IDS,
  unavailableIds = NO_IDS,
  filterValue,
  filterPlaceholder,
  notFoundText,
  searchInputId,
  isLoading,
  noScrollRestore,
  isSearchable,
  isRoundCheckbox,
  forceShowSelf,
  className,
  onSelectedTypesChange,
  onSelectedIdsChange,
  onFilterChange,
  onDisabledClick,
  onLoadMore,
}: OwnProps) => {
  const translate = useTranslateFunction();
  const inputRef = usePersistentRef<HTMLInputElement>();
  const listRef = usePersistentRef<HTMLDivElement>();
  const tabStop = useSingleTabStop(listRef);

  // A picker without a search field, or on a hidden screen, must not take the focus.
  useFocusAfterOpen(inputRef, Boolean(isSearchable) && isActive);
  // Waits until the results are complete, so screen readers don't hear a number that is about to
  // change. An empty result is announced too, as 0.
  const isFinished = isActive && filterValue && itemIds && !isLoading;
  useSpokenResults(isFinished ? `${translate('Results')}: ${itemIds.length}` : undefined);

  // Locked peers get a chip even if they're missing from selectedIds, and never two. With 5 locked
  // and 3, 5 selected, the order is 5, 3.
  const chipIds = useMemo(
    () => [...lockedIds, ...selectedIds.filter((id) => !lockedIds.includes(id))],
    [selectedIds, lockedIds],
  );
  // Built from the chips rather than from selectedIds, so each locked row is checked as well.
  const checkedIds = useMemo(() => new Set(chipIds), [chipIds]);
  // Keeps the given order within both groups: items 1, 2, 3 with 3 locked become 3, 1, 2.
  // Undefined is passed on as it is, because it stands for loading and not for an empty list.
  const orderedIds = useMemo(() => {
    if (!itemIds || !lockedIds.length) return itemIds;
    const isLocked = (id: string) => lockedIds.includes(id);
    return [...itemIds.filter(isLocked), ...itemIds.filter((id) => !isLocked(id))];
  }, [itemIds, lockedIds]);
  // The filter value is passed along with the ids, and viewportIds may hold just a part of them.
  // Code that needs the first result of all has to use orderedIds.
  const [viewportIds, getMore] = useListSliceLoader(filterValue ? undefined : onLoadMore, orderedIds, filterValue);

  // Each search shows its first results, even if the user has scrolled down before.
  useMutatePhaseEffect(() => resetScroll(listRef.current!, 0), [filterValue]);

  // The single way to change a peer, used by rows, chips and the Enter key, so the check for
  // locked and unavailable peers holds for each of them. A refused press leaves the search text
  // alone, while a successful one clears it for the next name.
  const toggle = useStableCallback((id: string) => {
    if (lockedIds.includes(id) || unavailableIds.includes(id)) {
      onDisabledClick?.(id);
      return;
    }
    onSelectedIdsChange?.(toggleItem(selectedIds, id));
    onFilterChange?.('');
  });

  // Leaves the search text alone, unlike toggle.
  const toggleType = useStableCallback((key: string) => {
    onSelectedTypesChange?.(toggleItem(selectedTypes, key));
  });

  const toggleRow = useStableCallback((_event: Event, id: string) => toggle(id));

  // Chips of types and of peers share this handler, and the argument alone tells them apart. The
  // keys of types therefore have to differ from the ids of peers.
  const toggleChip = useStableCallback((id: string) => {
    if (selectedTypes.includes(id)) toggleType(id);
    else toggle(id);
    // The focused chip has been removed, so the focus returns to the search field.
    if (document.activeElement?.matches('.PickerSelectedItem')) focusSearch();
  });

  const handleInput = useStableCallback(({ currentTarget }: ElementEvent<HTMLInputElement>) =>
    onFilterChange?.(currentTarget.value),
  );

  // In the search field, the arrow key moves the focus into the list, and Enter selects the first peer that was found.
  const handleSearchKeyDown = useStableCallback((event: KeyboardEvent) => {
    // The owner may pass on typed text with a delay. If the field says "ann" while filterValue is
    // still "an", the first item belongs to the older search and Enter must not choose it. Enter
    // in an empty field does nothing here, so it can't toggle the first peer by accident.
    const typed = inputRef.current!.value;
    if (event.key === 'ArrowDown') listRef.current?.querySelector<HTMLElement>(ROW_SELECTOR)?.focus();
    else if (event.key === 'Enter' && typed && typed === filterValue && orderedIds?.length) toggle(orderedIds[0]);
    else return;
    // Reached only for keys that were handled. Others keep their normal effect in the field.
    event.preventDefault();
  });

  function focusSearch() {
    // Without this option the browser could scroll the field into view and move the page under the
    // user.
    inputRef.current?.focus({ preventScroll: true });
  }

  // Types and peers count together, so 3 types and 8 peers are already too many.
  const hasManyChips = selectedTypes.length + chipIds.length > MAX_NAMED_CHIPS;

  // Once there are many chips, those of types all lose their names, whatever their position.
  function renderTypeChip({ key, icon, title }: PickerType) {
    return (
      <PickerSelectedItem
        key={key}
        icon={icon}
        title={translate(title)}
        isMinimized={hasManyChips}
        canClose
        clickArg={key}
        onClick={toggleChip}
      />
    );
  }

  // The index counts peers only. With 3 types and 8 peers, the peers at 0 to 2 are minimized and
  // the last five keep their names. New choices are added at the end, so these are the latest
  // ones.
  function renderChip(id: string, index: number) {
    const isLocked = lockedIds.includes(id);
    return (
      <PickerSelectedItem
        key={id}
        peerId={id}
        isMinimized={hasManyChips && index < chipIds.length - LATEST_CHIPS}
        canClose={!isLocked}
        forceShowSelf={isLocked && forceShowSelf}
        clickArg={id}
        onClick={toggleChip}
      />
    );
  }

  // The row handles clicks and is read by screen readers, so the checkbox doesn't.
  function renderCheckbox(isChecked: boolean, isLocked = false) {
    return (
      <div className="picker-checkbox" inert>
        <Checkbox label="" checked={isChecked} disabled={isLocked} round={isRoundCheckbox} />
      </div>
    );
  }

  // Types can't be locked. The position of the checkbox depends on its shape: square ones come
  // before the icon, round ones after the title.
  function renderType({ key, icon, title }: PickerType) {
    const isChecked = selectedTypes.includes(key);
    return (
      <ListItem
        key={key}
        className={joinClassNames('picker-list-item picker-type', isRoundCheckbox && 'chat-item')}
        isChecked={isChecked}
        ripple
        clickArg={key}
        onClick={(_event, type) => toggleType(type)}
      >
        {!isRoundCheckbox && renderCheckbox(isChecked)}
        <Icon name={icon} />
        <span className="type-title">{translate(title)}</span>
        {isRoundCheckbox && renderCheckbox(isChecked)}
      </ListItem>
    );
  }

  // Types are hidden during a search, since the filter doesn't apply to them. The rest of the head
  // stays.
  function renderHead() {
    return (
      <div key="head" className="picker-head">
        {head}
        {types.length > 0 && !filterValue && (
          <div className="picker-types">
            {typesTitle && <h4>{typesTitle}</h4>}
            {types.map(renderType)}
          </div>
        )}
        {itemsTitle && <h4>{itemsTitle}</h4>}
      </div>
    );
  }

  function renderRow(id: string) {
    // Both kinds are disabled, but only a locked peer is always checked; an unavailable one is
    // checked only if it's in selectedIds.
    const isLocked = lockedIds.includes(id) || unavailableIds.includes(id);
    const isChecked = checkedIds.has(id);
    const checkbox = renderCheckbox(isChecked, isLocked);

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

  function renderItems() {
    // Comes before the check for loading, so rows that are already there stay visible while more
    // are fetched.
    if (viewportIds?.length) return viewportIds.map(renderRow);
    // Missing ids count as loading even without isLoading, so the text for an empty result appears
    // only for a list that is known to be empty.
    if (isLoading || !itemIds) return <Loading key="loading" />;
    return (
      <p key="none" className="no-results" dir="auto">
        {notFoundText ?? translate('Sorry, nothing found.')}
      </p>
    );
  }

  // The head belongs above the very first item, so it's left out once the rendered part starts
  // further down. Without any items both sides of that comparison are undefined, which keeps the
  // head visible while loading and for an empty result.
  return (
    <div
      className={joinClassNames('Picker', className)}
      onMouseDown={isSearchable ? keepFocus : undefined}
      {...(isSearchable && SEARCH_TYPING)}
    >
      {isSearchable && (
        <div vexelFastList className="picker-header custom-scroll" dir={translate.isRtl ? 'rtl' : undefined}>
          {types.filter(({ key }) => selectedTypes.includes(key)).map(renderTypeChip)}
          {chipIds.map(renderChip)}
          <InputText
            key="search"
            ref={inputRef}
            id={searchInputId}
            value={filterValue}
            placeholder={filterPlaceholder || translate('SelectChat')}
            onChange={handleInput}
            onKeyDown={handleSearchKeyDown}
          />
        </div>
      )}
      <LazyScrollList
        ref={listRef}
        className={joinClassNames('picker-list custom-scroll', isRoundCheckbox && 'withRoundedCheckbox')}
        items={viewportIds}
        noScrollRestore={noScrollRestore}
        noScrollRestoreOnTop
        beforeChildren={viewportIds?.[0] === orderedIds?.[0] && renderHead()}
        onLoadMore={getMore}
        onKeyDown={tabStop.handleKeyDown}
        onFocus={tabStop.handleFocus}
      >
        {renderItems()}
      </LazyScrollList>
    </div>
  );
};

/**
 * Returns a new array and leaves the given one as it was, which the memoized lists rely on to
 * notice a change. An added item goes to the end, and removal keeps the order of the rest.
 */
function toggleItem(items: readonly string[], item: string) {
  return items.includes(item) ? items.filter((one) => one !== item) : [...items, item];
}

function keepFocus(event: MouseEvent) {
  // Preventing mousedown keeps the focus where it is when a row or chip is pressed. Inputs are
  // excluded, because there the default action places the cursor and selects text.
  if (!(event.target instanceof HTMLInputElement)) event.preventDefault();
}

export default memo(Picker);
