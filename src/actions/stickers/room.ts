import './customEmojiSets';
import './emojiKeywords';
import './gifs';
import './personalLists';
import './searches';
import './sets';
import './specialSets';
