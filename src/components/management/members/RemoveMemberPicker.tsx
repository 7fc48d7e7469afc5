/*
 * Offers the loaded members of a chat for removal, filtered by the typed name. The members come
 * from the global state, so each page that arrives there updates the choice. Selecting a person
 * dispatches the removal and closes the picker.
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
import { filterUsersByName } from '../../../global/helpers';
import { selectChatFullInfo } from '../../../global/selectors';
import type { AppChatMember } from '../../../shared/types';
import ChatOrUserPicker from '../../common/picker/ChatOrUserPicker';

type OwnProps = { chatId: string; isOpen: boolean; onClose: () => void };
type StateProps = { members?: AppChatMember[]; currentUserId?: string };

/** Lets the user choose a member to remove. */
const RemoveMemberPicker = ({ chatId, isOpen, onClose, members, currentUserId }: OwnProps & StateProps) => {
  const translate = useTranslateFunction();
  // Cleared when the closing animation has ended, so the rows don't change while the picker is
  // still visible.
  const [search, setSearch] = useState('');

  const ids = useMemo(() => {
    // Administrators, the owner and the current user aren't offered. While the members are
    // unknown, the result stays undefined rather than becoming an empty list.
    const others = members?.filter(({ userId, isAdmin, isOwner }) => !isAdmin && !isOwner && userId !== currentUserId);
    return (
      others &&
      filterUsersByName(
        others.map(({ userId }) => userId),
        getGlobal().users.byId,
        search,
      )
    );
  }, [members, currentUserId, search]);

  // The search only covers loaded members, so all pages are loaded one after the other.
  useDeferredEffect(() => {
    // The member count is a dependency to keep the chain going: a page that changes it runs the
    // effect again. Once a load adds nobody, the count stays the same and the loading ends.
    if (isOpen && search) getActions().loadMoreMembers();
  }, [isOpen, search, members?.length]);

  const remove = useStableCallback((userId: string) => {
    // The picker closes right after the dispatch, without waiting for a result.
    getActions().deleteChatMember({ chatId, userId });
    onClose();
  });

  return (
    <ChatOrUserPicker
      isOpen={isOpen}
      currentUserId={currentUserId}
      chatOrUserIds={ids}
      search={search}
      searchPlaceholder={translate('ChannelBlockUser')}
      onSearchChange={setSearch}
      onEndNear={() => getActions().loadMoreMembers()}
      onSelectChatOrUser={remove}
      onClose={onClose}
      onCloseAnimationEnd={() => setSearch('')}
    />
  );
};

export default memo(
  withGlobal<OwnProps>(
    (global, { chatId }): StateProps => ({
      members: selectChatFullInfo(global, chatId)?.members,
      currentUserId: global.currentUserId,
    }),
  )(RemoveMemberPicker),
);
