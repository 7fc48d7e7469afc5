/*
 * Renders a message as one line of text in the list, without a bubble; renderActionMessageText
 * makes the words, and the wrapper carries the message's ID as an element ID and a data attribute.
 */
import Vexel, { memo, useTranslateFunction } from '../../../framework';
import { getMessageHtmlId } from '../../../global/helpers';
import { renderActionMessageText } from '../../common/formattedText/renderActionMessageText';
import type { ActionMessageEntryProps } from '../messageList/entryProps';

const ActionMessage = ({ message }: ActionMessageEntryProps) => {
  const translate = useTranslateFunction();

  return (
    <div id={getMessageHtmlId(message.id)} className="ActionMessage message-list-item" data-message-id={message.id}>
      <span className="action-message-content">{renderActionMessageText(translate, { message })}</span>
    </div>
  );
};

export default memo(ActionMessage);
