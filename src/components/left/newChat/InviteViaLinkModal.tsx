/*
 * Lists the people who couldn't be added to a chat and sends an invite to those who stay selected.
 * The tab state supplies the chat and the restricted people, and the selection is kept here.
 * Sending passes both to an action and then closes the modal, while skipping only closes it.
 */
import Vexel, {
  memo,
  useDeferredEffect,
  useMemo,
  useStableCallback,
  useState,
  useTranslateFunction,
} from '../../../framework';
import { getActions, getGlobal, withGlobal } from '../../../global';
import { getUserFullName } from '../../../global/helpers';
import { selectTabRecord, selectUser } from '../../../global/selectors';
import type { TabState } from '../../../global/types';
import { dropFalsy, EMPTY_LIST } from '../../../shared/collections';
import { getComma } from '../../../shared/formats/comma';
import { renderText } from '../../common/helpers/renderText';
import Picker from '../../common/picker/Picker';
import AnswerButton from '../../ui/dialogs/AnswerButton';
import Modal from '../../ui/dialogs/Modal';
import './InviteViaLinkModal.scss';

type OwnProps = { isOpen: boolean };
type StateProps = Pick<TabState, 'inviteViaLinkModal'>;

/** Offers to send an invite link to people whose privacy settings don't let others add them to chats. */
const InviteViaLinkModal = ({ isOpen, inviteViaLinkModal }: OwnProps & StateProps) => {
  const { sendInviteMessages, closeInviteViaLinkModal } = getActions();
  const translate = useTranslateFunction();
  // The shared empty list keeps the same identity between renders. A new array each time would run
  // the effect and the memo below on every render.
  const userIds = inviteViaLinkModal?.restrictedUserIds ?? EMPTY_LIST;
  const [selectedIds, setSelectedIds] = useState<string[]>(userIds);
  // Everyone is selected at first. When the modal gets another list, the selection starts over, so
  // no one from the former list stays chosen.
  useDeferredEffect(() => setSelectedIds(userIds), [userIds]);

  const names = useMemo(() => {
    // The names are read without a subscription, so a renamed user shows up only when the list or
    // `translate` changes.
    const global = getGlobal();
    return dropFalsy(userIds.map((id) => getUserFullName(selectUser(global, id)))).join(getComma(translate));
  }, [userIds, translate]);

  const close = useStableCallback(() => closeInviteViaLinkModal());
  const invite = useStableCallback(() => {
    // The button is disabled without a selection, but Enter comes here too.
    if (!selectedIds.length) return;
    sendInviteMessages({ chatId: inviteViaLinkModal!.chatId, userIds: selectedIds });
    close();
  });

  return (
    <Modal
      isOpen={isOpen}
      className="InviteViaLinkModal"
      isSlim
      title={translate('SendInviteLink.InviteTitle')}
      onClose={close}
      onEnter={invite}
    >
      <p>{renderText(translate('SendInviteLink.TextAvailableSingleUser', names), ['simple_markdown'])}</p>
      <Picker itemIds={userIds} selectedIds={selectedIds} isRoundCheckbox onSelectedIdsChange={setSelectedIds} />
      <div className="dialog-buttons">
        <AnswerButton disabled={!selectedIds.length} onClick={invite}>
          {translate('SendInviteLink.ActionInvite')}
        </AnswerButton>
        <AnswerButton onClick={close}>{translate('SendInviteLink.ActionSkip')}</AnswerButton>
      </div>
    </Modal>
  );
};

export default memo(
  withGlobal<OwnProps>((global): StateProps => ({ inviteViaLinkModal: selectTabRecord(global).inviteViaLinkModal }))(
    InviteViaLinkModal,
  ),
);
