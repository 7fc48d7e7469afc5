import { makeSignal, useGetterState } from '../../framework';
import { getDayStartAt } from '../../shared/formats/dateFormats';

/** A single timer for midnight would be late if the computer was asleep in between. */
const CHECK_INTERVAL_MS = 60_000;

/** A shared signal, because many rows use it. */
const [getToday, setToday] = makeSignal(getDayStartAt(Date.now()));
const checkDay = () => setToday(getDayStartAt(Date.now()));
setInterval(checkDay, CHECK_INTERVAL_MS);
// The computer may have slept until another day, or until another time zone.
window.addEventListener('focus', checkDay);
document.addEventListener('visibilitychange', checkDay);

/**
 * Renders the component again at the start of a new day, and when the time zone changes. For components that show dates
 * such as "today", or times that stay in sight.
 */
export function useToday() {
  return useGetterState(getToday, [getToday]);
}
