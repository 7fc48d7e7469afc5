import { serverNowSeconds } from '../../shared/serverTime';
import { abortRequestGroup } from './abortControllers';

// Without a connection, a change reaches the server late. The user may have made a newer one on another device in the
// meantime, which must not be undone.

/** The options for requests that `sendUnlessNewer` sends. */
export const LATE_CHANGE_OPTIONS = { abortControllerGroup: 'lateChanges' } as const;

const LATE_FROM_S = 10;

let isConnected = true;
let breakCount = 0;

export const isOffline = () => !isConnected;

/** When the connection breaks, changes on their way are stopped. Otherwise, they would leave again without a check. */
export function followConnection(isNowConnected: boolean) {
  isConnected = isNowConnected;
  if (isConnected) return;
  breakCount++;
  abortRequestGroup(LATE_CHANGE_OPTIONS.abortControllerGroup);
}

/** Sends a change of the given time, in seconds. If it's late, `hasNewer` first asks the server for a newer one. */
export async function sendUnlessNewer<Answer>(
  date: number,
  hasNewer: () => Promise<boolean>,
  send: () => Promise<Answer>,
): Promise<Answer | undefined> {
  for (let wasStopped = false; ; wasStopped = true) {
    const isLate = wasStopped || !isConnected || serverNowSeconds() - date > LATE_FROM_S;
    if (isLate && (await hasNewer())) return undefined;
    const formerCount = breakCount;
    try {
      const answer = await send();
      if (answer || breakCount === formerCount) return answer;
    } catch (error) {
      if (breakCount === formerCount) throw error;
    }
  }
}
