import { getReadableErrorText } from '../../app/errors/apiErrorTexts';
import { translate } from '../../app/localization';
import { expectOutsideQuestion } from '../../app/page/outsideQuestions';
import { getActions, getGlobal, setGlobal } from '../../global';
import { updateInviteViaLinkModal } from '../../global/reducers';
import { selectTabRecord } from '../../global/selectors';
import '../ui/toastsAndDialogs';

const describeUnknownError = () => ({
  message: translate("Sorry, that isn't possible now. Please try again later."),
});

/** Shows why the server has refused the user's last action. */
export function showRefusal(message: string, tabId?: number) {
  const { openLimitReachedModal, showDialog } = getActions();
  if (message === 'CHANNELS_TOO_MUCH') {
    openLimitReachedModal({ limit: 'channels', tabId });
    return;
  }
  const error = { message, hasErrorKey: true };
  showDialog({ data: getReadableErrorText(error) ? error : describeUnknownError(), tabId });
}

/** For callers that only know that a request has failed. If the reason is known, there is already a message. */
export function showUnexplainedRefusal(tabId?: number) {
  const global = getGlobal();
  // All requests fail when the screen is locked, so the user isn't told.
  if (global.passcode.isScreenLocked) return;

  const { dialogs = [], limitReachedModal } = selectTabRecord(global, tabId) ?? {};
  if (!dialogs.length && !limitReachedModal) getActions().showDialog({ data: describeUnknownError(), tabId });
}

/** Offers to send an invite link to people whose privacy settings prevent adding them. */
export function offerInviteLink(chatId: string, refusedIds: string[], tabId?: number) {
  // The user may already be writing in the chat, and Enter must not send the link.
  expectOutsideQuestion();
  setGlobal(updateInviteViaLinkModal(getGlobal(), refusedIds, chatId, tabId));
}

/** Returns the answer, and tells the user if the request has failed. */
export async function tellIfRefused<Answer>(request: Promise<Answer>, tabId?: number) {
  const answer = await request;
  if (!answer) showUnexplainedRefusal(tabId);
  return answer;
}
