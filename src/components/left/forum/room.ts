import '../../../actions/chats/topics/topicChanges';
import '../../../actions/chats/topics/topicPanels';

export { default as ForumPanel } from './ForumPanel';
