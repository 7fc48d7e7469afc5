import { SettingsScreens } from '../../../shared/enums';
import type { AppPrivacyKey } from '../../../shared/types';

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

type PrivacyTopic = {
  key: AppPrivacyKey;
  /** The text above the choice. */
  question: string;
  /** In the list of all topics, where it is not the question. */
  title?: string;
  exceptions?: { allowed: SettingsScreens; denied: SettingsScreens };
};

/** What others may see and do. The last two stand on the screens of others, below what they belong to. */
export const PRIVACY_TOPICS: Partial<Record<SettingsScreens, PrivacyTopic>> = {
  [PrivacyPhoneNumber]: {
    key: 'phoneNumber',
    question: 'PrivacyPhoneTitle',
    exceptions: { allowed: PrivacyPhoneNumberAllowedContacts, denied: PrivacyPhoneNumberDeniedContacts },
  },
  [PrivacyLastSeen]: {
    key: 'lastSeen',
    question: 'LastSeenTitle',
    exceptions: { allowed: PrivacyLastSeenAllowedContacts, denied: PrivacyLastSeenDeniedContacts },
  },
  [PrivacyProfilePhoto]: {
    key: 'profilePhoto',
    question: 'PrivacyProfilePhotoTitle',
    exceptions: { allowed: PrivacyProfilePhotoAllowedContacts, denied: PrivacyProfilePhotoDeniedContacts },
  },
  [PrivacyBio]: {
    key: 'bio',
    question: 'PrivacyBioTitle',
    title: 'PrivacyBio',
    exceptions: { allowed: PrivacyBioAllowedContacts, denied: PrivacyBioDeniedContacts },
  },
  [PrivacyForwarding]: {
    key: 'forwards',
    question: 'PrivacyForwardsTitle',
    exceptions: { allowed: PrivacyForwardingAllowedContacts, denied: PrivacyForwardingDeniedContacts },
  },
  [PrivacyPhoneCall]: {
    key: 'phoneCall',
    question: 'WhoCanCallMe',
    exceptions: { allowed: PrivacyPhoneCallAllowedContacts, denied: PrivacyPhoneCallDeniedContacts },
  },
  [PrivacyGroupChats]: {
    key: 'chatInvite',
    question: 'WhoCanAddMe',
    exceptions: { allowed: PrivacyGroupChatsAllowedContacts, denied: PrivacyGroupChatsDeniedContacts },
  },
  [PrivacyVoiceMessages]: {
    key: 'voiceMessages',
    question: 'PrivacyVoiceMessagesTitle',
    exceptions: { allowed: PrivacyVoiceMessagesAllowedContacts, denied: PrivacyVoiceMessagesDeniedContacts },
  },
  [PrivacyPhoneP2P]: {
    key: 'phoneP2P',
    question: 'PrivacyP2P',
    exceptions: { allowed: PrivacyPhoneP2PAllowedContacts, denied: PrivacyPhoneP2PDeniedContacts },
  },
  [PrivacyAddByPhone]: { key: 'addByPhone', question: 'PrivacyPhoneTitle2' },
};
