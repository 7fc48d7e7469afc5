import Vexel, { memo } from '../../framework';
import { getGlobal, withGlobal } from '../../global';
import { selectTabRecord } from '../../global/selectors';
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

type StateProps = { requestedScreen?: SettingsScreens; hasPasscode: boolean; hasPassword?: boolean };

/** What the user decides about this client. */
const Settings = ({
  currentScreen,
  requestedScreen = currentScreen,
  hasPasscode,
  hasPassword,
  onReset,
  ...props
}: OwnProps & StateProps) => {
  const { PasscodeDisabled, PasscodeEnabled, TwoFaDisabled, TwoFaEnabled } = SettingsScreens;

  /** Another window or device may turn a lock on or off, and then the steps that the user is at lead nowhere. */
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
      currentScreen={requestedScreen in SETTINGS_SCREENS ? followLocks(requestedScreen) : SettingsScreens.Main}
      onClose={onReset}
      {...props}
    />
  );
};

export default memo(
  withGlobal<OwnProps>(
    (global): StateProps => ({
      requestedScreen: selectTabRecord(global).nextSettingsScreen,
      hasPasscode: Boolean(global.passcode.hasPasscode),
      hasPassword: global.settings.byKey.hasPassword,
    }),
  )(Settings),
);
