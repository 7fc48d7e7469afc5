/*
 * Turns the member records of a chat into rows and lets a permitted user pick one for removal. The
 * store supplies the records and two permissions, the ids are sorted once per set of records, and
 * the list component decides which rows are rendered. A row only puts an id into local state. That
 * id opens the dialog, and closing the dialog clears it.
 */
import Vexel, { memo, type ObserveFn, useMemo, useState, useTranslateFunction } from '../../../framework';
import { getActions, getGlobal, withGlobal } from '../../../global';
import { getCanManage, sortUserIds } from '../../../global/helpers';
import { selectChat, selectChatFullInfo } from '../../../global/selectors';
import { CHAT_HEIGHT_PX } from '../../../shared/constants';
import type { AppChatMember } from '../../../shared/types';
import DeleteMemberModal from '../../common/DeleteMemberModal';
import { showChat } from '../../common/helpers/showInChat';
import MemberRow from '../../common/peers/MemberRow';
import ProfileList from './ProfileList';

type OwnProps = { chatId: string; observe: ObserveFn };
type StateProps = { members?: AppChatMember[]; areHidden: boolean; canRemove: boolean };

const NO_ACCESS = 'You have no access to group members list.';

/** The members of a chat. People who were online most recently come first. */
const Members = ({ chatId, observe, members, areHidden, canRemove }: OwnProps & StateProps) => {
  const translate = useTranslateFunction();
  const [removedId, setRemovedId] = useState<string>();

  // The user records aren't a dependency. Otherwise thousands of
  // people would be sorted again whenever one of them comes online.
  const ids = useMemo(() => {
    // An empty list, not undefined, because undefined would show the loading placeholder. This way
    // the list shows its empty text, which is then the one about missing access.
    if (areHidden) return [];
    const { byId, statusesById } = getGlobal().users;
    const memberIds = members?.map(({ userId }) => userId);
    // Stays undefined until the members are known, so the list shows that it is loading, not that
    // nobody was found.
    return memberIds && sortUserIds(memberIds, byId, statusesById);
  }, [members, areHidden]);

  return (
    <>
      <ProfileList
        className="members-list"
        ids={ids}
        areRows
        lineHeight={CHAT_HEIGHT_PX}
        emptyText={translate(areHidden ? NO_ACCESS : 'No members found')}
        observe={observe}
        renderItem={(id) => (
          <MemberRow
            key={id}
            chatId={chatId}
            userId={id}
            onSelect={showChat}
            onRemove={canRemove ? setRemovedId : undefined}
          />
        )}
        onLoadMore={areHidden ? undefined : loadMore}
      />
      <DeleteMemberModal isOpen={Boolean(removedId)} userId={removedId} onClose={() => setRemovedId(undefined)} />
    </>
  );
};

/**
 * Has no dependency on the component, so the list gets the same function on every render.
 */
function loadMore() {
  getActions().loadMoreMembers();
}

export default memo(
  withGlobal<OwnProps>((global, { chatId }): StateProps => {
    const chat = selectChat(global, chatId);
    const fullInfo = selectChatFullInfo(global, chatId);
    return {
      members: fullInfo?.members,
      areHidden: Boolean(chat?.isForbidden || fullInfo?.canViewMembers === false),
      canRemove: Boolean(chat && getCanManage(chat, 'banUsers')),
    };
  })(Members),
);
