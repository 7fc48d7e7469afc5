import { randomBytes } from 'node:crypto';

/** What the server takes from outside, so that a simulation can run hours in seconds and repeat them. */
export type ServerSurroundings = {
  /** Milliseconds since 1970. */
  now(): number;
  /** Runs once after the given time; the result cancels it. */
  setTimer(run: () => void, ms: number): () => void;
  randomBytes(count: number): Uint8Array;
};

export const realSurroundings: ServerSurroundings = {
  now: () => Date.now(),
  setTimer(run, ms) {
    // What is still to happen must not keep a process alive whose server has been stopped.
    const timer = setTimeout(run, ms).unref();
    return () => clearTimeout(timer);
  },
  randomBytes: (count) => randomBytes(count),
};
