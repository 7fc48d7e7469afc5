import { addAccountMethods } from './account';
import { addAuthMethods } from './auth';
import { addBotMethods } from './bots';
import { addDialogMethods } from './dialogs';
import { addFileMethods } from './files';
import { addFolderMethods } from './folders';
import { addGroupCallMethods } from './groupCalls';
import { addGroupMethods } from './groups';
import { addHelpMethods } from './help';
import { addHistoryMethods } from './history';
import { addInviteMethods } from './invites';
import { addLanguageMethods } from './languages';
import { addMemberMethods } from './members';
import { addMessageChangeMethods } from './messageChanges';
import { addPasswordMethods } from './password';
import { addPaymentMethods } from './payments';
import { addPhoneCallMethods } from './phoneCalls';
import { addProfileMethods } from './profile';
import { addReactionMethods } from './reactions';
import type { On } from './registry';
import { addSendingMethods } from './sending';
import { addStatisticsMethods } from './statistics';
import { addStickerMethods } from './stickerSets';
import { addStoryMethods } from './stories';
import { addTopicMethods } from './topics';
import { addUpdateMethods } from './updates';
import { addUserMethods } from './users';

export const families: ((on: On) => void)[] = [
  addStatisticsMethods,
  addPaymentMethods,
  addBotMethods,
  addGroupCallMethods,
  addPhoneCallMethods,
  addStoryMethods,
  addInviteMethods,
  addFolderMethods,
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
