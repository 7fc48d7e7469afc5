/*
 * Offers the deletion of the folder that is open in the editor, taking its id from the same
 * `foldersState` that the editor uses.
 */
import Vexel, { memo, useTranslateFunction } from '../../../framework';
import { getActions, withGlobal } from '../../../global';
import { selectTabRecord } from '../../../global/selectors';
import DropdownMenu from '../../ui/menus/DropdownMenu';
import MenuItem from '../../ui/menus/MenuItem';

type StateProps = { folderId?: number };

const FolderMenu = ({ folderId }: StateProps) => {
  const translate = useTranslateFunction();
  // A folder that is still being created has no id, so there is nothing to delete and no menu.
  if (folderId === undefined) return undefined;

  return (
    <DropdownMenu positionX={translate.isRtl ? 'left' : 'right'}>
      <MenuItem icon="delete" destructive onClick={() => getActions().openDeleteChatFolderModal({ folderId })}>
        {translate('Delete')}
      </MenuItem>
    </DropdownMenu>
  );
};

export default memo(
  withGlobal((global): StateProps => ({ folderId: selectTabRecord(global).foldersState?.folderId }))(FolderMenu),
);
