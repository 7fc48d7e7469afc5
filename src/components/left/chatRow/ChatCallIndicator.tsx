import Vexel from '../../../framework';
import './ChatCallIndicator.scss';

/** Three moving bars: people are talking in the chat. */
const ChatCallIndicator = () => (
  <div className="ChatCallIndicator">
    <i />
    <i />
    <i />
  </div>
);

export default ChatCallIndicator;
