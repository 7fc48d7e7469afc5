// What can be done with chats, and what the servers tell of them. Loads with the screens that show them.
import './updates/users';
import './updates/account';
import './customEmojis';
import './settings';
import './users';
import './focus';
import './sync';
import './window';
import './chats/unreadMarks';
import './messages';
import './chats';
import './bots';
import './search';
import './ui/columns';
import './ui/archive';
import './ui/messageDialogs';
