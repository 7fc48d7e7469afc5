import { SettingsScreens } from '../../shared/enums';
import type { ScreenTable } from '../common/screens/screenTable';
import { FOLDER_SCREENS } from './folders/screens';
import LanguageSettings from './LanguageSettings';
import PasscodeSettings from './passcode/PasscodeSettings';
import SettingsMain from './SettingsMain';

const { Main, Language, PasscodeDisabled, PasscodeEnabled } = SettingsScreens;

export const SETTINGS_SCREENS = {
  [Main]: { title: 'Settings', component: SettingsMain },
  [Language]: { title: 'Language', parent: Main, component: LanguageSettings },
  [PasscodeDisabled]: { title: 'Passcode', parent: Main, component: PasscodeSettings },
  [PasscodeEnabled]: { title: 'Passcode', parent: Main, component: PasscodeSettings },
  ...FOLDER_SCREENS,
} satisfies ScreenTable<SettingsScreens>;
