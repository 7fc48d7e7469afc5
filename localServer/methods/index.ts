import { addAccountMethods } from './account';
import { addAuthMethods } from './auth';
import { addDialogMethods } from './dialogs';
import { addFileMethods } from './files';
import { addGroupMethods } from './groups';
import { addHelpMethods } from './help';
import { addHistoryMethods } from './history';
import { addLanguageMethods } from './languages';
import { addMemberMethods } from './members';
import { addMessageChangeMethods } from './messageChanges';
import { addPasswordMethods } from './password';
import { addProfileMethods } from './profile';
import { addReactionMethods } from './reactions';
import type { On } from './registry';
import { addSendingMethods } from './sending';
import { addStickerMethods } from './stickerSets';
import { addTopicMethods } from './topics';
import { addUpdateMethods } from './updates';
import { addUserMethods } from './users';

export const families: ((on: On) => void)[] = [
  addUserMethods,
  addProfileMethods,
  addLanguageMethods,
  addAccountMethods,
  addAuthMethods,
  addDialogMethods,
  addFileMethods,
  addGroupMethods,
  addHelpMethods,
  addHistoryMethods,
  addMemberMethods,
  addMessageChangeMethods,
  addPasswordMethods,
  addReactionMethods,
  addSendingMethods,
  addStickerMethods,
  addTopicMethods,
  addUpdateMethods,
];
