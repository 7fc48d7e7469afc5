import { realSurroundings, type Surroundings } from '../kordex';

type Timers = Pick<Surroundings, 'setTimer'>;

let timers: Timers = realSurroundings;

/** A simulation hands in its own time, in which long absences pass in moments. */
export function setWorkerTimers(newTimers: Timers = realSurroundings) {
  timers = newTimers;
}

/** Runs once after the given time; the result cancels it. */
export const setTimer: Surroundings['setTimer'] = (run, ms) => timers.setTimer(run, ms);
