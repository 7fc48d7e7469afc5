import { makeSignal, useGetterState } from '../../framework';
import { getDayStartAt } from '../../shared/formats/dateFormats';

/** A timer for the midnight itself would be late by as long as the computer has slept. */
const CHECK_INTERVAL_MS = 60_000;

/** One for all rows, of which there are many. */
const [getToday, setToday] = makeSignal(getDayStartAt(Date.now()));
setInterval(() => setToday(getDayStartAt(Date.now())), CHECK_INTERVAL_MS);

/** For who tells a day or a time by how long ago it was: draws it anew when the next day has begun. */
export function useToday() {
  return useGetterState(getToday, [getToday]);
}
