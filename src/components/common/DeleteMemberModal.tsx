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
  /** The open one, unless another is named. */
  chatId?: string;
  className?: string;
  onClose: () => void;
};

type StateProps = {
  chat?: AppChat;
  user?: AppUser;
};

/** Asks before somebody is removed from a chat. */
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
    // Keeps asking about the same person while it closes.
    (_global, { userId }) => Boolean(userId),
  )(DeleteMemberModal),
);
