import { memoizeByArgs } from '../shared/memoize';

type Options = {
  /** `classic` for scripts that know no imports. */
  type?: WorkerType;
  /** A piece of script that runs before a classic one, for what that wants to find. */
  before?: string;
};

/**
 * All workers start here. One whose script comes from the server is bound only by the content policy that the server
 * sends along, and few send any. So a script of the page's own hands the page's policy on, and loads the other one.
 * In a worker relative addresses then mean nothing: it resolves them by `import.meta.url`.
 */
export function startWorker(url: string, { type = 'module', before = '' }: Options = {}) {
  const address = JSON.stringify(new URL(url, self.location.href));
  const script = type === 'module' ? `import ${address}` : `${before};importScripts(${address})`;
  return new Worker(getScriptUrl(script), { type });
}

// Kept, since some browsers still read it after the worker has begun. There are as many as there are kinds of workers.
const getScriptUrl = memoizeByArgs((script: string) =>
  URL.createObjectURL(new Blob([script], { type: 'text/javascript' })),
);
