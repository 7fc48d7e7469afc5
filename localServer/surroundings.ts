import { randomBytes } from 'node:crypto';

/**
 * Clock, timers and random numbers of the server. Simulations replace them, so that they run hours in seconds and can
 * be repeated.
 */
export type ServerSurroundings = {
  /** Milliseconds since 1970. */
  now(): number;
  /** Runs a function once after the given time. The result cancels it. */
  setTimer(run: () => void, ms: number): () => void;
  randomBytes(count: number): Uint8Array;
};

export const realSurroundings: ServerSurroundings = {
  now: () => Date.now(),
  setTimer(run, ms) {
    // Timers must not keep the process alive after its server has stopped.
    const timer = setTimeout(run, ms).unref();
    return () => clearTimeout(timer);
  },
  randomBytes: (count) => randomBytes(count),
};
