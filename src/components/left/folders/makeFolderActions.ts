/*
 * Builds the context menu of a folder tab from the current global state, and each entry hands the
 * folder id to an action that opens the matching dialog or editor.
 */
import { getActions, getGlobal } from '../../../global';
import { selectCanShareFolder, selectFolderLinkLimit } from '../../../global/selectors';
import { dropFalsy } from '../../../shared/collections';
import type { TranslateFunction } from '../../../shared/translateFunction';
import type { ContextMenuAction } from '../../ui/menus/contextActions';

/** Returns the context menu for the tab of a folder. */
export function makeFolderActions(translate: TranslateFunction, folderId: number): ContextMenuAction[] {
  // A folder that can't be shared puts false into the array, and dropFalsy removes it, so the menu
  // starts with the edit entry.
  return dropFalsy([
    selectCanShareFolder(getGlobal(), folderId) && {
      title: translate('ChatList.ContextMenuShare'),
      icon: 'link',
      handler: () => share(folderId),
    },
    {
      title: translate('FilterEdit'),
      icon: 'edit',
      handler: () => getActions().openEditChatFolder({ folderId }),
    },
    {
      title: translate('FilterDeleteItem'),
      icon: 'delete',
      destructive: true,
      handler: () => getActions().openDeleteChatFolderModal({ folderId }),
    },
  ]);
}

/**
 * The limit is looked up when the entry is chosen, not when the menu is built, so links added in
 * between are counted. A limit that has been reached opens its own dialog instead of the share
 * dialog.
 */
function share(folderId: number) {
  const limit = selectFolderLinkLimit(getGlobal(), folderId);
  if (limit) getActions().openLimitReachedModal({ limit });
  else getActions().openShareChatFolderModal({ folderId });
}
