import Vexel from '../../../framework';
import './ChatCallIndicator.scss';

/** Three moving bars that show that a group call is running in the chat. */
const ChatCallIndicator = () => (
  <div className="ChatCallIndicator">
    <i />
    <i />
    <i />
  </div>
);

export default ChatCallIndicator;
