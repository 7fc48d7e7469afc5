// These numbers are stored in the state, so members keep their values.

export enum LoadMoreDirection {
  /**
   * Every enum here has a member with the value 0, which is falsy. A check for a missing value
   * must compare with undefined, or it would take Backwards for no direction.
   */
  Backwards = 0,
  Forwards = 1,
  Around = 2,
}

export enum FocusDirection {
  Up = 0,
  Down = 1,
  Static = 2,
}

export enum LeftColumnContent {
  ChatList = 0,
  GlobalSearch = 1,
  Settings = 2,
  Contacts = 3,
  Archived = 4,
  NewChannelStep1 = 5,
  NewChannelStep2 = 6,
  NewGroupStep1 = 7,
  NewGroupStep2 = 8,
}

/**
 * ChatInfo is 0, so code that tests this value for truth would treat the chat info as no content.
 */
export enum RightColumnContent {
  ChatInfo = 0,
  Search = 1,
  Management = 2,
  Statistics = 3,
  BoostStatistics = 4,
  MessageStatistics = 5,
  StoryStatistics = 6,
  StickerSearch = 7,
  GifSearch = 8,
  PollResults = 9,
  AddingMembers = 10,
  CreateTopic = 11,
  EditTopic = 12,
}

/**
 * ChatList is 0 here and in LeftColumnContent, but the two numberings are independent: 1 is Media
 * here and GlobalSearch there.
 */
export enum GlobalSearchContent {
  ChatList = 0,
  Media = 1,
  Links = 2,
  Files = 3,
  Music = 4,
  Voice = 5,
}

export enum MediaViewerOrigin {
  Inline = 0,
  ScheduledInline = 1,
  SharedMedia = 2,
  ProfileAvatar = 3,
  SettingsAvatar = 4,
  MiddleHeaderAvatar = 5,
  Album = 6,
  ScheduledAlbum = 7,
  SearchResult = 8,
  SuggestedAvatar = 9,
}

/**
 * Shares names with MediaViewerOrigin but not their numbers: MiddleHeaderAvatar is 1 here and 5
 * there, SearchResult is 3 here and 8 there. A bare number says nothing without its enum.
 */
export enum StoryViewerOrigin {
  StoryRibbon = 0,
  MiddleHeaderAvatar = 1,
  ChatList = 2,
  SearchResult = 3,
}

export enum AudioOrigin {
  Inline = 0,
  SharedMedia = 1,
  Search = 2,
}

/**
 * This enum and the next two have the same names and numbers, yet TypeScript keeps them apart, so
 * a value of one can't be assigned to another without a cast.
 */
export enum ChatCreationProgress {
  Idle = 0,
  InProgress = 1,
  Complete = 2,
  Error = 3,
}

export enum ProfileEditProgress {
  Idle = 0,
  InProgress = 1,
  Complete = 2,
  Error = 3,
}

export enum ManagementProgress {
  Idle = 0,
  InProgress = 1,
  Complete = 2,
  Error = 3,
}

/**
 * Differs from the progress enums above: 2 means Loading here and not Complete, and no member
 * stands for a failure.
 */
export enum NewChatMembersProgress {
  Closed = 0,
  InProgress = 1,
  Loading = 2,
}

export enum ProfileState {
  Profile = 0,
  SharedMedia = 1,
  MemberList = 2,
  StoryList = 3,
}

export enum PaymentStep {
  Checkout = 0,
  SavedPayments = 1,
  ConfirmPassword = 2,
  PaymentInfo = 3,
  ShippingInfo = 4,
  Shipping = 5,
  ConfirmPayment = 6,
}

export enum ManagementScreens {
  Initial = 0,
  ChatPrivacyType = 1,
  Discussion = 2,
  ChannelSubscribers = 3,
  GroupType = 4,
  GroupPermissions = 5,
  GroupRemovedUsers = 6,
  ChannelRemovedUsers = 7,
  GroupUserPermissionsCreate = 8,
  GroupUserPermissions = 9,
  ChatAdministrators = 10,
  GroupRecentActions = 11,
  ChatAdminRights = 12,
  ChatNewAdminRights = 13,
  GroupMembers = 14,
  GroupAddAdmins = 15,
  Invites = 16,
  EditInvite = 17,
  Reactions = 18,
  InviteInfo = 19,
  JoinRequests = 20,
}

