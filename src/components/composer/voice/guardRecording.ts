import { addReloadGuard } from '../../../app/page/newRelease';
import { addUnloadGuard, type Signal } from '../../../framework';
import { getGlobal, guardActions } from '../../../global';
import { readCurrentTabId } from '../../../global/currentTabId';
import { selectIsCurrentMessageList, selectIsStoryViewerOpen } from '../../../global/selectors';
import type { MessageListType } from '../../../global/types';
import { CHAT_MAIN_THREAD_ID } from '../../../shared/constants';
import type { NoneToVoid } from '../../../shared/schedulers';

/** The fields by which the guarded actions name a message list. */
type Target = { id?: string; chatId?: string; threadId?: number; type?: MessageListType; tabId?: number };

/** Shorter recordings are deleted without a question. */
const MIN_ASKED_MS = 1000;

/**
 * Calls `ask` before the user goes to another chat or story, which would delete the recording. `leave` takes them there
 * after all. When the page itself is about to close, the browser asks. The returned function ends this.
 */
export function guardRecording(getElapsed: Signal<number>, ask: (leave: NoneToVoid) => void): NoneToVoid {
  const wouldBeMissed = () => getElapsed() > MIN_ASKED_MS;
  const releaseActions = guardActions(
    [
      'openChat',
      'openThread',
      'openPreviousChat',
      'openStoryViewer',
      'closeStoryViewer',
      'openPreviousStory',
      'openNextStory',
    ],
    (target, leave) => {
      if (wouldBeMissed() && leadsAway(target)) ask(leave);
      else leave();
    },
  );
  const releasePage = addUnloadGuard(wouldBeMissed);
  const releaseReload = addReloadGuard(() => true);
  return () => {
    releaseActions();
    releasePage();
    releaseReload();
  };
}

function leadsAway({ id, chatId = id, threadId = CHAT_MAIN_THREAD_ID, type = 'thread', tabId }: Target = {}) {
  if (tabId !== undefined && tabId !== readCurrentTabId()) return false;
  const global = getGlobal();
  const isHere = chatId !== undefined && selectIsCurrentMessageList(global, { chatId, threadId, type });
  return !isHere || selectIsStoryViewerOpen(global);
}
