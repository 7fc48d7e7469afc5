import { replaceChatFolder, updateChatFolders } from '../../../global/reducers';
import { addUpdateHandler } from '../../addUpdateHandler';

addUpdateHandler((global, _actions, update) => {
  switch (update['@type']) {
    case 'updateChatFolder':
      return replaceChatFolder(global, update.id, update.folder);
    case 'updateChatFoldersOrder':
      return updateChatFolders(global, { orderedIds: update.orderedIds });
    case 'updateRecommendedChatFolders':
      return updateChatFolders(global, { recommended: update.folders });
    default:
      return undefined;
  }
});
