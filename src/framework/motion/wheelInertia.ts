type InertiaOptions = { stability?: number; sensitivity?: number; tolerance?: number; delay?: number };

type LegacyWheelEvent = WheelEvent & { wheelDelta?: number };

/**
 * Tells whether a wheel event comes from the user or from inertia, which continues after the fingers have left a
 * trackpad. Inertia only becomes slower.
 */
export function makeWheelInertiaFilter({
  stability = 8,
  sensitivity = 100,
  tolerance = 1.1,
  delay = 150,
}: InertiaOptions = {}) {
  const makeHistory = () => new Array<number>(stability * 2).fill(0);
  const positiveDeltas = makeHistory();
  const negativeDeltas = makeHistory();
  const times = makeHistory();

  return {
    check(event: LegacyWheelEvent) {
      const delta = event.wheelDelta || -40 * event.deltaY || -40 * event.detail;
      const deltas = delta > 0 ? positiveDeltas : negativeDeltas;
      const isAfterPause = event.timeStamp - times[times.length - 1] >= delay;
      if (isAfterPause) deltas.fill(0);
      pushToHistory(times, event.timeStamp);
      pushToHistory(deltas, delta);
      // A wheel that turns in steps gives equal deltas, which look like inertia below. But inertia has no pauses, so a
      // large turn after a pause is the user's.
      if (isAfterPause && Math.abs(delta) > sensitivity) return true;

      const isQuickRepeat = times[times.length - 2] + delay > event.timeStamp;
      if (isQuickRepeat && deltas[0] === deltas[deltas.length - 1]) return false;

      const olderMean = mean(deltas.slice(0, stability));
      const newerMean = mean(deltas.slice(stability));
      return Math.abs(olderMean) <= Math.abs(newerMean * tolerance) && Math.abs(newerMean) > sensitivity;
    },
  };
}

function pushToHistory(history: number[], value: number) {
  history.shift();
  history.push(value);
}

function mean(values: number[]) {
  return values.reduce((sum, value) => sum + value, 0) / values.length;
}
