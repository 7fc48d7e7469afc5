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

/** What the server would refuse is refused here, where nothing is lost by it. Tells the user how long it takes. */
export function checkSlowMode(chatId: string) {
  const wait = (selectSlowMode(getGlobal(), chatId)?.nextSendDate ?? 0) - serverNowSeconds();
  if (wait <= 0) return true;

  getActions().showDialog({
    data: { message: translate('SlowModeHint', formatMediaDuration(wait)), isSlowMode: true, hasErrorKey: false },
  });
  // On a phone the keyboard would cover the dialog.
  (document.activeElement as HTMLElement | null)?.blur();
  return false;
}
