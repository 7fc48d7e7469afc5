import { useThrottledFunction } from '../../framework';
import { getActions } from '../../global';
import type { ActionPayloads } from '../../global/actionPayloads';
import { SEND_MESSAGE_ACTION_INTERVAL } from '../../shared/constants';

type MessageAction = ActionPayloads['sendMessageAction']['action'];

/** Gives a function that shows the others in the chat what the user is doing, as often as it is worth telling. */
export function useTypingSender(chatId?: string, threadId?: number) {
  return useThrottledFunction(
    (action: MessageAction) => {
      if (chatId && threadId) getActions().sendMessageAction({ chatId, threadId, action });
    },
    [chatId, threadId],
    SEND_MESSAGE_ACTION_INTERVAL,
  );
}
