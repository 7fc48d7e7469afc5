/**
 * Forwards calls by name to a worker and settles each promise with its answer; calls must not
 * overlap, since each one replaces the message handler.
 */
const worker = new Worker(new URL('./worker.tsx', import.meta.url), { type: 'module' });

/** Calls a function of the worker. */
function ask(name: string, ...args: unknown[]): Promise<unknown> {
  return new Promise((resolve, reject) => {
    worker.onmessage = ({ data: { result, error } }) => (error ? reject(new Error(error)) : resolve(result));
    worker.postMessage({ name, args });
  });
}

Object.assign(globalThis, { ask });
