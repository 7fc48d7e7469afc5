/*
 * Puts simulated time and seeded randomness behind the usual globals. A timer's handle is the
 * function that cancels it, so setting and clearing must be stubbed together.
 */
import { vi } from 'vitest';
import type { SeededRandom, SimulatedTime } from './simulation/simulatedTime';

type Cancel = () => void;

/**
 * Replaces the clock, timers and random numbers of the platform with those of a simulation, until all stubs are
 * removed.
 */
export function stubPlatform({ now, setTimer }: SimulatedTime, random: SeededRandom) {
  const setInterval = (run: () => void, ms: number): Cancel => {
    let cancel: Cancel;
    const repeat = () => {
      cancel = setTimer(() => {
        // The next timer is set before `run`, so that `run` can cancel the interval from inside.
        repeat();
        run();
      }, ms);
    };
    repeat();
    // Reads `cancel` late, as each round replaces it.
    return () => cancel();
  };
  const clear = (cancel?: Cancel) => cancel?.();
  vi.stubGlobal('setTimeout', setTimer);
  vi.stubGlobal('clearTimeout', clear);
  vi.stubGlobal('setInterval', setInterval);
  vi.stubGlobal('clearInterval', clear);
  vi.spyOn(Date, 'now').mockImplementation(now);
  vi.spyOn(crypto, 'getRandomValues').mockImplementation((array) => {
    const { buffer, byteOffset, byteLength } = array as unknown as Uint8Array;
    // Fills just the part of the buffer that the array covers.
    new Uint8Array(buffer, byteOffset, byteLength).set(random.bytes(byteLength));
    return array;
  });
}
