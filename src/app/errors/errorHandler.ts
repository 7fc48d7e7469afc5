// Has to be imported before all modules that can throw errors.
import { isWindowUnfocused, setErrorHandler } from '../../framework';
import { IS_DEBUG } from '../../shared/constants';
import { addMasterRoleCallback } from '../tabs/masterRole';

const GLOBAL_ERROR_ALERT_TEXT = 'Shoot!\nSomething went wrong, please see the error details in Dev Tools Console.';

/** These messages only mean that an observer needs another frame. */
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
  // An alert blocks the page. In the background, the other tabs would get no answer from their master.
  if (isMaster && isWindowUnfocused()) deferredAlert = text;
  else window.alert(text);
}
