import { translate } from '../../../app/localization';
import { getActions, getGlobal } from '../../../global';
import { selectSlowMode } from '../../../global/selectors';
import type { OutgoingContent } from '../../../global/types';
import { formatMediaDuration } from '../../../shared/formats/durationFormats';
import { serverNowSeconds } from '../../../shared/serverTime';

type Options = {
  shouldSchedule?: boolean;
  /** Asks the user for the time at which the message is to go, as `useScheduleCalendar` does. */
  askForTime: (onChoose: (scheduledAt: number) => void) => void;
  onSent?: () => void;
};

/** Sends what was picked, such as a sticker, at once or when the user has chosen a time. The text in the input stays. */
export function sendPicked(content: OutgoingContent, { shouldSchedule, askForTime, onSent }: Options) {
  const { messageList, sticker } = content;
  if (!messageList || !checkSlowMode(messageList.chatId)) return;

  const send = (scheduledAt?: number) => {
    getActions().sendMessage({
      ...content,
      // Whoever picks it has it before their eyes.
      sticker: sticker && { ...sticker, isPreloadedGlobally: true },
      scheduledAt,
    });
    if (sticker) getActions().addRecentSticker({ sticker });
    onSent?.();
  };
  if (shouldSchedule || messageList.type === 'scheduled') askForTime(send);
  else send();
}

/** What the server would refuse is refused here, where nothing is lost by it. Tells the user what to do instead. */
export function checkSlowMode(chatId: string, messageCount = 1) {
  const slowMode = selectSlowMode(getGlobal(), chatId);
  const wait = (slowMode?.nextSendDate ?? 0) - serverNowSeconds();
  if (wait <= 0 && (!slowMode || messageCount === 1)) return true;

  const message =
    wait > 0
      ? translate('SlowModeHint', formatMediaDuration(wait))
      : translate('In slow mode you can send only one message at a time.');
  getActions().showDialog({ data: { message, isSlowMode: true, hasErrorKey: false } });
  // On a phone the keyboard would cover the dialog.
  (document.activeElement as HTMLElement | null)?.blur();
  return false;
}
