/** Lets the past happen in its order, whatever the order in which it is told: ids rise with the dates. */
export class Timeline {
  private events: { date: number; run: (date: number) => void }[] = [];

  at(date: number, run: (date: number) => void): void {
    this.events.push({ date, run });
  }

  /** Spreads events before the last one, each with its own pause after it. */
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
