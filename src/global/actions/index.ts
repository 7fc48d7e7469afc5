// Handlers of one action run in the order in which their modules are loaded.
import './startUp';
import './tabRoles';
import './uiEnvironment';
import './connection';
import './signIn';
import './session';
import './passcode';
import './updates/connection';
import './customEmojis';
import './ui/toastsAndDialogs';
import './settings';
import './users';
import './focus';
import './sync';
import './chats/unreadMarks';
import './chats';
