import '../../../actions/chats/folders/sharedFolders';

export { default as ChatlistModal } from './ChatlistModal';
export { default as DeleteFolderDialog } from './DeleteFolderDialog';
