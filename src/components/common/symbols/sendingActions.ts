import type { TranslateFunction } from '../../../shared/translateFunction';
import type { ContextMenuAction } from '../../ui/menus/contextActions';

/** The other ways to send what has been chosen, for its context menu. */
export function getSendingActions(
  translate: TranslateFunction,
  isSavedMessages: boolean,
  send: (isSilent?: boolean, shouldSchedule?: boolean) => void,
): ContextMenuAction[] {
  const schedule: ContextMenuAction = {
    title: translate(isSavedMessages ? 'SetReminder' : 'ScheduleMessage'),
    icon: 'schedule',
    handler: () => send(undefined, true),
  };
  // Nobody hears of a message to oneself.
  if (isSavedMessages) return [schedule];
  return [{ title: translate('SendWithoutSound'), icon: 'mute', handler: () => send(true) }, schedule];
}
