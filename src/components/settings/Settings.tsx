import Vexel, { memo } from '../../framework';
import { getGlobal, withGlobal } from '../../global';
import { SettingsScreens } from '../../shared/enums';
import ScreenStack from '../common/screens/ScreenStack';
import { getScreenPath } from '../common/screens/screenTable';
import { SETTINGS_SCREENS } from './screens';

type OwnProps = {
  currentScreen: SettingsScreens;
  isActive: boolean;
  shouldSkipTransition?: boolean;
  onScreenSelect: (screen: SettingsScreens) => void;
  onReset: () => void;
};

type StateProps = { hasPasscode: boolean; hasPassword?: boolean };

/** The settings of the client and the account. */
const Settings = ({ currentScreen, hasPasscode, hasPassword, onReset, ...props }: OwnProps & StateProps) => {
  const { PasscodeDisabled, PasscodeEnabled, TwoFaDisabled, TwoFaEnabled } = SettingsScreens;

  /**
   * If the passcode or the password is set or removed elsewhere, the user's present steps
   * make no sense any more. This function then returns the screen with the new state.
   */
  function followLocks(screen: SettingsScreens) {
    const path = getScreenPath(SETTINGS_SCREENS, screen, getGlobal());
    if (path.includes(hasPasscode ? PasscodeDisabled : PasscodeEnabled))
      return hasPasscode ? PasscodeEnabled : PasscodeDisabled;
    if (hasPassword !== undefined && path.includes(hasPassword ? TwoFaDisabled : TwoFaEnabled))
      return hasPassword ? TwoFaEnabled : TwoFaDisabled;
    return screen;
  }

  return (
    <ScreenStack
      id="Settings"
      screens={SETTINGS_SCREENS}
      currentScreen={currentScreen in SETTINGS_SCREENS ? followLocks(currentScreen) : SettingsScreens.Main}
      onClose={onReset}
      {...props}
    />
  );
};

export default memo(
  withGlobal<OwnProps>(
    (global): StateProps => ({
      hasPasscode: Boolean(global.passcode.hasPasscode),
      hasPassword: global.settings.byKey.hasPassword,
    }),
  )(Settings),
);
