/*
 * Maps each passcode screen to its title, its parent and the component that renders it. The
 * entries form two chains, one for creating a passcode and one for managing it, and the components
 * move along them by calling onScreenSelect.
 */
import { SettingsScreens } from '../../../shared/enums';
import type { ScreenTable } from '../../common/screens/screenTable';
import ConfirmPasscode from './ConfirmPasscode';
import CurrentPasscode from './CurrentPasscode';
import NewPasscode from './NewPasscode';
import { PasscodeOff, PasscodeOn, PasscodeSet } from './PasscodeState';

const {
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

/**
 * The parent is the step before: PasscodeChangePasscodeConfirm leads back over the new and the
 * current passcode to PasscodeEnabled, then Privacy. PasscodeCongratulations has Privacy as its
 * parent, so the finished steps aren't behind it. CurrentPasscode and NewPasscode each appear
 * twice and branch on the screen key, so a new entry for them also needs a look at those branches.
 */
export const PASSCODE_SCREENS = {
  [PasscodeDisabled]: { title: 'Passcode', parent: Privacy, component: PasscodeOff },
  [PasscodeNewPasscode]: { title: 'Passcode', parent: PasscodeDisabled, component: NewPasscode },
  [PasscodeNewPasscodeConfirm]: { title: 'Passcode', parent: PasscodeNewPasscode, component: ConfirmPasscode },

  [PasscodeEnabled]: { title: 'Passcode', parent: Privacy, component: PasscodeOn },
  [PasscodeChangePasscodeCurrent]: {
    title: 'PasscodeController.Change.Title',
    parent: PasscodeEnabled,
    component: CurrentPasscode,
  },
  [PasscodeChangePasscodeNew]: {
    title: 'PasscodeController.Change.Title',
    parent: PasscodeChangePasscodeCurrent,
    component: NewPasscode,
  },
  [PasscodeChangePasscodeConfirm]: {
    title: 'PasscodeController.ReEnterPasscode.Placeholder',
    parent: PasscodeChangePasscodeNew,
    component: ConfirmPasscode,
  },
  [PasscodeTurnOff]: {
    title: 'PasscodeController.Disable.Title',
    parent: PasscodeEnabled,
    component: CurrentPasscode,
  },

  [PasscodeCongratulations]: { title: 'Passcode', parent: Privacy, component: PasscodeSet },
} satisfies ScreenTable<SettingsScreens>;
