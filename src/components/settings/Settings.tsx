import Vexel, { memo, useHistoryLayer, useStableCallback, useState, useTranslateFunction } from '../../framework';
import { getActions, withGlobal } from '../../global';
import ScreenHeader from '../left/ScreenHeader';
import Button from '../ui/Button';
import ConfirmPrompt from '../ui/ConfirmPrompt';
import InputText from '../ui/fields/InputText';
import ListItem from '../ui/ListItem';
import './Settings.scss';

type OwnProps = { isActive: boolean; onReset: () => void };
type StateProps = { hasPasscode?: boolean };

/** What the user decides about this client. */
const Settings = ({ isActive, onReset, hasPasscode }: OwnProps & StateProps) => {
  const translate = useTranslateFunction();
  const [passcode, setPasscode] = useState('');
  const [isSigningOut, setIsSigningOut] = useState(false);
  useHistoryLayer({ isActive, onBack: onReset });

  const savePasscode = useStableCallback(() => {
    getActions().setPasscode({ passcode });
    setPasscode('');
  });
  const signOut = useStableCallback(() => {
    setIsSigningOut(false);
    getActions().signOut({ forceInitApi: true });
  });

  return (
    <div id="Settings" className="left-screen">
      <ScreenHeader title={translate('Settings')} onBack={onReset} />
      <div className="custom-scroll">
        <section>
          <h4>{translate('Passcode')}</h4>
          {hasPasscode ? (
            <>
              <ListItem icon="lock" onClick={() => getActions().lockScreen()}>
                {translate('ShortcutsController.Others.LockByPasscode')}
              </ListItem>
              <ListItem icon="password-off" onClick={() => getActions().clearPasscode()}>
                {translate('Passcode.TurnOff')}
              </ListItem>
            </>
          ) : (
            <div className="passcode-form">
              <InputText
                label={translate('Passcode')}
                value={passcode}
                onInput={({ currentTarget }) => setPasscode(currentTarget.value)}
              />
              <Button disabled={!passcode} onClick={savePasscode}>
                {translate('EnablePasscode')}
              </Button>
            </div>
          )}
        </section>
        <section>
          <ListItem icon="logout" destructive onClick={() => setIsSigningOut(true)}>
            {translate('AccountSettings.Logout')}
          </ListItem>
        </section>
      </div>
      <ConfirmPrompt
        isOpen={isSigningOut}
        text={translate('lng_sure_logout')}
        confirmLabel={translate('AccountSettings.Logout')}
        confirmIsDestructive
        confirmHandler={signOut}
        onClose={() => setIsSigningOut(false)}
      />
    </div>
  );
};

export default memo(
  withGlobal<OwnProps>(({ passcode }): StateProps => ({ hasPasscode: passcode.hasPasscode }))(Settings),
);
