import { useRepeatingTimer } from '../../../framework';
import { getActions } from '../../../global';

const INTERVAL_MS = 3000;

/** Polls the news of a channel or group that the user hasn't joined, since servers only send them to members. */
export function useGuestNews(chatId: string, isGuest: boolean) {
  useRepeatingTimer(() => getActions().requestChannelDifference({ chatId }), isGuest ? INTERVAL_MS : undefined, true);
}
