import type { TranslateFunction } from '../../../shared/translateFunction';
import type { ContextMenuAction } from '../../ui/menus/contextActions';

/** Returns the menu items for sending a symbol silently or at a chosen time. */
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
  // Messages to oneself cause no notification.
  if (isSavedMessages) return [schedule];
  return [{ title: translate('SendWithoutSound'), icon: 'mute', handler: () => send(true) }, schedule];
}
