/*
 * Offers the ways to pin a message, depending on the kind of chat, and sends the chosen one as a
 * pin action. The chat id serves only to derive the kind of chat and the contact name from the
 * global state; the action itself gets just the message id and its options.
 */
import Vexel, { memo, useTranslateFunction } from '../../../framework';
import { getActions, withGlobal } from '../../../global';
import { getUserFirstOrLastName, isChatChannel, isChatGroup } from '../../../global/helpers';
import { selectChat, selectIsCurrentUser, selectUser } from '../../../global/selectors';
import { renderText } from '../../common/helpers/renderText';
import ChoiceDialog from '../../ui/dialogs/ChoiceDialog';

type OwnProps = { isOpen: boolean; messageId: number; chatId: string; onClose: () => void };
type StateProps = { isChannel?: boolean; isGroup?: boolean; contactName?: string };

/** Asks whether to pin a message, and whether to do so for the other members as well. */
const PinMessageModal = ({ isOpen, messageId, isChannel, isGroup, contactName, onClose }: OwnProps & StateProps) => {
  const translate = useTranslateFunction();

  // One-sided and silent, unlike the choice for everyone, which sets neither option.
  function pinForUser() {
    getActions().pinMessage({ messageId, isUnpin: false, isOneSide: true, isSilent: true });
    onClose();
  }

  // Shared by two choices: the one for groups and the one that names the contact.
  function pinForAll() {
    getActions().pinMessage({ messageId, isUnpin: false });
    onClose();
  }

  // The channel check comes first, so its text wins over the texts for groups and private chats.
  function getQuestion() {
    if (isChannel) return translate('PinMessageAlertChannel');
    return translate(isGroup ? 'PinMessageAlert' : 'PinMessageAlertChat');
  }

  return (
    <ChoiceDialog
      isOpen={isOpen}
      className="pin"
      title={translate('PinMessageAlertTitle')}
      texts={[getQuestion()]}
      choices={[
        { label: translate('DialogPin'), onSelect: pinForUser },
        isGroup && { label: translate('Conversation.PinMessageAlert.PinAndNotifyMembers'), onSelect: pinForAll },
        contactName !== undefined && {
          label: renderText(translate('Conversation.PinMessagesFor', contactName), ['simple_markdown', 'emoji']),
          onSelect: pinForAll,
        },
      ]}
      onClose={onClose}
    />
  );
};

export default memo(
  withGlobal<OwnProps>((global, { chatId }): StateProps => {
    const chat = selectChat(global, chatId);
    // The user's own chat counts as having no contact, which removes the choice to pin for the
    // other person. A contact without a name gets an empty string instead of undefined, so that
    // choice stays.
    const user = selectIsCurrentUser(global, chatId) ? undefined : selectUser(global, chatId);
    return {
      isChannel: chat && isChatChannel(chat),
      isGroup: chat && isChatGroup(chat),
      contactName: user && (getUserFirstOrLastName(user) ?? ''),
    };
  })(PinMessageModal),
);
