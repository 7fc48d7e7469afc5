import { addGroupCallMethods } from './calls/groupCalls';
import { addPhoneCallMethods } from './calls/phoneCalls';
import { addDialogMethods } from './chats/dialogs';
import { addFolderMethods } from './chats/folders';
import { addGroupMethods } from './chats/groups';
import { addInviteMethods } from './chats/invites';
import { addMemberMethods } from './chats/members';
import { addTopicMethods } from './chats/topics';
import { addFileMethods } from './media/files';
import { addStickerMethods } from './media/stickerSets';
import { addHistoryMethods } from './messages/history';
import { addMessageChangeMethods } from './messages/messageChanges';
import { addReactionMethods } from './messages/reactions';
import { addSendingMethods } from './messages/sending';
import { addAccountMethods } from './people/account';
import { addProfileMethods } from './people/profile';
import { addStoryMethods } from './people/stories';
import { addUserMethods } from './people/users';
import type { On } from './registry';
import { addBotMethods } from './service/bots';
import { addHelpMethods } from './service/help';
import { addLanguageMethods } from './service/languages';
import { addPaymentMethods } from './service/payments';
import { addStatisticsMethods } from './service/statistics';
import { addUpdateMethods } from './service/updates';
import { addAuthMethods } from './signIn/auth';
import { addPasswordMethods } from './signIn/password';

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
