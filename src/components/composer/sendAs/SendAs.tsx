/*
 * Asks for the possible senders of a supergroup once the composer is ready, and shows the menu if
 * one of them isn't the current user. The request and the menu both follow from sendAsPeerIds of
 * the chat in the global state. The menu itself is a late component, needed only where there is a
 * choice.
 */
import { lateComponent } from '../../../app/lateComponent';
import Vexel, { memo, useDeferredEffect } from '../../../framework';
import { getActions, withGlobal } from '../../../global';
import { isChatSuperGroup } from '../../../global/helpers';
import { selectChat } from '../../../global/selectors';

const SendAsMenu = lateComponent('sendAs', 'SendAsMenu');

type OwnProps = {
  chatId: string;
  isReady: boolean;
  /** Closes other menus above the input. */
  onOpen: () => void;
};

type StateProps = { shouldLoadSenders: boolean; canChoose: boolean };

/** Lets the user choose as whom they write, if there is a choice. */
const SendAs = ({ chatId, isReady, onOpen, shouldLoadSenders, canChoose }: OwnProps & StateProps) => {
  useDeferredEffect(() => {
    if (isReady && shouldLoadSenders) getActions().loadSendAs({ chatId });
  }, [isReady, shouldLoadSenders]);

  return canChoose && <SendAsMenu chatId={chatId} onOpen={onOpen} />;
};

export default memo(
  withGlobal<OwnProps>((global, { chatId }): StateProps => {
    // An empty list counts as loaded, so it isn't requested again, but it offers no choice either.
    const chat = selectChat(global, chatId);
    return {
      shouldLoadSenders: Boolean(chat && isChatSuperGroup(chat) && !chat.sendAsPeerIds),
      canChoose: Boolean(chat?.sendAsPeerIds?.some(({ id }) => id !== global.currentUserId)),
    };
  })(SendAs),
);
