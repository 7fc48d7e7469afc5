/*
 * Lists the people who match a name, and inserts the one chosen by click or keyboard. The keyboard
 * navigation knows the whole list, while only the first rows are rendered. Scrolling, also when it
 * follows the selection, adds rows in batches. The number of rows belongs to one particular list,
 * so a new search result starts again at the top with a single batch.
 */
import Vexel, { memo, usePersistentRef, useStableCallback, useState, useTranslateFunction } from '../../../framework';
import type { AppUser } from '../../../shared/types';
import PrivateChatInfo from '../../common/peers/PrivateChatInfo';
import { freezeWhenClosed } from '../../ui/helpers/freezeWhenClosed';
import ListItem from '../../ui/lists/ListItem';
import ComposerTooltip from '../tooltips/ComposerTooltip';
import { useKeyboardNavigation } from '../tooltips/useKeyboardNavigation';
import { useSelectionInView } from '../tooltips/useSelectionInView';
import { useSpokenSuggestions } from '../tooltips/useSpokenSuggestions';

type OwnProps = {
  isOpen: boolean;
  filteredUsers: AppUser[];
  onInsertUserName: (user: AppUser) => boolean;
  onClose: () => void;
};

/** Large groups have thousands of members, so more rows are only rendered when the user comes near the last one. */
const ROWS_AT_ONCE = 50;

/** Suggests people for the name after an at sign. */
const MentionTooltip = ({ isOpen, filteredUsers, onInsertUserName, onClose }: OwnProps) => {
  const translate = useTranslateFunction();
  const listRef = usePersistentRef<HTMLDivElement>();
  // The count is stored with the array it belongs to and is void as soon as another array arrives,
  // without an effect or a second render. The parent must therefore pass the same array while the
  // result is unchanged, or the list would shrink to 50 rows.
  const [latest, setLatest] = useState({ users: filteredUsers, rowCount: ROWS_AT_ONCE });
  // Each new list begins with few rows.
  const rowCount = latest.users === filteredUsers ? latest.rowCount : ROWS_AT_ONCE;
  const selectedIndex = useKeyboardNavigation({
    isActive: isOpen,
    items: filteredUsers,
    renderedCount: rowCount,
    shouldSelectOnTab: true,
    onSelect: onInsertUserName,
    onClose,
  });
  useSelectionInView(listRef, '.ListItem', selectedIndex);
  useSpokenSuggestions({
    isOpen,
    count: filteredUsers.length,
    hint: translate('Enter inserts the selected one.'),
    listRef,
    selectedIndex,
  });

  // Runs on scroll events of the list itself, so the element exists.
  const renderMoreNearEnd = useStableCallback(() => {
    const { scrollHeight, scrollTop, clientHeight } = listRef.current!;
    // True when less than two heights of the list remain below the visible part: at a height of
    // 300, with 2000 in total and 1200 scrolled, 800 is less than 900. The selection counts too:
    // with 50 rows, index 26 is enough.
    const isNearEnd = scrollHeight - scrollTop < 3 * clientHeight || selectedIndex > rowCount - ROWS_AT_ONCE / 2;
    // The count may exceed the number of users, which is harmless, since slice stops at the end.
    if (isNearEnd) setLatest({ users: filteredUsers, rowCount: rowCount + ROWS_AT_ONCE });
  });

  // The result of the insertion matters only to the keyboard navigation, so a click drops it.
  const handleClick = useStableCallback((_event: Event, user: AppUser) => {
    onInsertUserName(user);
  });

  return (
    <ComposerTooltip
      ref={listRef}
      className="MentionTooltip"
      isOpen={isOpen}
      ariaLabel={translate('Mentions')}
      hasOptions
      onScroll={renderMoreNearEnd}
    >
      {filteredUsers.slice(0, rowCount).map((user, index) => (
        <ListItem
          key={user.id}
          className="chat-item-clickable scroll-item smaller-icon"
          focus={selectedIndex === index}
          clickArg={user}
          onClick={handleClick}
        >
          <PrivateChatInfo userId={user.id} avatarSize="small" withUsername />
        </ListItem>
      ))}
    </ComposerTooltip>
  );
};

export default memo(freezeWhenClosed(MentionTooltip));
