import Vexel, { memo, useStableCallback, useTranslateFunction } from '../../framework';
import { getActions, withGlobal } from '../../global';
import { getUserFirstOrLastName } from '../../global/helpers';
import { selectChat, selectCurrentChat, selectUser } from '../../global/selectors';
import type { AppChat, AppUser } from '../../shared/types';
import ConfirmPrompt from '../ui/dialogs/ConfirmPrompt';
import { renderText } from './helpers/renderText';

type OwnProps = {
  isOpen: boolean;
  userId?: string;
  /** If it's missing, the user is removed from the open chat. */
  chatId?: string;
  className?: string;
  onClose: () => void;
};

type StateProps = {
  chat?: AppChat;
  user?: AppUser;
};

/** Asks for confirmation before a member is removed from a chat. */
const DeleteMemberModal = ({ isOpen, userId, className, onClose, chat, user }: OwnProps & StateProps) => {
  const translate = useTranslateFunction();

  const remove = useStableCallback(() => {
    getActions().deleteChatMember({ chatId: chat!.id, userId: userId! });
    onClose();
  });

  if (!chat || !user) return undefined;

  return (
    <ConfirmPrompt
      isOpen={isOpen}
      className={className}
      title={translate('GroupRemoved.Remove')}
      textParts={renderText(translate('PeerInfo.Confirm.RemovePeer', getUserFirstOrLastName(user)))}
      confirmLabel={translate('lng_box_remove')}
      confirmIsDestructive
      confirmHandler={remove}
      onClose={onClose}
    />
  );
};

export default memo(
  withGlobal<OwnProps>(
    (global, { userId, chatId }): StateProps => ({
      chat: chatId ? selectChat(global, chatId) : selectCurrentChat(global),
      user: userId ? selectUser(global, userId) : undefined,
    }),
    // Keeps the last props while the dialog closes, so that its text doesn't change.
    (_global, { userId }) => Boolean(userId),
  )(DeleteMemberModal),
);
