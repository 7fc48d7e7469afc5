import { dropFalsy } from '../../../../shared/collections';
import type { AppUpdateOf } from '../../../../shared/types';
import type { Api } from '../../../kordex';
import { threadInfoOf } from '../../builders/messages/messageHeaders';
import { queueUpdate } from '../queue';

/**
 * Tells the page how many replies the messages have. Has to be called for all
 * loaded messages, or their comments show no count.
 */
export function emitThreadInfoUpdates(messages: readonly Api.TypeMessage[]) {
  const update = toThreadInfoUpdate(messages);
  if (update) queueUpdate(update);
}

export function toThreadInfoUpdate(messages: readonly Api.TypeMessage[]): AppUpdateOf<'updateThreadInfos'> | undefined {
  const threadInfoUpdates = dropFalsy(messages.map(threadInfoOf));
  return threadInfoUpdates.length ? { '@type': 'updateThreadInfos', threadInfoUpdates } : undefined;
}
