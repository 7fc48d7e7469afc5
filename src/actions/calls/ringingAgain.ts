import { callApi } from '../../app/callApi';
import { addBeforeUnloadCallback, safeExec } from '../../framework';
import { addActionHandler, getGlobal } from '../../global';
import { isPhoneCallRinging } from '../../global/selectors';
import type { AppPhoneCall } from '../../shared/types';

const STORAGE_KEY = 'pv-ringing-call';

// Not every server tells a device of a ringing call twice. A page that is reloaded meanwhile therefore remembers it.

addBeforeUnloadCallback(() => {
  const { phoneCall, currentUserId } = getGlobal();
  if (!phoneCall || !isPhoneCallRinging(phoneCall, currentUserId)) return;
  safeExec(() => sessionStorage.setItem(STORAGE_KEY, JSON.stringify(phoneCall)));
});

addActionHandler('sync', async (_global, actions) => {
  const stored = sessionStorage.getItem(STORAGE_KEY);
  if (!stored) return;

  sessionStorage.removeItem(STORAGE_KEY);
  const call = JSON.parse(stored) as AppPhoneCall;
  const isStillRinging = await callApi('receivedCall', { call });
  if (isStillRinging && !getGlobal().phoneCall) actions.apiUpdate({ '@type': 'updatePhoneCall', call });
});
