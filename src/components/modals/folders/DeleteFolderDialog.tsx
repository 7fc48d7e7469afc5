/*
 * Asks for confirmation before a folder is deleted. The folder id in the tab state selects the
 * folder, and its `hasMyInvites` flag decides both the wording of the question and the next step.
 * Confirming either deletes the folder at once or opens a second dialog for its chats.
 */
import Vexel, { memo, useStableCallback, useTranslateFunction } from '../../../framework';
import { getActions, withGlobal } from '../../../global';
import { selectChatFolder, selectTabRecord } from '../../../global/selectors';
import ConfirmPrompt from '../../ui/dialogs/ConfirmPrompt';

type OwnProps = { isOpen: boolean };
type StateProps = { folderId?: number; hasMyInvites?: boolean };

const DeleteFolderDialog = ({ isOpen, folderId, hasMyInvites }: OwnProps & StateProps) => {
  const translate = useTranslateFunction();
  const close = useStableCallback(() => getActions().closeDeleteChatFolderModal());

  const confirm = useStableCallback(() => {
    // `folderId` belongs to the render that this call was made from, so it keeps its value below
    // even though the dialog has been closed.
    close();
    // If the user has shared the folder, the next dialog offers to leave its chats as well.
    if (hasMyInvites) getActions().openDeleteChatFolderModal({ folderId: folderId!, isConfirmedForChatlist: true });
    else getActions().deleteChatFolder({ id: folderId! });
  });

  return (
    <ConfirmPrompt
      isOpen={isOpen}
      title={translate('FilterDeleteItem')}
      text={translate(hasMyInvites ? 'FilterDeleteAlertLinks' : 'FilterDeleteAlert')}
      confirmLabel={translate('Delete')}
      confirmIsDestructive
      confirmHandler={confirm}
      onClose={close}
    />
  );
};

export default memo(
  withGlobal<OwnProps>((global): StateProps => {
    const folderId = selectTabRecord(global).deleteFolderDialogModal;
    // Compared with undefined, so that a folder with the id 0 is looked up as well.
    if (folderId === undefined) return {};
    return { folderId, hasMyInvites: selectChatFolder(global, folderId)?.hasMyInvites };
  })(DeleteFolderDialog),
);
