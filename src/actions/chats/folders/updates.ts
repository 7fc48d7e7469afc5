import { setGlobal } from '../../../global';
import { replaceChatFolder, updateChatFolders } from '../../../global/reducers';
import { addUpdateHandler } from '../../addUpdateHandler';

addUpdateHandler((global, actions, update) => {
  switch (update['@type']) {
    case 'updateChatFolder':
      setGlobal(replaceChatFolder(global, update.id, update.folder));
      // After a break of the connection, this update may be older than a change that was made here.
      actions.loadChatFolders();
      return undefined;
    case 'updateChatFoldersOrder':
      return updateChatFolders(global, { orderedIds: update.orderedIds });
    case 'updateRecommendedChatFolders':
      return updateChatFolders(global, { recommended: update.folders });
    default:
      return undefined;
  }
});
