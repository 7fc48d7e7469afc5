// Imported for its effect, before anything that can fail.
import { isWindowUnfocused, setErrorHandler } from '../../framework';
import { IS_DEBUG } from '../../shared/constants';
import { addMasterRoleCallback } from '../tabs/masterRole';

const GLOBAL_ERROR_ALERT_TEXT = 'Shoot!\nSomething went wrong, please see the error details in Dev Tools Console.';

/** Both say that an observer needs one more frame, which harms nobody. */
const HARMLESS_MESSAGES = [
  'ResizeObserver loop limit exceeded',
  'ResizeObserver loop completed with undelivered notifications.',
];

let isMaster = true;
let deferredAlert: string | undefined;

setErrorHandler(reportError);
window.addEventListener('error', (event) => {
  if (HARMLESS_MESSAGES.includes(event.message)) return;
  event.preventDefault();
  reportError(event.error || event.message);
});
window.addEventListener('unhandledrejection', (event) => {
  event.preventDefault();
  reportError(event.reason);
});

addMasterRoleCallback((isMasterNow) => {
  isMaster = isMasterNow;
});
window.addEventListener('focus', () => {
  if (deferredAlert) window.alert(deferredAlert);
  deferredAlert = undefined;
});

function reportError(error: unknown) {
  console.error(error);
  if (!IS_DEBUG) return;

  const { message, stack } = (error ?? {}) as Partial<Error>;
  const text = `${GLOBAL_ERROR_ALERT_TEXT}\n\n${message || error}\n${stack ?? ''}`;
  // An alert stops the page. In the background that would keep the other tabs waiting for their master.
  if (isMaster && isWindowUnfocused()) deferredAlert = text;
  else window.alert(text);
}
