import type { ServerSurroundings } from './surroundings';

/** The server's time. Tests shift it to see whether clients follow. */
export class ServerClock {
  private shiftMs = 0;

  constructor(private surroundings: Pick<ServerSurroundings, 'now'>) {}

  now(): number {
    return this.surroundings.now() + this.shiftMs;
  }

  seconds(): number {
    return Math.floor(this.now() / 1000);
  }

  shift(seconds: number): void {
    this.shiftMs += seconds * 1000;
  }
}
