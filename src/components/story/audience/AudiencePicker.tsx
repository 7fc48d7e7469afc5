/*
 * Combines the ids selected at the start with the contact list, filters them by the typed name and
 * shows the result in a `Picker`. The selection itself belongs to the parent, which receives each
 * change through `onSelect`.
 */
import Vexel, { memo, useMemo, useState, useTranslateFunction } from '../../../framework';
import { filterUsersByName } from '../../../global/helpers';
import { dedupe } from '../../../shared/collections';
import type { AppUser } from '../../../shared/types';
import Picker from '../../common/picker/Picker';

/** The people who can be chosen for an audience. */
export type AudienceCandidates = {
  contactListIds: readonly string[];
  currentUserId?: string;
  usersById: Record<string, AppUser>;
};

type OwnProps = AudienceCandidates & {
  id: string;
  isActive: boolean;
  selectedIds: string[];
  lockedIds?: string[];
  onSelect: (ids: string[]) => void;
};

/** A list of the contacts. Those who were selected when it opened come first. */
const AudiencePicker = ({
  id,
  isActive,
  selectedIds,
  lockedIds,
  contactListIds,
  currentUserId,
  usersById,
  onSelect,
}: OwnProps) => {
  const translate = useTranslateFunction();
  const [query, setQuery] = useState('');
  // Only the first value is kept, because `useState` ignores its argument on later renders. Rows
  // therefore don't jump to the top when they are ticked.
  const [firstIds] = useState(selectedIds);

  const itemIds = useMemo(() => {
    // The user's own id is removed from the contacts only. With own id '1', `firstIds` ['1'] and
    // contacts ['1', '2'], the list before filtering is ['1', '2'], since '1' was already
    // selected.
    const contactIds = contactListIds.filter((contactId) => contactId !== currentUserId);
    return filterUsersByName(dedupe([...firstIds, ...contactIds]), usersById, query);
  }, [firstIds, contactListIds, currentUserId, usersById, query]);

  return (
    <Picker
      isActive={isActive}
      isSearchable
      isRoundCheckbox
      forceShowSelf
      itemIds={itemIds}
      selectedIds={selectedIds}
      lockedIds={lockedIds}
      filterValue={query}
      filterPlaceholder={translate('Search')}
      searchInputId={`${id}-picker-search`}
      onFilterChange={setQuery}
      onSelectedIdsChange={onSelect}
    />
  );
};

export default memo(AudiencePicker);
