// What the page needs before it shows the chats. All else loads together with them: see signedIn.ts.
// Handlers of one action run in the order in which their modules are loaded.
import './startUp';
import './tabRoles';
import './uiEnvironment';
import './connection';
import './signIn';
import './session';
import './passcode';
import './updates/connection';
import './ui/toastsAndDialogs';
import './settings/interface';
import './settings/watcher';
import './settings/notifications';
import './settings/configuration';
