// Lets tests that run at the same time behave as if each ran alone.
import { vi } from 'vitest';

/** On a busy machine, the usual second can be too short for what a test waits for. */
const PATIENCE_MS = 30_000;

const { waitFor, waitUntil } = vi;
vi.waitFor = (callback, options) => waitFor(callback, withPatience(options));
vi.waitUntil = (callback, options) => waitUntil(callback, withPatience(options));

function withPatience(options: Parameters<typeof waitFor>[1]) {
  return typeof options === 'number' ? options : { timeout: PATIENCE_MS, ...options };
}

// Broadcast channels connect all threads of a process, like the windows of one account. Tests use different accounts,
// so each gets its own channel names.
if (typeof window === 'undefined') {
  const ownNames = crypto.randomUUID();
  globalThis.BroadcastChannel = class extends BroadcastChannel {
    constructor(name: string) {
      super(`${name} ${ownNames}`);
    }
  };
}

if (typeof window !== 'undefined') {
  // The client's page contains this element from the start.
  document.body.appendChild(document.createElement('div')).id = 'portals';

  // Animations stop in windows without the focus. Test files run in several frames, of which only one would have it.
  window.focus();

  // If a test's last step back in the history came after its frame is gone, it would leave the page with all tests. So
  // that page gets extra history entries.
  const { history } = window.top!;
  if (!history.state) {
    for (let step = 1; step <= 10; step++) history.pushState({ step }, '');
  }
}
