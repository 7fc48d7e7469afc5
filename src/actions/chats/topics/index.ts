import './updates';
import './loading';
import './forumPanel';
