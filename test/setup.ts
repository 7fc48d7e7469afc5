// Lets tests that run side by side behave as each does alone.
import { vi } from 'vitest';

/** What a test waits for comes at once on a free machine; on a busy one the usual second is over before it does. */
const PATIENCE_MS = 30_000;

const { waitFor, waitUntil } = vi;
vi.waitFor = (callback, options) => waitFor(callback, withPatience(options));
vi.waitUntil = (callback, options) => waitUntil(callback, withPatience(options));

function withPatience(options: Parameters<typeof waitFor>[1]) {
  return typeof options === 'number' ? options : { timeout: PATIENCE_MS, ...options };
}

// Threads of one process hear each other's channels, as windows of one account do. These belong to different accounts.
if (typeof window === 'undefined') {
  const ownNames = crypto.randomUUID();
  globalThis.BroadcastChannel = class extends BroadcastChannel {
    constructor(name: string) {
      super(`${name} ${ownNames}`);
    }
  };
}

if (typeof window !== 'undefined') {
  // The client's page has it from the start.
  document.body.appendChild(document.createElement('div')).id = 'portals';

  // Animations rest in a window without the focus, which only one of several frames would get by itself.
  window.focus();

  // A step back that comes when the test's frame has gone would lead the page around it away, and all its tests with it.
  const { history } = window.top!;
  if (!history.state) {
    for (let step = 1; step <= 10; step++) history.pushState({ step }, '');
  }
}
