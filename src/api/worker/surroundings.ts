import { realSurroundings, type Surroundings } from '../kordex';

type Timers = Pick<Surroundings, 'setTimer'>;

let timers: Timers = realSurroundings;

/** Simulations set timers of their own, so that long absences pass quickly. */
export function setWorkerTimers(newTimers: Timers = realSurroundings) {
  timers = newTimers;
}

/** Runs the function once after the given time. Returns a function that cancels it. */
export const setTimer: Surroundings['setTimer'] = (run, ms) => timers.setTimer(run, ms);
