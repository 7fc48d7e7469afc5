import { translate } from '../../app/localization';
import { getActions } from '../../global';
import { makeUniqueId } from '../../shared/uniqueId';

/** If the answer arrives before this time, there is no notice. */
const WAIT_DELAY_MS = 450;
/** The notice disappears with the answer, so its own duration is practically unlimited. */
const MAX_WAIT_MS = 24 * 60 * 60 * 1000;

/**
 * For actions that open nothing until the server has answered. Without
 * the notice, a press would seem to have no effect on a slow connection.
 */
export async function withWaitNotice<Answer>(answer: Promise<Answer>, tabId?: number): Promise<Answer> {
  let localId: string | undefined;
  const timer = setTimeout(() => {
    localId = makeUniqueId();
    getActions().showNotification({ localId, message: translate('Loading'), duration: MAX_WAIT_MS, tabId });
  }, WAIT_DELAY_MS);
  try {
    return await answer;
  } finally {
    clearTimeout(timer);
    if (localId) getActions().dismissNotification({ localId, tabId });
  }
}
