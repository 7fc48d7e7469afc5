import { Api } from '../../schema';
import type { On } from '../registry';

/** This server reaches no push service. */
export function addPushDeviceMethods(on: On): void {
  on(Api.account.RegisterDevice, () => true);

  on(Api.account.UnregisterDevice, () => true);
}
