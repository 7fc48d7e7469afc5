import { memoizeByArgs } from '../shared/memoize';

type Options = {
  /** `classic` is for scripts that don't use modules. */
  type?: WorkerType;
  /** Code that runs before a classic script and prepares what the script needs. */
  before?: string;
};

/**
 * Starts a worker under the page's content policy. A worker whose script comes directly from the server would only have
 * the policy in the server's headers, which is often missing. So a script created by the page loads the worker's
 * script. Because of that, relative URLs don't work in workers, which resolve them with `import.meta.url`.
 */
export function startWorker(url: string, { type = 'module', before = '' }: Options = {}) {
  const address = JSON.stringify(new URL(url, self.location.href));
  const script = type === 'module' ? `import ${address}` : `${before};importScripts(${address})`;
  return new Worker(getScriptUrl(script), { type });
}

// The URLs are never revoked, since some browsers still read them after the worker has
// started. There is only one for each kind of worker.
const getScriptUrl = memoizeByArgs((script: string) =>
  URL.createObjectURL(new Blob([script], { type: 'text/javascript' })),
);
