/*
 * Shows the signed-in page with the user's name, the connection, the passcode controls and the way
 * to sign out. The component keeps only the typed passcode and the open prompt as its own state.
 * Everything else comes from the global state through withGlobal, and the handlers change it by
 * calling actions. Notifications and dialogs are drawn above the page from a bundle of their own
 * once there are any.
 */
import { Bundles } from '../app/bundles';
import Vexel, { memo, useStableCallback, useState, useTranslateFunction } from '../framework';
import { getActions, withGlobal } from '../global';
import { selectTabRecord } from '../global/selectors';
import { useBundleModule } from './bundles';
import Button from './ui/Button';
import ConfirmPrompt from './ui/ConfirmPrompt';
import InputText from './ui/fields/InputText';
import './Main.scss';

type OwnProps = { isMobile: boolean };

type StateProps = {
  /**
   * Missing as long as the current user or their record isn't known. The heading is then empty.
   */
  name?: string;
  /**
   * Any value but connectionStateReady, also a missing one, shows the text about waiting for the
   * network.
   */
  connectionState?: string;
  /**
   * Decides which controls appear: locking and turning off with a passcode, otherwise the field to
   * set one. Undefined counts as no passcode.
   */
  hasPasscode?: boolean;
  hasNotifications: boolean;
  hasDialogs: boolean;
};

/** The signed-in page. */
const Main = ({ name, connectionState, hasPasscode, hasNotifications, hasDialogs }: OwnProps & StateProps) => {
  const translate = useTranslateFunction();
  // The last argument is true while the list is empty, so the bundle isn't requested before
  // something has to be shown. Both components are in the same bundle.
  const Notifications = useBundleModule(Bundles.Extra, 'Notifications', !hasNotifications);
  const Dialogs = useBundleModule(Bundles.Extra, 'Dialogs', !hasDialogs);
  const [passcode, setPasscode] = useState('');
  const [isSigningOut, setIsSigningOut] = useState(false);

  const handlePasscodeInput = useStableCallback((event: { currentTarget: HTMLInputElement }) => {
    setPasscode(event.currentTarget.value);
  });
  // Hands over the passcode before emptying the field, so that the typed text doesn't remain in
  // the state. The button is disabled for an empty field, so at least one character arrives here.
  const handlePasscodeSet = useStableCallback(() => {
    getActions().setPasscode({ passcode });
    setPasscode('');
  });
  const handlePasscodeCleared = useStableCallback(() => getActions().clearPasscode());
  const handleLock = useStableCallback(() => getActions().lockScreen());
  // Only opens the prompt. The sign-out itself starts in handleSignOut, after the user has
  // confirmed.
  const handleSignOutAsked = useStableCallback(() => setIsSigningOut(true));
  const handleSignOutDropped = useStableCallback(() => setIsSigningOut(false));
  const handleSignOut = useStableCallback(() => {
    setIsSigningOut(false);
    getActions().signOut({ forceInitApi: true });
  });

  return (
    <main className="Main">
      <h1 dir="auto">{name}</h1>
      {connectionState !== 'connectionStateReady' && <p>{translate('WaitingForNetwork')}</p>}
      {hasPasscode ? (
        <>
          <Button onClick={handleLock}>{translate('ShortcutsController.Others.LockByPasscode')}</Button>
          <Button isText onClick={handlePasscodeCleared}>
            {translate('Passcode.TurnOff')}
          </Button>
        </>
      ) : (
        <>
          <InputText label={translate('Passcode')} value={passcode} onInput={handlePasscodeInput} />
          <Button onClick={handlePasscodeSet} disabled={!passcode}>
            {translate('EnablePasscode')}
          </Button>
        </>
      )}
      <Button isText color="danger" onClick={handleSignOutAsked}>
        {translate('AccountSettings.Logout')}
      </Button>
      <ConfirmPrompt
        isOpen={isSigningOut}
        text={translate('lng_sure_logout')}
        confirmLabel={translate('AccountSettings.Logout')}
        confirmIsDestructive
        confirmHandler={handleSignOut}
        onClose={handleSignOutDropped}
      />
      {Notifications && <Notifications />}
      {Dialogs && <Dialogs />}
    </main>
  );
};

export default memo(
  withGlobal<OwnProps>((global): StateProps => {
    const { users, currentUserId, connectionState, passcode } = global;
    // Notifications and dialogs belong to the tab, unlike the users and the passcode, which are
    // read from the global state directly.
    const { notifications, dialogs } = selectTabRecord(global);
    // The lists are reduced to booleans, because this component only decides whether to draw them
    // and passes no items on.
    return {
      name: currentUserId ? users.byId[currentUserId]?.firstName : undefined,
      connectionState,
      hasPasscode: passcode.hasPasscode,
      hasNotifications: Boolean(notifications.length),
      hasDialogs: Boolean(dialogs.length),
    };
  })(Main),
);
