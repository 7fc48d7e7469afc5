// Handlers of one action run in the order in which their modules are loaded.
import './startUp';
import './connection';
import './signIn';
import './updates/connection';
import './customEmojis';
