/*
 * Confirms and carries out the deletion of the messages selected in the current chat. The ids and
 * the reach come from the global state, and the parent controls opening through isOpen. Select
 * mode ends when isOpen falls back to false, so cancelling leaves it just as deleting does.
 */
import Vexel, { memo, useEffectWithPrevious, useTranslateFunction } from '../../../framework';
import { getActions, withGlobal } from '../../../global';
import { selectCanDeleteSelectedMessages, selectCurrentMessageList, selectTabRecord } from '../../../global/selectors';
import DeletionDialog, { type DeletionReach, selectDeletionReach } from './DeletionDialog';

type OwnProps = { isOpen: boolean; isSchedule: boolean; onClose: () => void };
type StateProps = DeletionReach & { selectedMessageIds?: number[] };

const DeleteSelectedMessagesModal = ({
  isOpen,
  isSchedule,
  selectedMessageIds = [],
  onClose,
  ...reach
}: OwnProps & StateProps) => {
  const translate = useTranslateFunction();

  // Acts on the change from open to closed only. On the first render there is no previous value,
  // so mounting the closed dialog leaves a selection alone.
  useEffectWithPrevious(
    ([wasOpen]) => {
      if (wasOpen && !isOpen) getActions().exitMessageSelectMode();
    },
    [isOpen],
  );

  // The ids are those of the render that created this handler, so closing first doesn't empty the
  // list passed to the action.
  function handleDelete(shouldDeleteForAll: boolean) {
    onClose();
    if (isSchedule) getActions().deleteScheduledMessages({ messageIds: selectedMessageIds });
    else getActions().deleteMessages({ messageIds: selectedMessageIds, shouldDeleteForAll });
  }

  return (
    <DeletionDialog
      {...reach}
      isOpen={isOpen && selectedMessageIds.length > 0}
      title={translate('Conversation.DeleteManyMessages')}
      question={translate('AreYouSureDeleteFewMessages')}
      currentUserHint={translate('This will delete them just for you, not for other participants in the chat.')}
      allHint={translate('This will delete them for everyone in this chat.')}
      forContactLangKey="ChatList.DeleteForEveryone"
      onDelete={handleDelete}
      onClose={onClose}
    />
  );
};

export default memo(
  withGlobal<OwnProps>((global, { isSchedule }): StateProps => {
    const chatId = selectCurrentMessageList(global)?.chatId;
    // Without a current chat, the selection falls back to an empty list, which keeps the dialog
    // hidden even if isOpen is true.
    if (!chatId) return {};
    const { canDeleteForAll } = selectCanDeleteSelectedMessages(global);
    return {
      selectedMessageIds: selectTabRecord(global).selectedMessages?.messageIds,
      ...selectDeletionReach(global, chatId, canDeleteForAll, isSchedule),
    };
  })(DeleteSelectedMessagesModal),
);
