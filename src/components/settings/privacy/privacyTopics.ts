/*
 * Describes the privacy settings as data, so that the screens don't need code for each one. The
 * overview takes the names of its rows from here, the subsections take their headings and
 * exception lists, and the screen table is built by looping over the entries. `ExceptionList`
 * searches it in the other direction, from the screen of a list back to its setting.
 */
import { SettingsScreens } from '../../../shared/enums';
import type { AppPrivacyKey } from '../../../shared/types';

/**
 * Unpacked so that the ids can serve as short computed keys and values in the table below.
 */
const {
  PrivacyPhoneNumber,
  PrivacyPhoneNumberAllowedContacts,
  PrivacyPhoneNumberDeniedContacts,
  PrivacyAddByPhone,
  PrivacyLastSeen,
  PrivacyLastSeenAllowedContacts,
  PrivacyLastSeenDeniedContacts,
  PrivacyProfilePhoto,
  PrivacyProfilePhotoAllowedContacts,
  PrivacyProfilePhotoDeniedContacts,
  PrivacyBio,
  PrivacyBioAllowedContacts,
  PrivacyBioDeniedContacts,
  PrivacyForwarding,
  PrivacyForwardingAllowedContacts,
  PrivacyForwardingDeniedContacts,
  PrivacyPhoneCall,
  PrivacyPhoneCallAllowedContacts,
  PrivacyPhoneCallDeniedContacts,
  PrivacyPhoneP2P,
  PrivacyPhoneP2PAllowedContacts,
  PrivacyPhoneP2PDeniedContacts,
  PrivacyGroupChats,
  PrivacyGroupChatsAllowedContacts,
  PrivacyGroupChatsDeniedContacts,
  PrivacyVoiceMessages,
  PrivacyVoiceMessagesAllowedContacts,
  PrivacyVoiceMessagesDeniedContacts,
} = SettingsScreens;

/**
 * An entry has either `title` or `shownOn`, not both. With a title the setting gets its own
 * screen, and its exception lists lead back there. With `shownOn` no screen is registered, and the
 * lists lead back to the host screen: those of `PrivacyPhoneP2P` have `PrivacyPhoneCall` as their
 * parent. An entry alone doesn't make a setting visible. It must also be listed in the overview or
 * rendered by `PrivacyTopicScreen`.
 */
type PrivacyTopic = {
  /**
   * Selects the rules in `settings.privacy` and is sent as `privacyKey` when the visibility or the
   * exceptions change. Several parts of the interface depend on it being different for each entry,
   * since `findList` and the radio groups identify a setting by it.
   */
  key: AppPrivacyKey;
  /** The title of the setting's own screen. */
  title?: string;
  /** Set if the setting has no screen of its own, but is part of this one. */
  shownOn?: SettingsScreens;
  /** The heading above the options, and the name in the list of all settings. */
  question: string;
  /** The screens on which the exceptions are selected. */
  exceptions?: { allowed: SettingsScreens; denied: SettingsScreens };
};

/** The privacy settings by their screens. */
export const PRIVACY_TOPICS: Partial<Record<SettingsScreens, PrivacyTopic>> = {
  [PrivacyPhoneNumber]: {
    key: 'phoneNumber',
    title: 'PrivacyPhone',
    question: 'PrivacyPhoneTitle',
    exceptions: { allowed: PrivacyPhoneNumberAllowedContacts, denied: PrivacyPhoneNumberDeniedContacts },
  },
  [PrivacyLastSeen]: {
    key: 'lastSeen',
    title: 'PrivacyLastSeen',
    question: 'LastSeenTitle',
    exceptions: { allowed: PrivacyLastSeenAllowedContacts, denied: PrivacyLastSeenDeniedContacts },
  },
  [PrivacyProfilePhoto]: {
    key: 'profilePhoto',
    title: 'Privacy.ProfilePhoto',
    question: 'PrivacyProfilePhotoTitle',
    exceptions: { allowed: PrivacyProfilePhotoAllowedContacts, denied: PrivacyProfilePhotoDeniedContacts },
  },
  [PrivacyBio]: {
    key: 'bio',
    title: 'PrivacyBio',
    question: 'PrivacyBioTitle',
    exceptions: { allowed: PrivacyBioAllowedContacts, denied: PrivacyBioDeniedContacts },
  },
  [PrivacyForwarding]: {
    key: 'forwards',
    title: 'PrivacyForwards',
    question: 'PrivacyForwardsTitle',
    exceptions: { allowed: PrivacyForwardingAllowedContacts, denied: PrivacyForwardingDeniedContacts },
  },
  [PrivacyPhoneCall]: {
    key: 'phoneCall',
    title: 'Calls',
    question: 'WhoCanCallMe',
    exceptions: { allowed: PrivacyPhoneCallAllowedContacts, denied: PrivacyPhoneCallDeniedContacts },
  },
  [PrivacyGroupChats]: {
    key: 'chatInvite',
    title: 'AutodownloadGroupChats',
    question: 'WhoCanAddMe',
    exceptions: { allowed: PrivacyGroupChatsAllowedContacts, denied: PrivacyGroupChatsDeniedContacts },
  },
  [PrivacyVoiceMessages]: {
    key: 'voiceMessages',
    title: 'PrivacyVoiceMessages',
    question: 'PrivacyVoiceMessagesTitle',
    exceptions: { allowed: PrivacyVoiceMessagesAllowedContacts, denied: PrivacyVoiceMessagesDeniedContacts },
  },
  [PrivacyPhoneP2P]: {
    key: 'phoneP2P',
    shownOn: PrivacyPhoneCall,
    question: 'PrivacyP2P',
    exceptions: { allowed: PrivacyPhoneP2PAllowedContacts, denied: PrivacyPhoneP2PDeniedContacts },
  },
  [PrivacyAddByPhone]: { key: 'addByPhone', shownOn: PrivacyPhoneNumber, question: 'PrivacyPhoneTitle2' },
};
