/*
 * Shows a floating button that starts adding members. It only sets the progress in the global
 * state, from which the right column then chooses its content.
 */
import Vexel, { memo, useTranslateFunction } from '../../../framework';
import { getActions, withGlobal } from '../../../global';
import { getCanManage, isUserRightBanned } from '../../../global/helpers';
import { selectChat } from '../../../global/selectors';
import { NewChatMembersProgress } from '../../../shared/enums';
import FloatingActionButton from '../../ui/FloatingActionButton';
import Icon from '../../ui/Icon';

type OwnProps = { chatId: string; isShown: boolean };
type StateProps = { canAdd: boolean };

const AddMembersButton = ({ isShown, canAdd }: OwnProps & StateProps) => (
  <FloatingActionButton
    isShown={isShown && canAdd}
    ariaLabel={useTranslateFunction()('lng_channel_add_users')}
    onClick={() =>
      getActions().setNewChatMembersDialogState({ newChatMembersProgress: NewChatMembersProgress.InProgress })
    }
  >
    <Icon name="add-user" />
  </FloatingActionButton>
);

export default memo(
  withGlobal<OwnProps>((global, { chatId }): StateProps => {
    // Either is enough: the right to invite as a manager, or not being banned from inviting. An
    // unknown chat gives false, which keeps the button hidden even if `isShown` is true.
    const chat = selectChat(global, chatId);
    return {
      canAdd: Boolean(chat && (getCanManage(chat, 'inviteUsers') || !isUserRightBanned(chat, 'inviteUsers'))),
    };
  })(AddMembersButton),
);
