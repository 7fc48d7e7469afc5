// The actions that are needed before the chats are shown. All others are in signedIn.ts and load together
// with the chats. Handlers of the same action run in the order in which their modules are imported.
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
