import { useImmediateEffect, usePersistentRef } from '../../../framework';

/**
 * Returns a ref with the id of the message below the unread divider. The divider stays in place while the chat is open,
 * even if the user reads all messages or jumps elsewhere.
 */
export function useUnreadDivider(
  messageIds: readonly number[] | undefined,
  firstUnreadId: number | undefined,
  focusingId: number | undefined,
) {
  const dividerBeforeIdRef = usePersistentRef<number>();

  useImmediateEffect(
    ([previousIds]) => {
      const isKnownPlace = previousIds && messageIds?.some((id) => previousIds.includes(id));
      const isJump = focusingId && dividerBeforeIdRef.current;
      if (!isKnownPlace && !isJump) dividerBeforeIdRef.current = messageIds && firstUnreadId;
    },
    [messageIds],
  );

  return dividerBeforeIdRef;
}
