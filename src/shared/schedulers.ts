/** Takes a callback and runs it later, for example in the next frame or at the end of the tick. */
export type Scheduler = (callback: NoneToVoid) => void;
export type NoneToVoid = () => void;

/**
 * Groups calls that follow each other in less than `ms`. With both flags
 * set, a single call runs twice: at once, and again after the pause.
 */
export function debounce<Args extends unknown[]>(
  fn: (...args: Args) => unknown,
  ms: number,
  shouldRunFirst = true,
  shouldRunLast = true,
): (...args: Args) => void {
  let timer: ReturnType<typeof setTimeout> | undefined;

  return (...args) => {
    if (timer !== undefined) {
      clearTimeout(timer);
    } else if (shouldRunFirst) {
      fn(...args);
    }

    const currentTimer = setTimeout(() => {
      try {
        if (shouldRunLast) fn(...args);
      } finally {
        // `fn` may have called the debounced function again, which has started a new timer.
        if (timer === currentTimer) timer = undefined;
      }
    }, ms);
    timer = currentTimer;
  };
}

/** Runs at most once per `ms`, with the latest arguments. The last call is never lost. */
export function throttle<Args extends unknown[]>(
  fn: (...args: Args) => unknown,
  ms: number,
  shouldRunFirst = true,
): (...args: Args) => void {
  let interval: ReturnType<typeof setInterval> | undefined;
  let pendingArgs: Args | undefined;

  function runPending() {
    const args = pendingArgs!;
    pendingArgs = undefined;
    fn(...args);
  }

  return (...args) => {
    pendingArgs = args;
    if (interval !== undefined) return;

    interval = setInterval(() => {
      if (pendingArgs) {
        runPending();
      } else {
        clearInterval(interval);
        interval = undefined;
      }
    }, ms);

    if (shouldRunFirst) runPending();
  };
}

/** Runs once per tick of the scheduler, with the arguments of the latest call. */
export function throttleWith<Args extends unknown[]>(
  scheduler: Scheduler,
  fn: (...args: Args) => unknown,
): (...args: Args) => void {
  let latestArgs: Args | undefined;

  return (...args) => {
    const isScheduled = latestArgs !== undefined;
    latestArgs = args;
    if (isScheduled) return;

    scheduler(() => {
      const currentArgs = latestArgs!;
      latestArgs = undefined;
      fn(...currentArgs);
    });
  };
}

export function throttleToTickEnd<Args extends unknown[]>(fn: (...args: Args) => unknown) {
  return throttleWith(scheduleAtTickEnd, fn);
}

/** Runs the callback after the code that is running now has returned. */
export function scheduleAtTickEnd(callback: NoneToVoid) {
  queueMicrotask(callback);
}

export function sleep(ms: number) {
  return new Promise<void>((resolve) => {
    setTimeout(resolve, ms);
  });
}

// Two frames, in which the composer is cleared and the message list is laid out.
const PAUSE_BEFORE_SEND_MS = 35;

/** Lets the page finish its current update before a message is sent. */
export function pauseBeforeSend() {
  return sleep(PAUSE_BEFORE_SEND_MS);
}

/** A promise that is resolved or rejected by calling its methods. */
export class ExposedPromise<Value = void> {
  readonly promise: Promise<Value>;

  resolve!: (value: Value | PromiseLike<Value>) => void;

  reject!: (reason?: unknown) => void;

  constructor() {
    this.promise = new Promise<Value>((resolve, reject) => {
      this.resolve = resolve;
      this.reject = reject;
    });
  }

  static resolved(): ExposedPromise;
  static resolved<Value>(value: Value): ExposedPromise<Value>;
  static resolved<Value>(value?: Value) {
    const exposed = new ExposedPromise<Value | undefined>();
    exposed.resolve(value);
    return exposed;
  }
}
