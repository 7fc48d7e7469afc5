/*
 * Draws the first list of the settings, from which the user goes on to the passcode, the folders
 * or the language, or signs out. The items only report the chosen screen through `onScreenSelect`;
 * the parent does the switching. Signing out goes through a prompt, whose open state is the only
 * state here.
 */
import Vexel, { memo, useBooleanState, useTranslateFunction } from '../../framework';
import { withGlobal } from '../../global';
import { selectCanUseCacheApi } from '../../global/selectors';
import { SettingsScreens } from '../../shared/enums';
import SignOutPrompt from '../common/SignOutPrompt';
import type { ScreenProps } from '../common/screens/screenTable';
import ListItem from '../ui/lists/ListItem';

type OwnProps = Pick<ScreenProps<SettingsScreens>, 'onScreenSelect'>;
type StateProps = { canSetPasscode: boolean; hasPasscode?: boolean };

const SettingsMain = ({ onScreenSelect, canSetPasscode, hasPasscode }: OwnProps & StateProps) => {
  const translate = useTranslateFunction();
  // The logout item only opens the prompt, so a single press doesn't sign the user out.
  const [isSigningOut, askToSignOut, stopAsking] = useBooleanState();
  // The passcode has one screen for each state. While `hasPasscode` is undefined, it counts as not
  // set.
  const passcodeScreen = hasPasscode ? SettingsScreens.PasscodeEnabled : SettingsScreens.PasscodeDisabled;

  return (
    <div className="custom-scroll">
      <section>
        {canSetPasscode && (
          <ListItem icon="lock" onClick={() => onScreenSelect(passcodeScreen)}>
            {translate('Passcode')}
          </ListItem>
        )}
        <ListItem icon="folder" onClick={() => onScreenSelect(SettingsScreens.Folders)}>
          {translate('Filters')}
        </ListItem>
        <ListItem icon="language" onClick={() => onScreenSelect(SettingsScreens.Language)}>
          {translate('Language')}
        </ListItem>
      </section>
      <section>
        <ListItem icon="logout" destructive onClick={askToSignOut}>
          {translate('AccountSettings.Logout')}
        </ListItem>
      </section>
      <SignOutPrompt isOpen={isSigningOut} onClose={stopAsking} />
    </div>
  );
};

/**
 * The passcode item is left out if the selector says that the Cache API can't be used.
 */
export default memo(
  withGlobal<OwnProps>(
    (global): StateProps => ({
      canSetPasscode: selectCanUseCacheApi(global),
      hasPasscode: global.passcode.hasPasscode,
    }),
  )(SettingsMain),
);
