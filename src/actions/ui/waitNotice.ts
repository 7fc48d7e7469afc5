import { translate } from '../../app/localization';
import { getActions } from '../../global';
import { makeUniqueId } from '../../shared/uniqueId';

/** What comes sooner needs no sign that it is on its way. */
const WAIT_DELAY_MS = 450;
/** The notice goes with the answer, however late that is. */
const MAX_WAIT_MS = 24 * 60 * 60 * 1000;

/** For a press that opens nothing before the answer is there. On a slow line it would seem to do nothing. */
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
