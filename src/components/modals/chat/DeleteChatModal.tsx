/*
 * Builds the dialog's title, question and buttons from the kind of chat, and sends the matching
 * actions. A chat whose id belongs to a user is private, and everything else is a group or
 * channel. The last choice is there in every case and affects only the user's own side; before it
 * come the choices that go further, such as deletion for everyone. Each button runs its actions
 * and then closes the dialog.
 */
import Vexel, { memo, useTranslateFunction } from '../../../framework';
import { getActions, withGlobal } from '../../../global';
import {
  getChatTitle,
  getUserFirstOrLastName,
  isChatBasicGroup,
  isChatChannel,
  isUserBot,
} from '../../../global/helpers';
import { selectChat, selectUser } from '../../../global/selectors';
import type { AppChat, AppUser } from '../../../shared/types';
import Avatar from '../../common/avatar/Avatar';
import { renderText } from '../../common/helpers/renderText';
import ChoiceDialog, { type DialogChoice } from '../../ui/dialogs/ChoiceDialog';
import './DeleteChatModal.scss';

type OwnProps = {
  isOpen: boolean;
  chatId: string;
  onClose: () => void;
};

type StateProps = {
  chat?: AppChat;
  /** The other person in a private chat. */
  user?: AppUser;
  currentUserId?: string;
};

/** Asks for confirmation before a chat is deleted or left, and for whom it shall be deleted. */
const DeleteChatModal = ({ isOpen, chatId, onClose, chat, user, currentUserId }: OwnProps & StateProps) => {
  const translate = useTranslateFunction();
  // Nothing is rendered when the state has no such chat, which may happen once it is deleted.
  if (!chat) return undefined;

  const actions = getActions();
  const isSelf = Boolean(user?.isSelf);
  // Support accounts are treated like people, even if they are bots.
  const isBot = Boolean(user && isUserBot(user) && !user.isSupport);
  const isChannel = isChatChannel(chat);
  const isOwnChannel = isChannel && chat.isCreator;
  const canDeleteForAll = Boolean(user && !isSelf && !isBot);
  // Without a name, as in the chat with oneself, the question uses the chat's title.
  const name = isSelf ? undefined : getUserFirstOrLastName(user);
  const chatTitle = getChatTitle(translate, chat, isSelf);

  const deleteHistory = (shouldDeleteForAll: boolean) => actions.deleteHistory({ chatId, shouldDeleteForAll });

  function leave() {
    if (user) {
      deleteHistory(false);
    } else if (isChatBasicGroup(chat!)) {
      // Leaving a basic group means removing oneself from its members; the history is a separate
      // request after it.
      actions.deleteChatUser({ chatId, userId: currentUserId! });
      deleteHistory(false);
    } else {
      // Also reached by groups that aren't basic ones. Their labels speak of a group, but they are
      // left like channels.
      actions.leaveChannel({ chatId });
    }
  }

  function deleteGroup() {
    if (isChatBasicGroup(chat!)) actions.deleteChat({ chatId });
    else actions.deleteChannel({ chatId });
  }

  function stopBot() {
    deleteHistory(true);
    // The chat's id serves as the user's id, which holds because this choice is only offered in
    // private chats.
    actions.blockUser({ userId: chatId });
  }

  function getTitle() {
    if (user) return translate('DeleteChatUser');
    if (!isChannel) return translate('Group.LeaveGroup');
    return translate(isOwnChannel ? 'ChannelDelete' : 'LeaveChannel');
  }

  function getQuestion() {
    if (user) return translate('ChatList.DeleteChatConfirmation', name ?? chatTitle);
    return translate(
      isOwnChannel ? 'ChatList.DeleteAndLeaveGroupConfirmation' : 'ChannelLeaveAlertWithName',
      chatTitle,
    );
  }

  function getMainLabel() {
    // The longer label is needed only beside the button that deletes for both sides. For bots and
    // oneself, "Delete" is enough.
    if (user) return translate(canDeleteForAll ? 'ChatList.DeleteForCurrentUser' : 'Delete');
    if (!isChannel) return translate('Group.LeaveGroup');
    return translate(isOwnChannel ? 'Chat.Input.Delete' : 'LeaveChannel');
  }

  const choose = (label: string, act: () => void): DialogChoice => ({
    label: renderText(label, ['simple_markdown', 'emoji']),
    isDestructive: true,
    onSelect: () => {
      act();
      onClose();
    },
  });
  // A group has no user and thus no name, so it gets the general label.
  const forAllLabel = name ? translate('ChatList.DeleteForEveryone', name) : translate('DeleteForAll');

  return (
    <ChoiceDialog
      isOpen={isOpen}
      className="delete DeleteChatModal"
      title={
        <>
          <Avatar size="tiny" peer={user ?? chat} isSavedMessages={isSelf} />
          <span>{getTitle()}</span>
        </>
      }
      texts={[renderText(getQuestion(), ['simple_markdown', 'emoji'])]}
      choices={[
        isBot && choose(translate('DeleteAndStop'), stopBot),
        canDeleteForAll && choose(forAllLabel, () => deleteHistory(true)),
        !user && chat.isCreator && choose(translate('DeleteForAll'), deleteGroup),
        choose(getMainLabel(), leave),
      ]}
      onClose={onClose}
    />
  );
};

export default memo(
  withGlobal<OwnProps>(
    (global, { chatId }): StateProps => ({
      chat: selectChat(global, chatId),
      user: selectUser(global, chatId),
      currentUserId: global.currentUserId,
    }),
  )(DeleteChatModal),
);
