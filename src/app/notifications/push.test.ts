/*
 * Follows one browser through the life of its push subscription: no server key, first
 * registration, renewal, and two ways of being turned off. The steps build on each other, since
 * the subscription, the global state, the clock and the counts of API calls carry over, so their
 * order matters.
 */
import { expect, test, vi } from 'vitest';
import { answerCalls, getCalls } from '../../../test/actions';
import { makeGlobal } from '../../../test/makers';
import { getActions, getGlobal, setGlobal } from '../../global';
import { replaceSettings } from '../../global/reducers';
import { subscribeToPush } from '.';
import '../../actions/settings/notifications';

vi.mock('../callApi', () => import('../../../test/actions'));
vi.mock('../../framework', async (load) => ({ ...(await load<object>()), SERVICE_WORKER_AVAILABLE: true }));

const HOUR_MS = 3_600_000;

test('the browser is registered every twelve hours, and unregistered if the user disables push messages', async () => {
  // The fake clock also drives `Date.now()`, by which the age of a registration is measured.
  vi.useFakeTimers();
  // Stands for what the browser remembers: `subscribe` sets it and `unsubscribe` clears it.
  let subscription: object | null = null;
  const pushManager = {
    getSubscription: async () => subscription,
    async subscribe({ applicationServerKey }: PushSubscriptionOptionsInit) {
      expect(applicationServerKey).toBe('key');
      subscription = {
        toJSON: () => ({ endpoint: 'https://push.example/1', expirationTime: null, keys: { auth: 'a' } }),
        async unsubscribe() {
          subscription = null;
        },
      };
      return subscription;
    },
  };
  const registration = { pushManager };
  vi.stubGlobal('navigator', {
    serviceWorker: { ready: Promise.resolve(registration), getRegistration: async () => registration },
  });
  vi.stubGlobal('window', globalThis);
  vi.stubGlobal('PushManager', class {});
  vi.stubGlobal('Notification', { permission: 'granted' });
  vi.stubGlobal(
    'ServiceWorkerRegistration',
    class {
      showNotification() {}
    },
  );
  answerCalls({ registerDevice: async () => true });
  setGlobal(replaceSettings(makeGlobal(), { hasPushNotifications: false }));

  // Without a key, only the permission for notifications of the page is requested, and push stays
  // off.
  vi.stubGlobal('__SERVER_PROFILE__', {});
  await subscribeToPush();
  expect(subscription).toBeNull();
  expect(getGlobal().settings.byKey).toMatchObject({ hasWebNotifications: true, hasPushNotifications: false });

  vi.stubGlobal('__SERVER_PROFILE__', { pushKey: 'key' });
  const setPush = (hasPushNotifications: boolean) =>
    getActions().updateWebNotificationSettings({ hasPushNotifications });
  setPush(true);
  await vi.waitFor(() =>
    expect(getGlobal().push?.deviceToken).toBe('{"endpoint":"https://push.example/1","keys":{"auth":"a"}}'),
  );

  vi.advanceTimersByTime(11 * HOUR_MS);
  await subscribeToPush();
  expect(getCalls('registerDevice')).toHaveLength(1);

  // Now 13 hours have passed, more than the limit of 12, so the old subscription is dropped and a
  // new one registered.
  vi.advanceTimersByTime(2 * HOUR_MS);
  await subscribeToPush();
  expect(getCalls('registerDevice')).toHaveLength(2);

  setPush(false);
  // One call comes from the renewal and one from this change. The stored token and that of the
  // subscription are equal, so each drop makes a single call.
  await vi.waitFor(() => expect(getCalls('unregisterDevice')).toHaveLength(2));
  expect([getGlobal().push, subscription]).toEqual([undefined, null]);

  // The user changes the setting again while the browser shows its permission question
  setPush(true);
  setPush(false);
  // The device is still registered a third time, but `subscribeToPush` then reads the setting
  // again and drops the subscription.
  await vi.waitFor(() => expect(getCalls('registerDevice')).toHaveLength(3));
  expect(getGlobal().settings.byKey.hasPushNotifications).toBe(false);
  expect([getGlobal().push, subscription]).toEqual([undefined, null]);
});
