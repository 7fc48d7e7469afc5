import { useThrottledFunction } from '../../framework';
import { getActions } from '../../global';
import type { ActionPayloads } from '../../global/actionPayloads';

const SEND_MESSAGE_ACTION_INTERVAL = 3000;

type MessageAction = ActionPayloads['sendMessageAction']['action'];

/**
 * Returns a function that shows other members what the user is doing, at most every three seconds. A delayed call is
 * dropped if `getIsOver` returns true. Otherwise, the user would seem to type again after sending a short message.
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
