import './navigation';
import './opening';
import './threads';
import './lookups';
import './chatList';
import './fullChat';
import './entries';
import './updates';
import './folderUpdates';
import './topicUpdates';
import './chatFolders';
import './topics';
import './members';
import type { ChatFolderActions } from './chatFolders';
import type { ChatListActions } from './chatList';
import type { ChatEntryActions } from './entries';
import type { FullChatActions } from './fullChat';
import type { ChatLookupActions } from './lookups';
import type { ChatMemberActions } from './members';
import type { ChatNavigationActions } from './navigation';
import type { ChatOpeningActions } from './opening';
import type { ThreadOpeningActions } from './threads';
import type { TopicActions } from './topics';

export interface ChatActions
  extends ChatListActions,
    FullChatActions,
    ChatOpeningActions,
    ThreadOpeningActions,
    ChatLookupActions,
    ChatNavigationActions,
    ChatEntryActions,
    ChatFolderActions,
    ChatMemberActions,
    TopicActions {}
