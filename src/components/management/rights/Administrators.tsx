/*
 * Lists the administrators of a chat, with the owner on top, and leads to the screens that edit or
 * add one. A click on a row first hands the chosen person to the parent and then switches the
 * screen, where the rights are edited. The button for adding somebody is shown only on the active
 * screen and if the current user may add administrators.
 */
import Vexel, { memo, useMemo, useTranslateFunction } from '../../../framework';
import { withGlobal } from '../../../global';
import { getCanManage, isChatChannel } from '../../../global/helpers';
import { selectChat, selectChatFullInfo } from '../../../global/selectors';
import { ManagementScreens } from '../../../shared/enums';
import type { AppChat, AppChatMember } from '../../../shared/types';
import FloatingActionButton from '../../ui/FloatingActionButton';
import Icon from '../../ui/Icon';
import ListItem from '../../ui/lists/ListItem';
import type { ManagementScreenProps } from '../screens';
import AdminRow from './AdminRow';

type StateProps = {
  chat?: AppChat;
  currentUserId?: string;
  adminMembersById?: Record<string, AppChatMember>;
};

const Administrators = ({
  isActive,
  onScreenSelect,
  onChatMemberSelect,
  chat,
  currentUserId,
  adminMembersById,
}: ManagementScreenProps & StateProps) => {
  const translate = useTranslateFunction();
  // `Object.values` creates a new array, so sorting it in place leaves the global state untouched.
  // If `a` is the owner and `b` isn't, the result is 0 - 1 = -1 and `a` comes first. Two others
  // give 0 and keep their order, as the sort is stable.
  const admins = useMemo(
    () => Object.values(adminMembersById ?? {}).sort((a, b) => Number(b.isOwner ?? false) - Number(a.isOwner ?? false)),
    [adminMembersById],
  );
  if (!chat) return undefined;
  const isChannel = isChatChannel(chat);

  // The second argument tells the next screen whether the current user has promoted this person,
  // which decides if the form there can be edited. With '7' as current user, an administrator
  // promoted by '7' gives true and one promoted by '8' gives false.
  function select({ userId, promotedByUserId }: AppChatMember) {
    onChatMemberSelect(userId, promotedByUserId === currentUserId);
    onScreenSelect(ManagementScreens.ChatAdminRights);
  }

  return (
    <div className="with-floating-button">
      <div className="custom-scroll">
        <section>
          <ListItem icon="recent" multiline narrow disabled>
            <span className="title">{translate('EventLog')}</span>
            <span className="subtitle">
              {translate(isChannel ? 'EventLogInfoDetailChannel' : 'EventLogInfoDetail')}
            </span>
          </ListItem>
        </section>
        <section>
          <p className="hint">
            {translate(
              isChannel
                ? 'You can add administrators to help you manage your channel.'
                : 'You can add administrators to help you manage your group.',
            )}
          </p>
          {admins.map((admin) => (
            <ListItem key={admin.userId} className="chat-item-clickable" ripple onClick={() => select(admin)}>
              <AdminRow admin={admin} />
            </ListItem>
          ))}
        </section>
      </div>
      <FloatingActionButton
        isShown={isActive && getCanManage(chat, 'addAdmins')}
        ariaLabel={translate('Channel.Management.AddModerator')}
        onClick={() => onScreenSelect(ManagementScreens.GroupAddAdmins)}
      >
        <Icon name="add-user" />
      </FloatingActionButton>
    </div>
  );
};

export default memo(
  withGlobal<ManagementScreenProps>(
    (global, { chatId }): StateProps => ({
      chat: selectChat(global, chatId),
      currentUserId: global.currentUserId,
      adminMembersById: selectChatFullInfo(global, chatId)?.adminMembersById,
    }),
  )(Administrators),
);
