/** Calls `end` once this process is asked to end, or npm is, which doesn't pass that on. */
export function whenToEnd(end) {
  for (const signal of ['SIGINT', 'SIGTERM']) process.once(signal, end);
  if (!process.env.npm_lifecycle_event) return;

  const { ppid } = process;
  const timer = setInterval(() => {
    if (process.ppid === ppid) return;
    clearInterval(timer);
    end();
  }, 1000);
  timer.unref();
}
