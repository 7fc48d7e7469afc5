import { translate } from '../../../app/localization';
import { getActions, getGlobal } from '../../../global';
import { selectSlowMode } from '../../../global/selectors';
import type { OutgoingContent } from '../../../global/types';
import { formatMediaDuration } from '../../../shared/formats/durationFormats';
import { serverNowSeconds } from '../../../shared/serverTime';

type Options = {
  shouldSchedule?: boolean;
  /** Asks the user when to send the message, as `useScheduleCalendar` does. */
  askForTime: (onChoose: (scheduledAt: number) => void) => void;
  onSent?: () => void;
};

/**
 * Sends a sticker, GIF or something else that the user has picked, at once or at a chosen time. The text in the input
 * stays.
 */
export function sendPicked(content: OutgoingContent, { shouldSchedule, askForTime, onSent }: Options) {
  const { messageList, sticker } = content;
  if (!messageList || !checkSlowMode(messageList.chatId)) return;

  const send = (scheduledAt?: number) => {
    getActions().sendMessage({
      ...content,
      // The sticker was visible when the user picked it, so its file is loaded.
      sticker: sticker && { ...sticker, isPreloadedGlobally: true },
      scheduledAt,
    });
    if (sticker) getActions().addRecentSticker({ sticker });
    onSent?.();
  };
  if (shouldSchedule || messageList.type === 'scheduled') askForTime(send);
  else send();
}

/**
 * Returns whether slow mode allows sending now. If not, a dialog explains why. The server would refuse the message when
 * the text is already gone.
 */
export function checkSlowMode(chatId: string, messageCount = 1) {
  const slowMode = selectSlowMode(getGlobal(), chatId);
  const wait = (slowMode?.nextSendDate ?? 0) - serverNowSeconds();
  if (wait <= 0 && (!slowMode || messageCount === 1)) return true;

  const message =
    wait > 0
      ? translate('SlowModeHint', formatMediaDuration(wait))
      : translate('In slow mode you can send only one message at a time.');
  getActions().showDialog({ data: { message, isSlowMode: true, hasErrorKey: false } });
  // Closes the keyboard of a phone, which would cover the dialog.
  (document.activeElement as HTMLElement | null)?.blur();
  return false;
}
