import { isCommonBoxChat } from '../../global/helpers';
import type { AppChat, AppMessage, AppUpdateOf } from '../../shared/types';

// A history may have been read before something happened that the page hears of first.

type Deletion = AppUpdateOf<'deleteMessages'>;

const pending = new Set<HistoryRequest>();

/** Follows what makes an answer out of date, from the request until it is closed. */
export class HistoryRequest {
  /** Updates were missed, so that nobody can tell what is wrong with the answer. */
  isOutdated = false;

  readonly deletions: Deletion[] = [];

  constructor() {
    pending.add(this);
  }

  close() {
    pending.delete(this);
  }

  withoutDeleted(chat: AppChat, messages: AppMessage[]) {
    // Private chats and basic groups number their messages together, and no chat is told with these.
    const chatId = isCommonBoxChat(chat) ? undefined : chat.id;
    const ids = new Set(this.deletions.flatMap((deletion) => (deletion.chatId === chatId ? deletion.ids : [])));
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
