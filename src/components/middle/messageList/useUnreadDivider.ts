import { useImmediateEffect, usePersistentRef } from '../../../framework';

/**
 * The message that the divider stands above. It stays where it was when the user came, however much they read and
 * wherever they jump.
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
