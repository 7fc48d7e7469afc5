/*
 * Loads the modules of chat actions and joins their payload types. The plain imports are what runs
 * the modules and so registers their handlers; the type imports vanish when compiled and would
 * load nothing.
 */
import './opening';
import './chatList';
import './fullChat';
import './entries';
import './updates';
import './folderUpdates';
import './topicUpdates';
import './chatFolders';
import './topics';
import './members';
import './newChats';
import type { ChatFolderActions } from './chatFolders';
import type { ChatListActions } from './chatList';
import type { ChatEntryActions } from './entries';
import type { FullChatActions } from './fullChat';
import type { ChatMemberActions } from './members';
import type { NewChatActions } from './newChats';
import type { OpeningActions } from './opening';
import type { TopicActions } from './topics';

/**
 * If two of these interfaces declare the same action with different payloads, this does not
 * compile.
 */
export interface ChatActions
  extends ChatListActions,
    FullChatActions,
    OpeningActions,
    ChatEntryActions,
    ChatFolderActions,
    ChatMemberActions,
    NewChatActions,
    TopicActions {}
