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
import { dedupe, EMPTY_LIST } from '../../../shared/collections';
import ChatOrUserPicker from '../../common/picker/ChatOrUserPicker';

type OwnProps = { isOpen: boolean; onClose: () => void };
type StateProps = { contactIds?: string[]; blockedIds?: string[]; foundIds?: string[]; currentUserId?: string };

/** Finds the person who is to be blocked, among the contacts and by name. */
const BlockUserPicker = ({
  isOpen,
  onClose,
  contactIds,
  blockedIds,
  foundIds,
  currentUserId,
}: OwnProps & StateProps) => {
  const translate = useTranslateFunction();
  const [search, setSearch] = useState('');

  useDeferredEffect(() => {
    if (isOpen) getActions().setUserSearchQuery({ query: search });
  }, [isOpen, search]);

  const userIds = useMemo(() => {
    if (!isOpen) return undefined;
    const hidden = new Set([currentUserId, ...(blockedIds ?? EMPTY_LIST)]);
    const ids = dedupe([...(contactIds ?? EMPTY_LIST), ...(foundIds ?? EMPTY_LIST)]).filter((id) => !hidden.has(id));
    const nameOf = (id: string) => getUserFullName(selectUser(getGlobal(), id)) ?? '';
    return filterUsersByName(ids, getGlobal().users.byId, search).sort((a, b) => nameOf(a).localeCompare(nameOf(b)));
  }, [isOpen, contactIds, blockedIds, foundIds, currentUserId, search]);

  const block = useStableCallback((userId: string) => {
    getActions().blockUser({ userId });
    onClose();
  });

  return (
    <ChatOrUserPicker
      isOpen={isOpen}
      chatOrUserIds={userIds}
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
  withGlobal<OwnProps>((global): StateProps => {
    const { localUserIds } = selectTabRecord(global).userSearch;
    return {
      contactIds: global.contactList?.userIds,
      blockedIds: global.blocked.ids,
      foundIds: localUserIds,
      currentUserId: global.currentUserId,
    };
  })(BlockUserPicker),
);
