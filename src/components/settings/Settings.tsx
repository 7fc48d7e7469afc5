import Vexel, { memo } from '../../framework';
import { SettingsScreens } from '../../shared/enums';
import ScreenStack from '../common/screens/ScreenStack';
import { SETTINGS_SCREENS } from './screens';

type OwnProps = {
  currentScreen: SettingsScreens;
  isActive: boolean;
  shouldSkipTransition?: boolean;
  onScreenSelect: (screen: SettingsScreens) => void;
  onReset: () => void;
};

/** What the user decides about this client. */
const Settings = ({ currentScreen, onReset, ...props }: OwnProps) => (
  <ScreenStack
    id="Settings"
    screens={SETTINGS_SCREENS}
    currentScreen={currentScreen in SETTINGS_SCREENS ? currentScreen : SettingsScreens.Main}
    onClose={onReset}
    {...props}
  />
);

export default memo(Settings);
