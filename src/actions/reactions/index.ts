import './lists';
import './choosing';
import './effects';
import './reactors';
import './unreadReactions';
import './emojiInteractions';
