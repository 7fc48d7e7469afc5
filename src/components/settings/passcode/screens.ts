import { SettingsScreens } from '../../../shared/enums';
import type { ScreenTable } from '../../common/screens/screenTable';
import PasscodeSettings from './PasscodeSettings';

const {
  Main,
  Privacy,
  PasscodeDisabled,
  PasscodeNewPasscode,
  PasscodeNewPasscodeConfirm,
  PasscodeEnabled,
  PasscodeChangePasscodeCurrent,
  PasscodeChangePasscodeNew,
  PasscodeChangePasscodeConfirm,
  PasscodeTurnOff,
  PasscodeCongratulations,
} = SettingsScreens;

export const PASSCODE_SCREENS = {
  [PasscodeDisabled]: { title: 'Passcode', parent: Main, component: PasscodeSettings },
  [PasscodeNewPasscode]: {
    title: 'Passcode',
    parent: ({ passcode }) => (passcode.hasPasscode ? PasscodeEnabled : PasscodeDisabled),
  },
  [PasscodeNewPasscodeConfirm]: { title: 'Passcode', parent: PasscodeNewPasscode },

  [PasscodeEnabled]: { title: 'Passcode', parent: Main, component: PasscodeSettings },
  [PasscodeChangePasscodeCurrent]: { title: 'PasscodeController.Change.Title', parent: PasscodeEnabled },
  [PasscodeChangePasscodeNew]: { title: 'PasscodeController.Change.Title', parent: PasscodeChangePasscodeCurrent },
  [PasscodeChangePasscodeConfirm]: {
    title: 'PasscodeController.ReEnterPasscode.Placeholder',
    parent: PasscodeChangePasscodeNew,
  },
  [PasscodeTurnOff]: { title: 'PasscodeController.Disable.Title', parent: PasscodeEnabled },

  [PasscodeCongratulations]: { title: 'Passcode', parent: Privacy },
} satisfies ScreenTable<SettingsScreens>;
