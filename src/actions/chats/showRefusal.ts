import { getReadableErrorText } from '../../app/errors/apiErrorTexts';
import { translate } from '../../app/localization';
import { getActions, getGlobal } from '../../global';
import { selectTabRecord } from '../../global/selectors';
import '../ui/toastsAndDialogs';

const describeUnknownError = () => ({
  message: translate("Sorry, that isn't possible now. Please try again later."),
});

/** Why the server did not do what the user has just asked for. */
export function showRefusal(message: string, tabId?: number) {
  const { openLimitReachedModal, showDialog } = getActions();
  if (message === 'CHANNELS_TOO_MUCH') {
    openLimitReachedModal({ limit: 'channels', tabId });
    return;
  }
  const error = { message, hasErrorKey: true };
  showDialog({ data: getReadableErrorText(error) ? error : describeUnknownError(), tabId });
}

/** For who only learns that a request has failed. Where the reason can be told, that is shown by now. */
export function showUnexplainedRefusal(tabId?: number) {
  const global = getGlobal();
  // Locking the screen ends all requests.
  if (global.passcode.isScreenLocked) return;

  const { dialogs = [], limitReachedModal } = selectTabRecord(global, tabId) ?? {};
  if (!dialogs.length && !limitReachedModal) getActions().showDialog({ data: describeUnknownError(), tabId });
}

/** Hands on the answer to something that would otherwise pass for done. */
export async function tellIfRefused<Answer>(request: Promise<Answer>, tabId?: number) {
  const answer = await request;
  if (!answer) showUnexplainedRefusal(tabId);
  return answer;
}
