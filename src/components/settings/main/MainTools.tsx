/*
 * Adds a button for editing the profile and a menu for logging out to the main settings screen.
 * The menu item only opens a prompt, which takes over from there.
 */
import Vexel, { useBooleanState, useTranslateFunction } from '../../../framework';
import { SettingsScreens } from '../../../shared/enums';
import SignOutPrompt from '../../common/SignOutPrompt';
import type { ScreenProps } from '../../common/screens/screenTable';
import IconButton from '../../ui/IconButton';
import DropdownMenu from '../../ui/menus/DropdownMenu';
import MenuItem from '../../ui/menus/MenuItem';

const MainTools = ({ onScreenSelect }: ScreenProps<SettingsScreens>) => {
  const translate = useTranslateFunction();
  const [isSigningOut, askToSignOut, stopAsking] = useBooleanState();

  // The prompt stands beside the menu and not inside it, so it doesn't depend on the menu staying
  // open.
  return (
    <>
      <IconButton
        icon="edit"
        ariaLabel={translate('lng_settings_information')}
        onClick={() => onScreenSelect(SettingsScreens.EditProfile)}
      />
      <DropdownMenu positionX={translate.isRtl ? 'left' : 'right'}>
        <MenuItem icon="logout" onClick={askToSignOut}>
          {translate('LogOutTitle')}
        </MenuItem>
      </DropdownMenu>
      <SignOutPrompt isOpen={isSigningOut} onClose={stopAsking} />
    </>
  );
};

export default MainTools;
