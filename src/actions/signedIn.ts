// What can be done with chats, and what the servers tell of them. Loads with the screens that show them.
import './users/updates';
import './stickers';
import './settings';
import './users';
import './messages/focus';
import './session/sync';
import './ui/window';
import './chats/unreadMarks';
import './messages';
import './chats';
import './bots';
import './payments/updates';
import './stories/cleanup';
import './ui/audioPlayer';
import './ui/columns';
import './ui/archive';
import './ui/messageDialogs';
