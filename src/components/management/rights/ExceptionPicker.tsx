/*
 * Offers the members of a chat in a scrolling list, so that one can be picked and their
 * permissions edited on the next screen. The ids are derived from the loaded members, and
 * scrolling near the end asks for more, which extends the list through the global state. A pick is
 * reported to the parent before the screen changes.
 */
import Vexel, { memo, useMemo, usePersistentRef, useTranslateFunction } from '../../../framework';
import { getActions, getGlobal, withGlobal } from '../../../global';
import { sortUserIds } from '../../../global/helpers';
import { selectChatFullInfo, selectIsChannel } from '../../../global/selectors';
import { CHAT_HEIGHT_PX } from '../../../shared/constants';
import { ManagementScreens } from '../../../shared/enums';
import type { AppChatMember } from '../../../shared/types';
import NothingFound from '../../common/NothingFound';
import PrivateChatInfo from '../../common/peers/PrivateChatInfo';
import RowList from '../../common/rows/RowList';
import ListItem from '../../ui/lists/ListItem';
import type { ManagementScreenProps } from '../screens';

type StateProps = { members?: AppChatMember[]; isChannel: boolean; currentUserId?: string };

/** Lets the user choose a member whose permissions will be limited. People who were online most recently come first. */
const ExceptionPicker = ({
  onScreenSelect,
  onChatMemberSelect,
  members,
  isChannel,
  currentUserId,
}: ManagementScreenProps & StateProps) => {
  const translate = useTranslateFunction();
  const listRef = usePersistentRef<HTMLDivElement>();
  // Users and statuses are read with `getGlobal` instead of being props, so a change of somebody's
  // status neither renders the list again nor moves rows under the pointer. The order is worked
  // out anew only when `members` changes.
  const ids = useMemo(() => {
    const { byId, statusesById } = getGlobal().users;
    // The owner can't be limited and is left out. Other administrators stay in the list; the next
    // screen decides whether they can be edited.
    const memberIds = members?.filter(({ isOwner }) => !isOwner).map(({ userId }) => userId);
    return sortUserIds(memberIds ?? [], byId, statusesById);
  }, [members]);

  // Rows know only the id, so the member is looked up again to find out who promoted them.
  function select(userId: string) {
    const member = members?.find((one) => one.userId === userId);
    onChatMemberSelect(userId, member?.promotedByUserId === currentUserId);
    onScreenSelect(ManagementScreens.GroupUserPermissions);
  }

  return (
    <RowList
      ref={listRef}
      label={translate('ChannelAddException')}
      ids={ids}
      rowHeight={CHAT_HEIGHT_PX}
      renderRow={(userId) => (
        <ListItem className="chat-item-clickable" ripple onClick={() => select(userId)}>
          <PrivateChatInfo userId={userId} forceShowSelf />
        </ListItem>
      )}
      onEndNear={() => getActions().loadMoreMembers()}
    >
      {!ids.length && <NothingFound text={translate(isChannel ? 'No subscribers found' : 'No members found')} />}
    </RowList>
  );
};

export default memo(
  withGlobal<ManagementScreenProps>(
    (global, { chatId }): StateProps => ({
      members: selectChatFullInfo(global, chatId)?.members,
      isChannel: selectIsChannel(global, chatId),
      currentUserId: global.currentUserId,
    }),
  )(ExceptionPicker),
);
