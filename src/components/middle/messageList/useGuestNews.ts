import { useRepeatingTimer } from '../../../framework';
import { getActions } from '../../../global';

const INTERVAL_MS = 3000;

/** The servers tell only the members of a channel or group what is written there. Others have to ask. */
export function useGuestNews(chatId: string, isGuest: boolean) {
  useRepeatingTimer(() => getActions().requestChannelDifference({ chatId }), isGuest ? INTERVAL_MS : undefined, true);
}
