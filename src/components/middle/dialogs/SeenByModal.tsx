/*
 * Shows who has read a message and when, and leads from a reader to the chat with that person. The
 * tab state names the message, and the reading dates are taken from the message itself. Closing
 * clears the tab state through an action, whether it comes from the button, the modal or a click
 * on a reader.
 */
import Vexel, { memo, useStableCallback, useTranslateFunction } from '../../../framework';
import { getActions, withGlobal } from '../../../global';
import { selectChatMessage, selectTabRecord } from '../../../global/selectors';
import { formatRelativeDateTime } from '../../../shared/formats/dateFormats';
import PrivateChatInfo from '../../common/peers/PrivateChatInfo';
import AnswerButton from '../../ui/dialogs/AnswerButton';
import Modal from '../../ui/dialogs/Modal';
import ListItem from '../../ui/lists/ListItem';

type OwnProps = { isOpen: boolean };
/**
 * Maps user ids to times in seconds, which are multiplied by 1000 for formatting.
 */
type StateProps = { seenByDates?: Record<string, number> };

/** Lets the dialog close before the chat opens. */
const OPEN_CHAT_DELAY_MS = 100;

/** Lists the people who have read a message, starting with the latest. */
const SeenByModal = ({ isOpen, seenByDates = {} }: OwnProps & StateProps) => {
  const translate = useTranslateFunction();
  // Sorting works on the fresh array of entries, so the message in the global state keeps its
  // order. Dates of 1000, 3000 and 2000 come out as 3000, 2000, 1000.
  const readings = Object.entries(seenByDates).sort(([, one], [, other]) => other - one);

  const close = useStableCallback(() => getActions().closeSeenByModal());

  function openReader(userId: string) {
    close();
    setTimeout(() => getActions().openChat({ id: userId }), OPEN_CHAT_DELAY_MS);
  }

  return (
    <Modal isOpen={isOpen} className="narrow" title={translate('Seen by %d users', readings.length)} onClose={close}>
      {readings.map(([userId, date]) => (
        <ListItem key={userId} className="chat-item-clickable" onClick={() => openReader(userId)}>
          <PrivateChatInfo
            userId={userId}
            noStatusOrTyping
            status={formatRelativeDateTime(translate, date * 1000)}
            statusIcon="message-read"
          />
        </ListItem>
      ))}
      <div className="dialog-buttons mt-2">
        <AnswerButton onClick={close}>{translate('Close')}</AnswerButton>
      </div>
    </Modal>
  );
};

export default memo(
  withGlobal<OwnProps>((global): StateProps => {
    // While no message is named, the dates are undefined and the list is empty.
    const { chatId, messageId } = selectTabRecord(global).seenByModal ?? {};
    return { seenByDates: chatId && messageId ? selectChatMessage(global, chatId, messageId)?.seenByDates : undefined };
  })(SeenByModal),
);
