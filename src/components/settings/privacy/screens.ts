/*
 * Builds the table that links each privacy screen to its title, parent and component. A few
 * entries are written out, and the rest are added from `PRIVACY_TOPICS` when the module is loaded.
 */
import { SettingsScreens } from '../../../shared/enums';
import type { ScreenTable } from '../../common/screens/screenTable';
import ActiveSessions from '../devices/ActiveSessions';
import ActiveWebsites from '../devices/ActiveWebsites';
import BlockedUsers from './BlockedUsers';
import ExceptionList from './ExceptionList';
import PrivacyOverview from './PrivacyOverview';
import PrivacyTopicScreen from './PrivacyTopicScreen';
import { PRIVACY_TOPICS } from './privacyTopics';

const { Main, Privacy } = SettingsScreens;

export const PRIVACY_SCREENS: ScreenTable<SettingsScreens> = {
  [Privacy]: { title: 'PrivacySettings', parent: Main, component: PrivacyOverview },
  [SettingsScreens.PrivacyBlockedUsers]: { title: 'BlockedUsers', parent: Privacy, component: BlockedUsers },
  [SettingsScreens.ActiveSessions]: { title: 'SessionsTitle', parent: Main, component: ActiveSessions },
  [SettingsScreens.ActiveWebsites]: { title: 'OtherWebSessions', parent: Privacy, component: ActiveWebsites },
};

// `Object.entries` returns the enum's keys as strings, so they are converted back to numbers.
for (const [key, { title, shownOn, exceptions }] of Object.entries(PRIVACY_TOPICS)) {
  const parent: SettingsScreens = shownOn ?? Number(key);
  // A topic with `shownOn` must have no title, or it would replace the entry of its host screen
  // here.
  if (title) PRIVACY_SCREENS[parent] = { title, parent: Privacy, component: PrivacyTopicScreen };
  // `PrivacyAddByPhone` stops here: it has neither a title nor exceptions, so it adds no screens.
  if (!exceptions) continue;
  PRIVACY_SCREENS[exceptions.allowed] = { title: 'AlwaysShareWith', parent, component: ExceptionList };
  PRIVACY_SCREENS[exceptions.denied] = { title: 'NeverShareWith', parent, component: ExceptionList };
}