/**
 * The numbers run from 0 to 80 without a gap, so a new screen takes the next one at the end. Don't
 * test for a group of screens with a range, since a group may be scattered.
 */
export enum SettingsScreens {
  Main = 0,
  EditProfile = 1,
  Notifications = 2,
  DataStorage = 3,
  Language = 4,
  ActiveSessions = 5,
  General = 6,
  GeneralChatBackground = 7,
  GeneralChatBackgroundColor = 8,
  Privacy = 9,
  PrivacyPhoneNumber = 10,
  PrivacyAddByPhone = 11,
  PrivacyLastSeen = 12,
  PrivacyProfilePhoto = 13,
  PrivacyBio = 14,
  PrivacyPhoneCall = 15,
  PrivacyPhoneP2P = 16,
  PrivacyForwarding = 17,
  PrivacyVoiceMessages = 18,
  PrivacyGroupChats = 19,
  /**
   * The allowed list has the even number and the denied list the odd one after it.
   * PrivacyAddByPhone has no such pair, so the numbers don't follow from those of the settings by
   * one formula: 10 leads to 20, 12 to 22, but 13 to 24.
   */
  PrivacyPhoneNumberAllowedContacts = 20,
  PrivacyPhoneNumberDeniedContacts = 21,
  PrivacyLastSeenAllowedContacts = 22,
  PrivacyLastSeenDeniedContacts = 23,
  PrivacyProfilePhotoAllowedContacts = 24,
  PrivacyProfilePhotoDeniedContacts = 25,
  PrivacyBioAllowedContacts = 26,
  PrivacyBioDeniedContacts = 27,
  PrivacyPhoneCallAllowedContacts = 28,
  PrivacyPhoneCallDeniedContacts = 29,
  PrivacyPhoneP2PAllowedContacts = 30,
  PrivacyPhoneP2PDeniedContacts = 31,
  PrivacyForwardingAllowedContacts = 32,
  PrivacyForwardingDeniedContacts = 33,
  PrivacyVoiceMessagesAllowedContacts = 34,
  PrivacyVoiceMessagesDeniedContacts = 35,
  PrivacyGroupChatsAllowedContacts = 36,
  PrivacyGroupChatsDeniedContacts = 37,
  PrivacyBlockedUsers = 38,
  Performance = 39,
  Folders = 40,
  FoldersCreateFolder = 41,
  FoldersEditFolder = 42,
  /**
   * Three folder screens have a second member ending in FromChatList, so the stored number alone
   * keeps the two variants apart.
   */
  FoldersEditFolderFromChatList = 43,
  FoldersEditFolderInvites = 44,
  FoldersIncludedChats = 45,
  FoldersIncludedChatsFromChatList = 46,
  FoldersExcludedChats = 47,
  FoldersExcludedChatsFromChatList = 48,
  TwoFaDisabled = 49,
  TwoFaNewPassword = 50,
  TwoFaNewPasswordConfirm = 51,
  TwoFaNewPasswordHint = 52,
  TwoFaNewPasswordEmail = 53,
  TwoFaNewPasswordEmailCode = 54,
  TwoFaEnabled = 55,
  TwoFaChangePasswordCurrent = 56,
  TwoFaChangePasswordNew = 57,
  TwoFaChangePasswordConfirm = 58,
  TwoFaChangePasswordHint = 59,
  TwoFaTurnOff = 60,
  TwoFaRecoveryEmailCurrentPassword = 61,
  TwoFaRecoveryEmail = 62,
  TwoFaRecoveryEmailCode = 63,
  TwoFaCongratulations = 64,
  ActiveWebsites = 65,
  PasscodeDisabled = 66,
  PasscodeNewPasscode = 67,
  PasscodeNewPasscodeConfirm = 68,
  PasscodeEnabled = 69,
  PasscodeChangePasscodeCurrent = 70,
  PasscodeChangePasscodeNew = 71,
  PasscodeChangePasscodeConfirm = 72,
  PasscodeTurnOff = 73,
  PasscodeCongratulations = 74,
  Experimental = 75,
  Stickers = 76,
  QuickReaction = 77,
  CustomEmoji = 78,
  DoNotTranslate = 79,
  /**
   * A place beside the other folder screens, 40 to 48, would require new numbers for the screens
   * after them.
   */
  FoldersShare = 80,
}

/** The slug of a chat background that is still being uploaded. */
export const UPLOADING_WALLPAPER_SLUG = 'UPLOADING_WALLPAPER_SLUG';
