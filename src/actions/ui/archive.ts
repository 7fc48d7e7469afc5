import { addActionHandler } from '../../global';
import type { GlobalState } from '../../global/types';

declare module '../../global/actionPayloads' {
  interface ActionPayloads {
    /** How the archive shows in the list of all chats. */
    updateArchiveSettings: Partial<GlobalState['archiveSettings']>;
  }
}

addActionHandler('updateArchiveSettings', (global, _actions, changes) => ({
  ...global,
  archiveSettings: { ...global.archiveSettings, ...changes },
}));
