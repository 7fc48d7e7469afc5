import { makeSignal, useGetterState } from '../../framework';
import { getDayStartAt } from '../../shared/formats/dateFormats';

/** A single timer for midnight would be late if the computer was asleep in between. */
const CHECK_INTERVAL_MS = 60_000;

/** A shared signal, because many rows use it. */
const [getToday, setToday] = makeSignal(getDayStartAt(Date.now()));
setInterval(() => setToday(getDayStartAt(Date.now())), CHECK_INTERVAL_MS);

/** Renders the component again at the start of a new day. For components that show dates such as "today". */
export function useToday() {
  return useGetterState(getToday, [getToday]);
}
