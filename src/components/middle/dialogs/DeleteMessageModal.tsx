/*
 * Confirms and carries out the deletion of one message or of its whole album. The global state
 * supplies the reach, meaning for whom the deletion can work, which passes untouched through the
 * component into the shared dialog. The dialog hands back a single boolean, and the handler turns
 * it into the matching delete action before closing.
 */
import Vexel, { memo, useTranslateFunction } from '../../../framework';
import { getActions, withGlobal } from '../../../global';
import { selectAllowedMessageActions, selectCurrentMessageList } from '../../../global/selectors';
import { CHAT_MAIN_THREAD_ID } from '../../../shared/constants';
import type { AppMessage } from '../../../shared/types';
import type { MessageAlbum } from '../messageList/groupMessages';
import DeletionDialog, { type DeletionReach, selectDeletionReach } from './DeletionDialog';

type OwnProps = {
  isOpen: boolean;
  isSchedule?: boolean;
  message: AppMessage;
  /** If set, all messages of the album are deleted. */
  album?: MessageAlbum;
  onConfirm?: () => void;
  onClose: () => void;
};

const DeleteMessageModal = ({
  isOpen,
  isSchedule,
  message,
  album,
  onConfirm,
  onClose,
  ...reach
}: OwnProps & DeletionReach) => {
  const translate = useTranslateFunction();

  function handleDelete(shouldDeleteForAll: boolean) {
    const { chatId } = message;
    // The album wins over the single message: an album with messages 5, 6 and 7 gives [5, 6, 7],
    // while no album gives just the id of the message.
    const messageIds = album?.messages.map(({ id }) => id) ?? [message.id];
    // Runs only after a choice to delete, so cancelling reaches onClose alone.
    onConfirm?.();
    if (isSchedule) getActions().deleteScheduledMessages({ messageIds });
    else getActions().deleteMessages({ chatId, messageIds, shouldDeleteForAll });
    onClose();
  }

  return (
    <DeletionDialog
      {...reach}
      isOpen={isOpen}
      title={translate('DeleteSingleMessagesTitle')}
      question={translate('AreYouSureDeleteSingleMessage')}
      currentUserHint={translate('lng_delete_for_me_chat_hint', 1, 'i')}
      allHint={translate('lng_delete_for_everyone_hint', 1, 'i')}
      forContactLangKey="Conversation.DeleteMessagesFor"
      onDelete={handleDelete}
      onClose={onClose}
    />
  );
};

export default memo(
  withGlobal<OwnProps>((global, { message, isSchedule }) => {
    // The allowed actions depend on the thread. With no list open, the main thread stands in for
    // it.
    const threadId = selectCurrentMessageList(global)?.threadId ?? CHAT_MAIN_THREAD_ID;
    const { canDeleteForAll } = selectAllowedMessageActions(global, message, threadId);
    return selectDeletionReach(global, message.chatId, canDeleteForAll, isSchedule);
  })(DeleteMessageModal),
);
