/*
 * Offers one button for the opened invite link: editing while it is valid, or deleting, after a
 * question, once it is revoked. Both ways lead to another management screen.
 */
import Vexel, { memo, useBooleanState, useTranslateFunction } from '../../../framework';
import { getActions, withGlobal } from '../../../global';
import { selectManagement } from '../../../global/selectors';
import { ManagementScreens } from '../../../shared/enums';
import type { AppInviteLink } from '../../../shared/types';
import ConfirmPrompt from '../../ui/dialogs/ConfirmPrompt';
import IconButton from '../../ui/IconButton';
import type { ManagementScreenProps } from '../screens';

type StateProps = { invite?: AppInviteLink };

/** The menu of the invite link whose details are open. */
const InviteLinkTools = ({ chatId, onScreenSelect, invite }: ManagementScreenProps & StateProps) => {
  const translate = useTranslateFunction();
  const [isDeleting, askToDelete, stopDeleting] = useBooleanState();
  // The permanent link cannot be edited, so it gets no button until it is revoked; then it can be
  // deleted like the others.
  if (!invite || (invite.isPermanent && !invite.isRevoked)) return undefined;

  function edit() {
    // The link has to be in the state before the screen changes, because the editor takes it over
    // once, when it is mounted.
    getActions().setEditingExportedInvite({ chatId, invite });
    onScreenSelect(ManagementScreens.EditInvite);
  }

  // The list is shown at once, without waiting for the server's answer to the deletion.
  function confirmDeletion() {
    stopDeleting();
    getActions().deleteExportedChatInvite({ chatId, link: invite!.link });
    onScreenSelect(ManagementScreens.Invites);
  }

  return (
    <>
      <IconButton
        icon={invite.isRevoked ? 'delete' : 'edit'}
        ariaLabel={translate(invite.isRevoked ? 'Delete' : 'Edit')}
        onClick={invite.isRevoked ? askToDelete : edit}
      />
      <ConfirmPrompt
        isOpen={isDeleting}
        title={translate('DeleteLink')}
        text={translate('DeleteLinkHelp')}
        confirmLabel={translate('Delete')}
        confirmIsDestructive
        confirmHandler={confirmDeletion}
        onClose={stopDeleting}
      />
    </>
  );
};

/**
 * The second function keeps the last props while the screen is inactive, so the button does not
 * vanish when the opened link is cleared.
 */
export default memo(
  withGlobal<ManagementScreenProps>(
    (global, { chatId }): StateProps => ({ invite: selectManagement(global, chatId)?.inviteInfo?.invite }),
    (_global, { isActive }) => isActive,
  )(InviteLinkTools),
);
