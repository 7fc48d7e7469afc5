/*
 * Requests messages around the current ones while the list is empty, not loaded or too short to
 * scroll. Each change of messageIds runs the check again, so loading goes on step by step until
 * the view is filled or half a slice is there.
 */
import { type Ref, useDeferredEffect } from '../../../framework';
import { MESSAGE_LIST_SLICE } from '../../../global/sliceSizes';
import type { MessageListEntry } from '../../../global/types';
import { LoadMoreDirection } from '../../../shared/enums';
import { isLocalMessageId } from '../../../shared/messageIds';
import { getMessagesHeight } from './listMeasures';
import { useViewportLoader } from './useViewportLoader';

const HALF_SLICE = MESSAGE_LIST_SLICE / 2;

/** Loads messages as long as they don't fill the view, since the user can't scroll to load more. */
export function useFilledView(
  thread: Pick<MessageListEntry, 'chatId' | 'threadId'>,
  containerRef: Ref<HTMLElement | undefined>,
  messageIds: readonly number[] | undefined,
  isActive: boolean,
) {
  const loadAround = useViewportLoader(thread, LoadMoreDirection.Around, messageIds);

  useDeferredEffect(() => {
    if (!isActive) return;
    const newestId = messageIds?.at(-1);
    if (newestId && isLocalMessageId(newestId)) return;

    const container = containerRef.current!;
    // The ad isn't counted, so a tall one can't make a short list pass as filled. Without any ids
    // this is falsy, and the next condition loads anyway.
    const isShort =
      messageIds && messageIds.length < HALF_SLICE && getMessagesHeight(container) <= container.offsetHeight;
    if (!messageIds?.length || isShort) loadAround();
  }, [isActive, messageIds, loadAround]);
}
