import '../../actions/chats/folders/folderEditor';
import '../../actions/chats/folders/folderLinks';

export { default as Settings } from './Settings';
