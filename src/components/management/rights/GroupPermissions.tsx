/*
 * Edits what all members of a group may do, and gives access to removed users and to members with
 * restrictions of their own. The chat's default banned rights seed a local set of edits, which is
 * sent as a whole on saving. Choosing an exception, or adding one, leads to other screens. The
 * list of exceptions comes straight from the loaded members, so it follows the global state and
 * not the unsaved edits.
 */
import Vexel, { memo, useMemo, useTranslateFunction } from '../../../framework';
import { getActions, withGlobal } from '../../../global';
import { type BannedRight, hasRestrictions, isChatPublic } from '../../../global/helpers';
import { selectChat, selectChatFullInfo, selectIsSavingManagement } from '../../../global/selectors';
import { ManagementScreens } from '../../../shared/enums';
import { getComma } from '../../../shared/formats/comma';
import { formatInteger } from '../../../shared/formats/numberFormats';
import type { AppChat, AppChatMember } from '../../../shared/types';
import PrivateChatInfo from '../../common/peers/PrivateChatInfo';
import ListItem from '../../ui/lists/ListItem';
import SaveButton from '../../ui/SaveButton';
import type { ManagementScreenProps } from '../screens';
import PermissionList from './PermissionList';
import { getRestrictionLabels } from './permissions';
import { useManagePermissions } from './useManagePermissions';

type StateProps = {
  chat?: AppChat;
  currentUserId?: string;
  /**
   * Counts as being open to everybody, just like a public group does.
   */
  hasLinkedChat: boolean;
  /**
   * Is 0 as well while the full info hasn't loaded.
   */
  removedUsersCount: number;
  members?: AppChatMember[];
  isSaving: boolean;
};

/** Edits the permissions of all members, and lists those with fewer permissions. */
const GroupPermissions = ({
  isActive,
  onScreenSelect,
  onChatMemberSelect,
  chat,
  currentUserId,
  hasLinkedChat,
  removedUsersCount,
  members,
  isSaving,
}: ManagementScreenProps & StateProps) => {
  const translate = useTranslateFunction();
  // `permissions` holds banned rights, so a right that is set there means a box without a tick.
  // The chat can still be undefined here, because the hook has to run before the early return.
  const { permissions, havePermissionChanged, handlePermissionChange } = useManagePermissions(
    chat?.defaultBannedRights,
  );
  // Only members with at least one restriction of their own are exceptions. The result is
  // undefined until the members have loaded, and then no rows are rendered.
  const exceptions = useMemo(() => members?.filter(({ bannedRights }) => hasRestrictions(bannedRights)), [members]);

  if (!chat) return undefined;

  // Anybody can join such a group, so members can't get these permissions.
  const isOpenToAll = hasLinkedChat || isChatPublic(chat);
  // Returning a text locks the permission, and `PermissionList` shows that text when the locked
  // row is clicked. In a public group 'pinMessages' gets the reason, while 'sendMedia' gets
  // undefined and can still be changed.
  const getLockReason = (right: BannedRight) =>
    isOpenToAll && (right === 'pinMessages' || right === 'changeInfo')
      ? translate('lng_rights_permission_unavailable')
      : undefined;

  // Hoisted functions don't keep the narrowing of the early return, hence the assertion on `chat`.
  // It holds, since rows are rendered only after that check.
  function renderException({ userId, bannedRights, promotedByUserId }: AppChatMember) {
    // The group's defaults are passed along with the member's own restrictions to choose the
    // labels. Two labels become one line, joined by the comma of the current language. If there
    // are none, the line is an empty string and `noStatusOrTyping` hides it.
    const status = getRestrictionLabels(bannedRights, chat!.defaultBannedRights)
      .map((label) => translate(label))
      .join(getComma(translate));
    return (
      <ListItem
        key={userId}
        className="chat-item-clickable"
        ripple
        onClick={() => {
          // The parent has to know the member before the screen opens, because the permissions
          // screen finds its member by the selected id and leaves if there is none by that id.
          onChatMemberSelect(userId, promotedByUserId === currentUserId);
          onScreenSelect(ManagementScreens.GroupUserPermissions);
        }}
      >
        <PrivateChatInfo userId={userId} status={status} noStatusOrTyping={!status} forceShowSelf />
      </ListItem>
    );
  }

  return (
    <div className="with-floating-button">
      <div className="custom-scroll">
        <section>
          <h4>{translate('ChannelPermissionsHeader')}</h4>
          <PermissionList
            permissions={permissions}
            isForum={chat.isForum}
            isInert={isSaving}
            getLockReason={getLockReason}
            onChange={handlePermissionChange}
          />
        </section>
        <section>
          <ListItem
            icon="delete-user"
            multiline
            ripple
            onClick={() => onScreenSelect(ManagementScreens.GroupRemovedUsers)}
          >
            <span className="title">{translate('ChannelBlockedUsers')}</span>
            <span className="subtitle">{formatInteger(removedUsersCount)}</span>
          </ListItem>
        </section>
        <section>
          <h4>{translate('PrivacyExceptions')}</h4>
          <ListItem
            className="adds-more"
            icon="add-user"
            ripple
            onClick={() => onScreenSelect(ManagementScreens.GroupUserPermissionsCreate)}
          >
            {translate('ChannelAddException')}
          </ListItem>
          {exceptions?.map(renderException)}
        </section>
      </div>
      <SaveButton
        isShown={isActive && havePermissionChanged}
        isSaving={isSaving}
        onClick={() => getActions().updateChatDefaultBannedRights({ chatId: chat.id, bannedRights: permissions })}
      />
    </div>
  );
};

export default memo(
  withGlobal<ManagementScreenProps>((global, { chatId }): StateProps => {
    // The full info may be missing at first. Each value read from it has a fallback or may be
    // undefined, so the default permissions can be shown without it.
    const fullInfo = selectChatFullInfo(global, chatId);
    return {
      chat: selectChat(global, chatId),
      currentUserId: global.currentUserId,
      hasLinkedChat: Boolean(fullInfo?.linkedChatId),
      removedUsersCount: fullInfo?.kickedMembers?.length ?? 0,
      members: fullInfo?.members,
      isSaving: selectIsSavingManagement(global),
    };
  })(GroupPermissions),
);
