/*
 * Shows a button that asks for confirmation and then leaves or deletes a chat. One of four actions
 * runs, depending on whether the chat is a basic group and whether the user created it. The texts
 * also depend on the creator, but tell channels from groups instead.
 */
import Vexel, { memo, useBooleanState, useStableCallback, useTranslateFunction } from '../../../framework';
import { getActions, getGlobal } from '../../../global';
import { isChatBasicGroup, isChatChannel } from '../../../global/helpers';
import type { AppChat } from '../../../shared/types';
import { renderText } from '../../common/helpers/renderText';
import ConfirmPrompt from '../../ui/dialogs/ConfirmPrompt';
import ListItem from '../../ui/lists/ListItem';

type OwnProps = { chat: Pick<AppChat, 'id' | 'type' | 'title' | 'isCreator'> };

/** A button that deletes the chat for everybody if the user has created it, and otherwise leaves it. */
const LeaveChat = ({ chat }: OwnProps) => {
  const translate = useTranslateFunction();
  const [isAsking, ask, stopAsking] = useBooleanState();
  const { id: chatId, title, isCreator } = chat;

  const leave = useStableCallback(() => {
    stopAsking();
    const { closeManagement, deleteChat, deleteChannel, deleteChatUser, leaveChannel } = getActions();
    // Management is closed first, so that its screens don't stay open for a chat that is going
    // away.
    closeManagement();
    // Whatever isn't a basic group is handled by the channel actions, even if its texts call it a
    // group.
    if (!isChatBasicGroup(chat)) {
      if (isCreator) deleteChannel({ chatId });
      else leaveChannel({ chatId });
    } else if (isCreator) {
      deleteChat({ chatId });
    } else {
      // Leaving a basic group means removing a member, here the current user.
      deleteChatUser({ chatId, userId: getGlobal().currentUserId! });
    }
  });

  function getTexts() {
    if (isChatChannel(chat)) {
      const label = translate(isCreator ? 'ChannelDelete' : 'LeaveChannel');
      return { label, question: translate(isCreator ? 'ChannelDeleteAlert' : 'ChannelLeaveAlert') };
    }
    return {
      label: translate('DeleteMega'),
      question: isCreator
        ? translate('AreYouSureDeleteThisChatWithGroup', title)
        : translate('AreYouSureDeleteAndExit'),
      confirmLabel: isCreator ? translate('DeleteGroupForAll') : undefined,
    };
  }

  // The default also applies to an undefined `confirmLabel`, so only the creator of a group sees a
  // separate text on the confirming button.
  const { label, question, confirmLabel = label } = getTexts();
  return (
    <section>
      <ListItem icon="delete" destructive onClick={ask}>
        {label}
      </ListItem>
      <ConfirmPrompt
        isOpen={isAsking}
        textParts={renderText(question, ['br', 'simple_markdown', 'emoji'])}
        confirmLabel={confirmLabel}
        confirmIsDestructive
        confirmHandler={leave}
        onClose={stopAsking}
      />
    </section>
  );
};

export default memo(LeaveChat);
