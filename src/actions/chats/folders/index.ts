import './updates';
import './folderTabs';
import './folderChats';
