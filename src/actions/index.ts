// What the page needs before it shows the chats. All else loads together with them: see signedIn.ts.
// Handlers of one action run in the order in which their modules are loaded.
import './session/startUp';
import './session/tabRoles';
import './ui/environment';
import './session/connection';
import './session/signIn';
import './session/session';
import './session/passcode';
import './session/updates';
import './ui/toastsAndDialogs';
import './settings/interface';
import './settings/watcher';
import './settings/notifications';
import './settings/configuration';
