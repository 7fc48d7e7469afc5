import './loading';
import './ownStories';
import './peers';
import './updates';
import './viewing';
import './cleanup';
