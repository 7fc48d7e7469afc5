import type { ServerSurroundings } from './surroundings';

/** The time that clients are told. Tests shift it to see them follow. */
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
