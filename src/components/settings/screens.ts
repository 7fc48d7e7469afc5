import { SettingsScreens } from '../../shared/enums';
import type { ScreenTable } from '../common/screens/screenTable';
import { FOLDER_SCREENS } from './folders/screens';
import LanguageSettings from './LanguageSettings';
import { PASSCODE_SCREENS } from './passcode/screens';
import { PASSWORD_SCREENS } from './password/screens';
import { PRIVACY_SCREENS } from './privacy/screens';
import SettingsMain from './SettingsMain';

const {
  Main,
  EditProfile,
  General,
  GeneralChatBackground,
  GeneralChatBackgroundColor,
  Performance,
  Notifications,
  DataStorage,
  Language,
  DoNotTranslate,
  Stickers,
  QuickReaction,
  CustomEmoji,
  Experimental,
} = SettingsScreens;

export const SETTINGS_SCREENS: ScreenTable<SettingsScreens> = {
  [Main]: { title: 'Settings', component: SettingsMain },
  [EditProfile]: { title: 'lng_settings_information', parent: Main },
  [General]: { title: 'General', parent: Main },
  [GeneralChatBackground]: { title: 'ChatBackground', parent: General },
  [GeneralChatBackgroundColor]: { title: 'SetColor', parent: GeneralChatBackground },
  [Performance]: { title: 'Animations and Performance', parent: Main },
  [Notifications]: { title: 'Notifications', parent: Main },
  [DataStorage]: { title: 'DataSettings', parent: Main },
  [Language]: { title: 'Language', parent: Main, component: LanguageSettings },
  [DoNotTranslate]: { title: 'DoNotTranslate', parent: Language },
  [Stickers]: { title: 'StickersName', parent: Main },
  [QuickReaction]: { title: 'DoubleTapSetting', parent: Stickers },
  [CustomEmoji]: { title: 'Emoji', parent: Stickers },
  [Experimental]: { title: 'lng_settings_experimental', parent: Main },
  ...PRIVACY_SCREENS,
  ...PASSWORD_SCREENS,
  ...PASSCODE_SCREENS,
  ...FOLDER_SCREENS,
};
