/*
 * Lists the groups shared with a user, each opening on a click. The ids come from the user in the
 * global state, and `ProfileList` asks for more of them through `loadMore`.
 */
import Vexel, { memo, type ObserveFn, useMemo, useTranslateFunction } from '../../../framework';
import { getActions, getGlobal, withGlobal } from '../../../global';
import { sortChatIds } from '../../../global/helpers';
import { selectUser } from '../../../global/selectors';
import { CHAT_HEIGHT_PX } from '../../../shared/constants';
import { showChat } from '../../common/helpers/showInChat';
import GroupChatInfo from '../../common/peers/GroupChatInfo';
import ListItem from '../../ui/lists/ListItem';
import ProfileList from './ProfileList';

type OwnProps = { userId: string; observe: ObserveFn };
type StateProps = { chatIds?: string[] };

/** The groups that the user shares with another person. */
const CommonChats = ({ observe, chatIds }: OwnProps & StateProps) => {
  const translate = useTranslateFunction();
  // Undefined ids stay undefined, so a list that hasn't loaded differs from an empty one. The
  // chats are read without subscribing, so the order changes only with the ids.
  const ids = useMemo(() => chatIds && sortChatIds(chatIds, getGlobal().chats.byId, true), [chatIds]);

  return (
    <ProfileList
      className="commonChats-list"
      ids={ids}
      areRows
      lineHeight={CHAT_HEIGHT_PX}
      emptyText={translate('NoGroupsInCommon')}
      observe={observe}
      renderItem={(id) => (
        <ListItem key={id} className="chat-item-clickable" onClick={() => showChat(id)}>
          <GroupChatInfo chatId={id} />
        </ListItem>
      )}
      onLoadMore={loadMore}
    />
  );
};

/**
 * Outside the component it is the same function on every render.
 */
function loadMore() {
  getActions().loadCommonChats();
}

export default memo(
  withGlobal<OwnProps>((global, { userId }): StateProps => ({ chatIds: selectUser(global, userId)?.commonChats?.ids }))(
    CommonChats,
  ),
);
