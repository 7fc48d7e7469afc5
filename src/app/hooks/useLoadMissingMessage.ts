/*
 * Requests a message whose id is known while the message itself is absent, and again if the chat,
 * the id or the reply origin changes meanwhile.
 */
import { useDeferredEffect } from '../../framework';
import { getActions } from '../../global';
import type { AppMessage } from '../../shared/types';

/** Loads a message to which another one refers. */
export function useLoadMissingMessage(
  chatId: string,
  messageId: number | undefined,
  message: AppMessage | undefined,
  replyOriginForId?: number,
  isDisabled = false,
) {
  // An id of 0 counts as none.
  const isMissing = Boolean(messageId) && !message && !isDisabled;

  useDeferredEffect(() => {
    if (isMissing) getActions().loadMessage({ chatId, messageId: messageId!, replyOriginForId });
  }, [isMissing, chatId, messageId, replyOriginForId]);
}
