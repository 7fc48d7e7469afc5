import { addActionHandler } from '../../global';
import type { GlobalState } from '../../global/types';

declare module '../../global/actionPayloads' {
  interface ActionPayloads {
    /** Changes how the archive appears in the chat list. */
    updateArchiveSettings: Partial<GlobalState['archiveSettings']>;
  }
}

addActionHandler('updateArchiveSettings', (global, _actions, changes) => ({
  ...global,
  archiveSettings: { ...global.archiveSettings, ...changes },
}));
