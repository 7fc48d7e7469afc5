import { addActionHandler } from '../..';
import type { GlobalState } from '../../types';

export interface ArchiveActions {
  /** How the archive shows in the list of all chats. */
  updateArchiveSettings: Partial<GlobalState['archiveSettings']>;
}

addActionHandler('updateArchiveSettings', (global, _actions, changes) => ({
  ...global,
  archiveSettings: { ...global.archiveSettings, ...changes },
}));
