import { getGlobal } from '../../global';
import { isCommonBoxChat } from '../../global/helpers';
import { selectIdsToDelete } from '../../global/selectors';
import type { AppChat, AppMessage, AppUpdateOf } from '../../shared/types';

// The answer to a request for messages may be older than updates that arrive before it.

type Deletion = AppUpdateOf<'deleteMessages'>;

const pending = new Set<HistoryRequest>();

/** Collects the updates that make the answer outdated, until `close` is called. */
export class HistoryRequest {
  /** True if updates were missed, so that the answer can't be corrected. */
  isOutdated = false;

  readonly deletions: Deletion[] = [];

  constructor() {
    pending.add(this);
  }

  close() {
    pending.delete(this);
  }

  withoutDeleted(chat: AppChat, messages: AppMessage[]) {
    // Private chats and basic groups share one sequence of ids, and their deletions have no chat id.
    const chatId = isCommonBoxChat(chat) ? undefined : chat.id;
    const deletedIds = this.deletions.flatMap((deletion) => (deletion.chatId === chatId ? deletion.ids : []));
    const ids = new Set([...deletedIds, ...selectIdsToDelete(getGlobal(), chat.id)]);
    return ids.size ? messages.filter(({ id }) => !ids.has(id)) : messages;
  }
}

export const isHistoryOnItsWay = () => pending.size > 0;

export function noteDeletion(deletion: Deletion) {
  for (const request of pending) request.deletions.push(deletion);
}

export function outdateHistoryRequests() {
  for (const request of pending) request.isOutdated = true;
}
