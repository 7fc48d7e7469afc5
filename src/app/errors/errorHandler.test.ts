import { beforeEach, expect, test, vi } from 'vitest';
import { announceMasterRole } from '../tabs/masterRole';

/**
 * Mock factories run before the other code, so the object they use has to be hoisted too.
 */
const page = vi.hoisted(() => Object.assign(new EventTarget(), { alert: vi.fn(), isUnfocused: false }));
vi.mock('../../framework', () => ({ isWindowUnfocused: () => page.isUnfocused, setErrorHandler: () => {} }));
vi.stubGlobal('window', page);
// The handler adds its listeners to window while loading, so the import has to follow the stub.
await import('./errorHandler');

const consoleError = vi.spyOn(console, 'error').mockImplementation(() => {});
beforeEach(() => {
  vi.clearAllMocks();
  page.isUnfocused = false;
});

function fail(type: 'error' | 'unhandledrejection', details: object) {
  // preventDefault has no effect on an event that isn't cancelable.
  const event = Object.assign(new Event(type, { cancelable: true }), details);
  page.dispatchEvent(event);
  return event;
}

test('every uncaught error is logged once and shown to developers', () => {
  const error = new Error('broken');
  expect(fail('error', { message: 'Uncaught broken', error }).defaultPrevented).toBe(true);
  fail('unhandledrejection', { reason: { message: 'from a worker' } });
  expect(consoleError.mock.calls).toEqual([[error], [{ message: 'from a worker' }]]);
  expect(page.alert).toHaveBeenNthCalledWith(1, expect.stringContaining('\n\nbroken\nError: broken'));
  expect(page.alert).toHaveBeenNthCalledWith(2, expect.stringContaining('\n\nfrom a worker\n'));
});

test('harmless errors of observers are not shown', () => {
  fail('error', { message: 'ResizeObserver loop completed with undelivered notifications.' });
  expect(consoleError).not.toHaveBeenCalled();
  expect(page.alert).not.toHaveBeenCalled();
});

test('a master in the background shows its last error when it gets the focus, other tabs at once', () => {
  page.isUnfocused = true;
  fail('error', { error: new Error('first') });
  // Replaces the first text, since only one alert is kept.
  fail('error', { error: new Error('second') });
  expect(page.alert).not.toHaveBeenCalled();
  page.dispatchEvent(new Event('focus'));
  // The first focus cleared the alert, so this one shows nothing.
  page.dispatchEvent(new Event('focus'));
  expect(page.alert).toHaveBeenCalledExactlyOnceWith(expect.stringContaining('second'));

  announceMasterRole(false);
  fail('error', { error: new Error('third') });
  expect(page.alert).toHaveBeenCalledTimes(2);
});
