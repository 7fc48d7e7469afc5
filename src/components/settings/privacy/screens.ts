import { SettingsScreens } from '../../../shared/enums';
import type { ScreenTable } from '../../common/screens/screenTable';
import ActiveSessionsScreen from '../devices/ActiveSessions';
import ActiveWebsitesScreen from '../devices/ActiveWebsites';
import BlockedUsers from './BlockedUsers';
import ExceptionList from './ExceptionList';
import PrivacyOverview from './PrivacyOverview';
import PrivacyTopicScreen from './PrivacyTopicScreen';

const {
  Main,
  ActiveSessions,
  ActiveWebsites,
  Privacy,
  PrivacyBlockedUsers,
  PrivacyPhoneNumber,
  PrivacyPhoneNumberAllowedContacts,
  PrivacyPhoneNumberDeniedContacts,
  PrivacyLastSeen,
  PrivacyLastSeenAllowedContacts,
  PrivacyLastSeenDeniedContacts,
  PrivacyProfilePhoto,
  PrivacyProfilePhotoAllowedContacts,
  PrivacyProfilePhotoDeniedContacts,
  PrivacyBio,
  PrivacyBioAllowedContacts,
  PrivacyBioDeniedContacts,
  PrivacyPhoneCall,
  PrivacyPhoneCallAllowedContacts,
  PrivacyPhoneCallDeniedContacts,
  PrivacyPhoneP2PAllowedContacts,
  PrivacyPhoneP2PDeniedContacts,
  PrivacyForwarding,
  PrivacyForwardingAllowedContacts,
  PrivacyForwardingDeniedContacts,
  PrivacyVoiceMessages,
  PrivacyVoiceMessagesAllowedContacts,
  PrivacyVoiceMessagesDeniedContacts,
  PrivacyGroupChats,
  PrivacyGroupChatsAllowedContacts,
  PrivacyGroupChatsDeniedContacts,
} = SettingsScreens;

const topic = { parent: Privacy, component: PrivacyTopicScreen };
const allowed = { title: 'AlwaysShareWith', component: ExceptionList };
const denied = { title: 'NeverShareWith', component: ExceptionList };

export const PRIVACY_SCREENS = {
  [Privacy]: { title: 'PrivacySettings', parent: Main, component: PrivacyOverview },
  [PrivacyBlockedUsers]: { title: 'BlockedUsers', parent: Privacy, component: BlockedUsers },
  [ActiveSessions]: { title: 'SessionsTitle', parent: Main, component: ActiveSessionsScreen },
  [ActiveWebsites]: { title: 'OtherWebSessions', parent: Privacy, component: ActiveWebsitesScreen },

  [PrivacyPhoneNumber]: { ...topic, title: 'PrivacyPhone' },
  [PrivacyPhoneNumberAllowedContacts]: { ...allowed, parent: PrivacyPhoneNumber },
  [PrivacyPhoneNumberDeniedContacts]: { ...denied, parent: PrivacyPhoneNumber },
  [PrivacyLastSeen]: { ...topic, title: 'PrivacyLastSeen' },
  [PrivacyLastSeenAllowedContacts]: { ...allowed, parent: PrivacyLastSeen },
  [PrivacyLastSeenDeniedContacts]: { ...denied, parent: PrivacyLastSeen },
  [PrivacyProfilePhoto]: { ...topic, title: 'Privacy.ProfilePhoto' },
  [PrivacyProfilePhotoAllowedContacts]: { ...allowed, parent: PrivacyProfilePhoto },
  [PrivacyProfilePhotoDeniedContacts]: { ...denied, parent: PrivacyProfilePhoto },
  [PrivacyBio]: { ...topic, title: 'PrivacyBio' },
  [PrivacyBioAllowedContacts]: { ...allowed, parent: PrivacyBio },
  [PrivacyBioDeniedContacts]: { ...denied, parent: PrivacyBio },
  [PrivacyPhoneCall]: { ...topic, title: 'Calls' },
  [PrivacyPhoneCallAllowedContacts]: { ...allowed, parent: PrivacyPhoneCall },
  [PrivacyPhoneCallDeniedContacts]: { ...denied, parent: PrivacyPhoneCall },
  [PrivacyPhoneP2PAllowedContacts]: { ...allowed, parent: PrivacyPhoneCall },
  [PrivacyPhoneP2PDeniedContacts]: { ...denied, parent: PrivacyPhoneCall },
  [PrivacyForwarding]: { ...topic, title: 'PrivacyForwards' },
  [PrivacyForwardingAllowedContacts]: { ...allowed, parent: PrivacyForwarding },
  [PrivacyForwardingDeniedContacts]: { ...denied, parent: PrivacyForwarding },
  [PrivacyVoiceMessages]: { ...topic, title: 'PrivacyVoiceMessages' },
  [PrivacyVoiceMessagesAllowedContacts]: { ...allowed, parent: PrivacyVoiceMessages },
  [PrivacyVoiceMessagesDeniedContacts]: { ...denied, parent: PrivacyVoiceMessages },
  [PrivacyGroupChats]: { ...topic, title: 'AutodownloadGroupChats' },
  [PrivacyGroupChatsAllowedContacts]: { ...allowed, parent: PrivacyGroupChats },
  [PrivacyGroupChatsDeniedContacts]: { ...denied, parent: PrivacyGroupChats },
} satisfies ScreenTable<SettingsScreens>;
