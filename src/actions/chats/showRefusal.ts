import { getReadableErrorText } from '../../app/errors/apiErrorTexts';
import { getActions } from '../../global';

/** Why the server did not do what the user has just asked for. */
export function showRefusal(message: string, tabId?: number) {
  const { openLimitReachedModal, showDialog } = getActions();
  if (message === 'CHANNELS_TOO_MUCH') {
    openLimitReachedModal({ limit: 'channels', tabId });
    return;
  }
  const error = { message, hasErrorKey: true };
  const unknownError = { message: "Sorry, that isn't possible now. Please try again later." };
  showDialog({ data: getReadableErrorText(error) ? error : unknownError, tabId });
}
