/*
 * Loads the modules that open chats and threads, look chats up and navigate, and joins their
 * payload types.
 */
import './navigation';
import './openChat';
import './openThread';
import './lookups';
import type { ChatLookupActions } from './lookups';
import type { ChatNavigationActions } from './navigation';
import type { ChatOpeningActions } from './openChat';
import type { ThreadOpeningActions } from './openThread';

export interface OpeningActions
  extends ChatOpeningActions,
    ThreadOpeningActions,
    ChatLookupActions,
    ChatNavigationActions {}
