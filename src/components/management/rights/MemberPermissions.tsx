/*
 * Edits what a single member of a group may do, and can remove that member altogether. The
 * selected id is looked up among the loaded members, and the member's restrictions, or else the
 * group's defaults, seed the edits. Saving and removing use the same action with different banned
 * rights. As on the screen for administrator rights, nothing navigates after an action: the screen
 * returns to the group's permissions once the member is no longer in the list.
 */
import Vexel, { memo, useBooleanState, useDeferredEffect, useMemo, useTranslateFunction } from '../../../framework';
import { getActions, withGlobal } from '../../../global';
import { type BannedRight, getHasAdminRight, hasRestrictions } from '../../../global/helpers';
import { selectChat, selectChatFullInfo, selectIsSavingManagement } from '../../../global/selectors';
import { ManagementScreens } from '../../../shared/enums';
import type { AppChat, AppChatBannedRights, AppChatMember } from '../../../shared/types';
import PrivateChatInfo from '../../common/peers/PrivateChatInfo';
import ConfirmPrompt from '../../ui/dialogs/ConfirmPrompt';
import ListItem from '../../ui/lists/ListItem';
import SaveButton from '../../ui/SaveButton';
import type { ManagementScreenProps } from '../screens';
import PermissionList from './PermissionList';
import { isPermitted } from './permissions';
import { useManagePermissions } from './useManagePermissions';

type StateProps = {
  chat?: AppChat;
  hasFullInfo: boolean;
  members?: AppChatMember[];
  /**
   * Locks every permission and hides the button that removes the member.
   */
  isFormFullyDisabled: boolean;
  isSaving: boolean;
};

const MemberPermissions = ({
  isActive,
  selectedChatMemberId,
  onScreenSelect,
  chat,
  hasFullInfo,
  members,
  isFormFullyDisabled,
  isSaving,
}: ManagementScreenProps & StateProps) => {
  const translate = useTranslateFunction();
  const [isRemoving, askToRemove, stopRemoving] = useBooleanState();
  const member = useMemo(
    () => members?.find(({ userId }) => userId === selectedChatMemberId),
    [members, selectedChatMemberId],
  );
  const bannedForAll = chat?.defaultBannedRights;
  // A member without restrictions starts with the group's defaults. If the group bans 'sendMedia',
  // the form for such a member therefore starts with that ban, and saving another change sends it
  // along.
  const { permissions, havePermissionChanged, handlePermissionChange } = useManagePermissions(
    hasRestrictions(member?.bannedRights) ? member!.bannedRights : bannedForAll,
  );

  // Without the check for the full info, a list that hasn't loaded yet would look like a member
  // who has left, and the screen would close right after opening.
  const isGone = isActive && hasFullInfo && Boolean(selectedChatMemberId) && !member;
  useDeferredEffect(() => {
    if (isGone) onScreenSelect(ManagementScreens.GroupPermissions);
  }, [isGone]);

  if (!chat || !member) return undefined;
  const { userId } = member;

  // The given set is sent as the member's complete banned rights, so callers pass all bans and not
  // just the changed ones.
  const changeRights = (bannedRights: AppChatBannedRights) => {
    getActions().updateChatMemberBannedRights({ chatId: chat.id, userId, bannedRights });
  };

  // The lock on the whole form comes first, as its reason applies to each permission. After that,
  // a permission is locked if the group denies it to everybody: with 'sendPlain' banned by
  // default, its box is locked and has no tick, whatever the member's own rights say.
  const getLockReason = (right: BannedRight) => {
    if (isFormFullyDisabled) return translate('Channel.EditAdmin.CannotEdit');
    return isPermitted(bannedForAll, right) ? undefined : translate('Nobody in this group can do that.');
  };

  return (
    <div className="with-floating-button">
      <div className="custom-scroll">
        <section>
          <PrivateChatInfo userId={userId} className="managed-peer" forceShowSelf />
          <h4>{translate('UserRestrictionsCanDo')}</h4>
          <PermissionList
            permissions={permissions}
            bannedForAll={bannedForAll}
            isForum={chat.isForum}
            isInert={isSaving}
            getLockReason={getLockReason}
            onChange={handlePermissionChange}
          />
        </section>
        {!isFormFullyDisabled && (
          <section>
            <ListItem icon="delete-user" destructive ripple onClick={askToRemove}>
              {translate('UserRestrictionsBlock')}
            </ListItem>
          </section>
        )}
      </div>
      <SaveButton
        isShown={isActive && havePermissionChanged}
        isSaving={isSaving}
        onClick={() => changeRights(permissions)}
      />
      <ConfirmPrompt
        isOpen={isRemoving}
        text={translate('Are you sure you want to ban and remove this user from the group?')}
        confirmLabel={translate('Remove')}
        confirmIsDestructive
        confirmHandler={() => {
          // The prompt is closed here because the form stays mounted until the member disappears
          // from the list.
          stopRemoving();
          // Banning the right to view messages is what removes somebody from the group. Unsaved
          // edits in `permissions` are not sent.
          changeRights({ viewMessages: true });
        }}
        onClose={stopRemoving}
      />
    </div>
  );
};

export default memo(
  withGlobal<ManagementScreenProps>((global, { chatId, selectedChatMemberId, isPromotedByCurrentUser }): StateProps => {
    const chat = selectChat(global, chatId);
    const fullInfo = selectChatFullInfo(global, chatId);
    // Is false until the full info has loaded. That has no visible effect, since the form isn't
    // rendered without a member.
    const isAdmin = Boolean(fullInfo?.adminMembersById?.[selectedChatMemberId!]);
    // The right to ban is needed even by an administrator who has promoted the member. With it,
    // ordinary members can be edited, but administrators promoted by somebody else can't.
    const canBan = Boolean(chat && getHasAdminRight(chat, 'banUsers'));
    return {
      chat,
      hasFullInfo: Boolean(fullInfo),
      members: fullInfo?.members,
      // Only the owner and the admin who has promoted them can limit an administrator.
      isFormFullyDisabled: !chat?.isCreator && !(canBan && (isPromotedByCurrentUser || !isAdmin)),
      isSaving: selectIsSavingManagement(global),
    };
  })(MemberPermissions),
);
