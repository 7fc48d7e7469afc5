import Vexel, { memo } from '../../../framework';
import { getMessageHtmlId } from '../../../global/helpers';
import MessageText from '../../common/formattedText/MessageText';
import type { MessageEntryProps } from '../messageList/entryProps';

const Message = ({ message }: MessageEntryProps) => (
  <div id={getMessageHtmlId(message.id)} className="Message message-list-item" data-message-id={message.id}>
    <div className="message-content text">
      <MessageText messageOrStory={message} />
    </div>
  </div>
);

export default memo(Message);
