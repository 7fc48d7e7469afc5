import { useThrottledFunction } from '../../framework';
import { getActions } from '../../global';
import type { ActionPayloads } from '../../global/actionPayloads';

const SEND_MESSAGE_ACTION_INTERVAL = 3000;

type MessageAction = ActionPayloads['sendMessageAction']['action'];

/**
 * Gives a function that shows the others in the chat what the user is doing, as often as it is worth telling. What waits for
 * its turn is not told once it is over: a message that was sent quickly would seem to be followed by another.
 */
export function useTypingSender(chatId?: string, threadId?: number, getIsOver?: () => boolean) {
  return useThrottledFunction(
    (action: MessageAction) => {
      if (chatId && threadId && !getIsOver?.()) getActions().sendMessageAction({ chatId, threadId, action });
    },
    [chatId, threadId],
    SEND_MESSAGE_ACTION_INTERVAL,
  );
}
