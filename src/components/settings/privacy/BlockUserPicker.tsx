/*
 * Offers people to block and blocks the chosen one. Typed text is used twice: an effect puts it
 * into the shared search query, and a local name filter applies it to the candidates. Results come
 * back through `userSearch` in the tab's state and are merged with the contacts. A choice
 * dispatches the block action and closes the picker.
 */
import Vexel, {
  memo,
  useDeferredEffect,
  useMemo,
  useStableCallback,
  useState,
  useTranslateFunction,
} from '../../../framework';
import { getActions, getGlobal, withGlobal } from '../../../global';
import { filterUsersByName, getUserFullName } from '../../../global/helpers';
import { selectTabRecord, selectUser } from '../../../global/selectors';
import type { TabState } from '../../../global/types';
import { dedupe, EMPTY_LIST } from '../../../shared/collections';
import ChatOrUserPicker from '../../common/picker/ChatOrUserPicker';

type OwnProps = { isOpen: boolean; onClose: () => void };
type StateProps = {
  contactIds?: string[];
  blockedIds?: string[];
  userSearch: TabState['userSearch'];
  currentUserId?: string;
};

/** Lets the user block a contact or another person that is found by name. */
const BlockUserPicker = ({
  isOpen,
  onClose,
  contactIds,
  blockedIds,
  userSearch,
  currentUserId,
}: OwnProps & StateProps) => {
  const translate = useTranslateFunction();
  const [search, setSearch] = useState('');
  const { localUserIds = EMPTY_LIST, globalUserIds = EMPTY_LIST, fetchingStatus: isSearching } = userSearch;

  // This also runs on opening, so the shared query is set to the picker's own text before the user
  // types.
  useDeferredEffect(() => {
    if (isOpen) getActions().setUserSearchQuery({ query: search });
  }, [isOpen, search]);

  // Nothing is computed while the picker is closed. Names are read with `getGlobal()`, so a
  // changed name alone doesn't sort the list again.
  const userIds = useMemo(() => {
    if (!isOpen) return undefined;
    // The user's own id is hidden too, since the contacts or search results may contain it.
    const hidden = new Set([currentUserId, ...(blockedIds ?? EMPTY_LIST)]);
    const known = dedupe([...(contactIds ?? EMPTY_LIST), ...localUserIds, ...globalUserIds]);
    const ids = known.filter((id) => !hidden.has(id));
    const nameOf = (id: string) => getUserFullName(selectUser(getGlobal(), id)) ?? '';
    return filterUsersByName(ids, getGlobal().users.byId, search).sort((a, b) => nameOf(a).localeCompare(nameOf(b)));
  }, [isOpen, contactIds, blockedIds, localUserIds, globalUserIds, currentUserId, search]);

  const block = useStableCallback((userId: string) => {
    getActions().blockUser({ userId });
    onClose();
  });

  // If a search is running and nobody matches yet, the picker gets undefined instead of an empty
  // list.
  return (
    <ChatOrUserPicker
      isOpen={isOpen}
      chatOrUserIds={isSearching && !userIds?.length ? undefined : userIds}
      search={search}
      searchPlaceholder={translate('BlockedUsers.BlockUser')}
      onSearchChange={setSearch}
      onSelectChatOrUser={block}
      onClose={onClose}
      onCloseAnimationEnd={() => setSearch('')}
    />
  );
};

export default memo(
  withGlobal<OwnProps>(
    (global): StateProps => ({
      contactIds: global.contactList?.userIds,
      blockedIds: global.blocked.ids,
      userSearch: selectTabRecord(global).userSearch,
      currentUserId: global.currentUserId,
    }),
  )(BlockUserPicker),
);
