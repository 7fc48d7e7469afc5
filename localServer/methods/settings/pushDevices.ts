import { Api } from '../../schema';
import type { On } from '../registry';

/** The server accepts devices for push notifications, but sends none, since it can't reach a push service. */
export function addPushDeviceMethods(on: On): void {
  on(Api.account.RegisterDevice, () => true);

  on(Api.account.UnregisterDevice, () => true);
}
