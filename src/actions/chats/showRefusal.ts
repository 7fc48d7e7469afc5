import { expectOutsideQuestion } from '../../app/page/outsideQuestions';
import { getActions, getGlobal, setGlobal } from '../../global';
import { updateInviteViaLinkModal } from '../../global/reducers';
import '../ui/toastsAndDialogs';

/**
 * Tells why the server has refused something, if `message` is known. This is only needed for
 * errors that the worker has left to the page, since it reports all others to the user itself.
 */
export function showRefusal(message = '', tabId?: number) {
  const { openLimitReachedModal, showDialog } = getActions();
  if (message === 'CHANNELS_TOO_MUCH') openLimitReachedModal({ limit: 'channels', tabId });
  else showDialog({ data: { message, hasErrorKey: true }, tabId });
}

/** Offers to send an invite link to people whose privacy settings prevent adding them. */
export function offerInviteLink(chatId: string, refusedIds: string[], tabId?: number) {
  // The user may already be writing in the chat, and Enter must not send the link.
  expectOutsideQuestion();
  setGlobal(updateInviteViaLinkModal(getGlobal(), refusedIds, chatId, tabId));
}
