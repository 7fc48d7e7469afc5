/*
 * Maps each settings screen to its title, its component and the screen that the way back leads to.
 * The general screens are written out here, while those for privacy, password, passcode and
 * folders come from tables of their own and are merged in. The table holds no state and is read by
 * the code that shows a screen or follows its parents.
 */
import { SettingsScreens } from '../../shared/enums';
import type { ScreenTable } from '../common/screens/screenTable';
import BackgroundSettings from './background/BackgroundSettings';
import ColorPicker from './background/ColorPicker';
import DataSettings from './DataSettings';
import { FOLDER_SCREENS } from './folders/screens';
import ExperimentalSettings from './general/ExperimentalSettings';
import GeneralSettings from './general/GeneralSettings';
import DoNotTranslateSettings from './language/DoNotTranslateSettings';
import LanguageSettings from './language/LanguageSettings';
import MainTitle from './main/MainTitle';
import MainTools from './main/MainTools';
import SettingsMain from './main/SettingsMain';
import NotificationSettings from './NotificationSettings';
import PerformanceSettings from './PerformanceSettings';
import { PASSCODE_SCREENS } from './passcode/screens';
import { PASSWORD_SCREENS } from './password/screens';
import { PRIVACY_SCREENS } from './privacy/screens';
import ProfileEditor from './profile/ProfileEditor';
import CustomEmojiSettings from './stickers/CustomEmojiSettings';
import QuickReactionSettings from './stickers/QuickReactionSettings';
import StickerSettings from './stickers/StickerSettings';

/**
 * The members are unpacked so that the table can use the short names both as keys and as parents.
 * Only the screens that are written out below are needed here.
 */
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

/**
 * Following `parent` repeatedly must end at a screen without one, such as `Main`. For the
 * background color the way is GeneralChatBackground, General, Main. A title is either a text key
 * or, as for `Main`, a component. The merged tables come last, so a screen defined twice would
 * silently take its entry from the later one. The tree in the test of this table has to be kept in
 * step with each change.
 */
export const SETTINGS_SCREENS: ScreenTable<SettingsScreens> = {
  [Main]: { title: MainTitle, component: SettingsMain, tools: MainTools },
  [EditProfile]: { title: 'lng_settings_information', parent: Main, component: ProfileEditor },
  [General]: { title: 'General', parent: Main, component: GeneralSettings },
  [GeneralChatBackground]: { title: 'ChatBackground', parent: General, component: BackgroundSettings },
  [GeneralChatBackgroundColor]: { title: 'SetColor', parent: GeneralChatBackground, component: ColorPicker },
  [Performance]: { title: 'Animations and Performance', parent: Main, component: PerformanceSettings },
  [Notifications]: { title: 'Notifications', parent: Main, component: NotificationSettings },
  [DataStorage]: { title: 'DataSettings', parent: Main, component: DataSettings },
  [Language]: { title: 'Language', parent: Main, component: LanguageSettings },
  [DoNotTranslate]: { title: 'DoNotTranslate', parent: Language, component: DoNotTranslateSettings },
  [Stickers]: { title: 'StickersName', parent: Main, component: StickerSettings },
  [QuickReaction]: { title: 'DoubleTapSetting', parent: Stickers, component: QuickReactionSettings },
  [CustomEmoji]: { title: 'Emoji', parent: Stickers, component: CustomEmojiSettings },
  [Experimental]: { title: 'lng_settings_experimental', parent: Main, component: ExperimentalSettings },
  ...PRIVACY_SCREENS,
  ...PASSWORD_SCREENS,
  ...PASSCODE_SCREENS,
  ...FOLDER_SCREENS,
};
