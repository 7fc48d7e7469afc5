/*
 * Lists the people removed from a chat, each with the name of whoever removed them and a menu
 * action to unblock them. Users with the right to ban also get a floating button, which opens
 * `RemoveMemberPicker` to remove someone else. Both the removal and the unblocking are dispatched
 * as actions, and the list follows from `kickedMembers` in the global state.
 */
import Vexel, { memo, useBooleanState, useTranslateFunction } from '../../../framework';
import { getActions, withGlobal } from '../../../global';
import { getCanManage, getUserFullName, isChatChannel } from '../../../global/helpers';
import { selectChat, selectChatFullInfo, selectUser } from '../../../global/selectors';
import type { AppChat, AppChatMember } from '../../../shared/types';
import PrivateChatInfo from '../../common/peers/PrivateChatInfo';
import FloatingActionButton from '../../ui/FloatingActionButton';
import Icon from '../../ui/Icon';
import ListItem from '../../ui/lists/ListItem';
import type { ManagementScreenProps } from '../screens';
import RemoveMemberPicker from './RemoveMemberPicker';

type StateProps = { chat?: AppChat; removedMembers?: AppChatMember[] };

/** The list of removed people. They can only join again after they were unblocked here. */
const RemovedUsers = ({ chatId, isActive, chat, removedMembers = [] }: ManagementScreenProps & StateProps) => {
  const translate = useTranslateFunction();
  const [isPicking, pick, stopPicking] = useBooleanState();
  // This exit has to come after the hooks, because they must run in the same order on each render,
  // with or without a chat.
  if (!chat) return undefined;

  return (
    <div className="with-floating-button">
      <div className="custom-scroll">
        <section>
          <p className="hint">{translate(isChatChannel(chat) ? 'NoBlockedChannel2' : 'NoBlockedGroup2')}</p>
          {removedMembers.map(({ userId, kickedByUserId }) => (
            <RemovedUser key={userId} chatId={chatId} userId={userId} kickedByUserId={kickedByUserId} />
          ))}
        </section>
      </div>
      {getCanManage(chat, 'banUsers') && (
        <>
          <FloatingActionButton
            isShown={isActive}
            ariaLabel={translate('Channel.EditAdmin.Permission.BanUsers')}
            onClick={pick}
          >
            <Icon name="add-user" />
          </FloatingActionButton>
          <RemoveMemberPicker chatId={chatId} isOpen={isPicking} onClose={stopPicking} />
        </>
      )}
    </div>
  );
};

type RemovedUserProps = { chatId: string; userId: string; kickedByUserId?: string };

/**
 * Each row looks up its own remover, so the list passes just ids. The selected value is the name
 * as text and not the user record, so other changes to that record leave the prop the same.
 */
const RemovedUser = memo(
  withGlobal<RemovedUserProps>((global, { kickedByUserId }) => ({
    removerName: kickedByUserId ? getUserFullName(selectUser(global, kickedByUserId)) : undefined,
  }))(({ chatId, userId, removerName }: RemovedUserProps & { removerName?: string }) => {
    const translate = useTranslateFunction();
    // If the remover or their name is unknown, there is no status, and `noStatusOrTyping` is set
    // so that the row doesn't fall back to another one.
    const status = removerName && translate('UserRemovedBy', removerName);

    return (
      <ListItem
        className="chat-item-clickable"
        contextActions={[
          {
            title: translate('Unblock'),
            icon: 'delete',
            destructive: true,
            // The empty object means that no rights are banned any more, which is how the person
            // is unblocked.
            handler: () => getActions().updateChatMemberBannedRights({ chatId, userId, bannedRights: {} }),
          },
        ]}
      >
        <PrivateChatInfo userId={userId} status={status} noStatusOrTyping={!status} forceShowSelf />
      </ListItem>
    );
  }),
);

/**
 * Without full info, `removedMembers` is undefined and the component falls back to an empty list,
 * so the hint appears with no rows below it.
 */
export default memo(
  withGlobal<ManagementScreenProps>(
    (global, { chatId }): StateProps => ({
      chat: selectChat(global, chatId),
      removedMembers: selectChatFullInfo(global, chatId)?.kickedMembers,
    }),
  )(RemovedUsers),
);
