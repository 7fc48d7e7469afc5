/*
 * Gathers the functions that register the server's request methods into one list. Each of them
 * takes `on` and calls it once for every request type it handles, passing the type and its
 * handler. Importing this module registers nothing by itself: the handlers come into being when a
 * caller goes through the list and passes its `on` to each entry. The list holds functions and not
 * results, so the caller decides when that happens and which registry receives the handlers. The
 * `On` type is imported for the signature alone and leaves no trace at run time.
 */
import { addAttachMenuMethods } from './bots/attachMenu';
import { addBotConversationMethods } from './bots/conversation';
import { addInlineBotMethods } from './bots/inlineBots';
import { addUrlAuthMethods } from './bots/urlAuth';
import { addWebAppMethods } from './bots/webApps';
import { addGroupCallMethods } from './calls/groupCalls';
import { addPhoneCallMethods } from './calls/phoneCalls';
import { addChatCreationMethods } from './chats/creation';
import { addFullChatMethods } from './chats/fullChat';
import { addChatListMethods } from './chats/list';
import { addChatLookupMethods } from './chats/lookups';
import { addMembershipMethods } from './chats/membership';
import { addChatProfileMethods } from './chats/profile';
import { addReportMethods } from './chats/reports';
import { addChatSwitchMethods } from './chats/switches';
import { addConfigurationMethods } from './configuration';
import { addChatFolderMethods } from './folders/chatFolders';
import { addSharedFolderMethods } from './folders/sharedFolders';
import { addInviteLinkMethods } from './inviteLinks';
import { addFileMethods } from './media/files';
import { addMemberListMethods } from './members/lists';
import { addMemberMethods } from './members/members';
import { addMemberRightMethods } from './members/rights';
import { addMessageEditingMethods } from './messages/editing';
import { addHistoryMethods } from './messages/history';
import { addMessageDeletionMethods } from './messages/moderation';
import { addPollMethods } from './messages/polls';
import { addReadingMethods } from './messages/reading';
import { addScheduledMessageMethods } from './messages/scheduled';
import { addMessageSearchMethods } from './messages/search';
import { addSendingMethods } from './messages/sending';
import { addSpeakerMethods } from './messages/speakers';
import { addSponsoredMessageMethods } from './messages/sponsored';
import { addMessageTextMethods } from './messages/texts';
import { addBoostMethods } from './payments/boosts';
import { addGiftCodeMethods } from './payments/giftCodes';
import { addInvoiceMethods } from './payments/invoices';
import { addPremiumMethods } from './payments/premium';
import { addReactionMethods } from './reactions';
import type { On } from './registry';
import { addAppearanceMethods } from './settings/appearance';
import { addCountryMethods } from './settings/countries';
import { addLanguageMethods } from './settings/languages';
import { addNotificationMethods } from './settings/notifications';
import { addPrivacyMethods } from './settings/privacy';
import { addPushDeviceMethods } from './settings/pushDevices';
import { addSessionMethods } from './settings/sessions';
import { addAuthMethods } from './signIn/auth';
import { addStatisticsMethods } from './statistics';
import { addCustomEmojiMethods } from './stickers/emoji';
import { addGifMethods } from './stickers/gifs';
import { addPersonalStickerMethods } from './stickers/personalLists';
import { addStickerSetMethods } from './stickers/sets';
import { addStoryListMethods } from './stories/lists';
import { addOwnStoryMethods } from './stories/ownStories';
import { addStoryViewingMethods } from './stories/viewing';
import { addTopicMethods } from './topics';
import { addPasswordMethods } from './twoFaPassword';
import { addUpdateMethods } from './updates';
import { addUsernameMethods } from './usernames';
import { addBlockingMethods } from './users/blocking';
import { addContactMethods } from './users/contacts';
import { addEmojiStatusMethods } from './users/emojiStatuses';
import { addPeopleMethods } from './users/people';
import { addOwnProfileMethods } from './users/profile';
import { addProfilePhotoMethods } from './users/profilePhotos';
import { addTopPeerMethods } from './users/topPeers';

/**
 * A new family needs two changes here, an import and an entry, because an imported function
 * without an entry is never reached through this list. The type makes sure that an entry can be
 * called with `on` alone, so a family can't ask for further arguments; what a handler needs at run
 * time reaches it through its `call` argument. For example, calling `addChatFolderMethods` from
 * this list with `on` registers four handlers, and `addSharedFolderMethods` eight. Entries from
 * subfolders come first, grouped by folder, and those from modules beside this one, from
 * configuration to usernames, close the list.
 */
export const families: ((on: On) => void)[] = [
  addAttachMenuMethods,
  addBotConversationMethods,
  addInlineBotMethods,
  addUrlAuthMethods,
  addWebAppMethods,
  addGroupCallMethods,
  addPhoneCallMethods,
  addChatCreationMethods,
  addFullChatMethods,
  addChatListMethods,
  addChatLookupMethods,
  addMembershipMethods,
  addChatProfileMethods,
  addReportMethods,
  addChatSwitchMethods,
  addChatFolderMethods,
  addSharedFolderMethods,
  addFileMethods,
  addMemberListMethods,
  addMemberMethods,
  addMemberRightMethods,
  addMessageEditingMethods,
  addHistoryMethods,
  addMessageDeletionMethods,
  addPollMethods,
  addReadingMethods,
  addScheduledMessageMethods,
  addMessageSearchMethods,
  addSendingMethods,
  addSpeakerMethods,
  addSponsoredMessageMethods,
  addMessageTextMethods,
  addBoostMethods,
  addGiftCodeMethods,
  addInvoiceMethods,
  addPremiumMethods,
  addAppearanceMethods,
  addCountryMethods,
  addLanguageMethods,
  addNotificationMethods,
  addPrivacyMethods,
  addPushDeviceMethods,
  addSessionMethods,
  addAuthMethods,
  addCustomEmojiMethods,
  addGifMethods,
  addPersonalStickerMethods,
  addStickerSetMethods,
  addStoryListMethods,
  addOwnStoryMethods,
  addStoryViewingMethods,
  addBlockingMethods,
  addContactMethods,
  addEmojiStatusMethods,
  addPeopleMethods,
  addOwnProfileMethods,
  addProfilePhotoMethods,
  addTopPeerMethods,
  addConfigurationMethods,
  addInviteLinkMethods,
  addReactionMethods,
  addStatisticsMethods,
  addTopicMethods,
  addPasswordMethods,
  addUpdateMethods,
  addUsernameMethods,
];
