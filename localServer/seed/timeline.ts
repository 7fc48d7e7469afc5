/**
 * Runs planned events in the order of their dates, so that ids rise with the dates. The events can be added in any
 * order.
 */
export class Timeline {
  private events: { date: number; run: (date: number) => void }[] = [];

  at(date: number, run: (date: number) => void): void {
    this.events.push({ date, run });
  }

  /** Adds `count` events. The last one is at `lastDate`, and `pauseAfter` gives the seconds between them. */
  before(
    lastDate: number,
    count: number,
    pauseAfter: (index: number) => number,
    run: (index: number, date: number) => void,
  ) {
    let date = lastDate;
    for (let i = count - 1; i >= 0; i--) {
      this.at(date, (when) => run(i, when));
      date -= pauseAfter(i - 1);
    }
  }

  play(): void {
    for (const { date, run } of this.events.sort((a, b) => a.date - b.date)) run(date);
  }
}
