import type { Messenger } from '../messenger';
import { codeFor } from '../methods/signIn/auth';
import { LARGE_CROWD, seedCrowd } from './crowd';
import { seedSmallWorld } from './smallWorld';

export type WorldSize = 'empty' | 'small' | 'large';

/** Adds people and chats to a new data folder. A folder that was used before stays as it is. */
export function seedWorld(server: Messenger, size: WorldSize): void {
  const { world } = server;
  if (!world.settings.get('seeded')) {
    world.settings.set('seeded', 1);
    if (size !== 'empty') seedSmallWorld(server);
    if (size === 'large') seedCrowd(server, [...world.users.values()][0], LARGE_CROWD);
    for (const [userId] of world.accounts.entries()) world.accounts.changed(userId);
    world.save();
  }
  printAccounts(server);
}

function printAccounts({ world, options }: Messenger): void {
  const accounts = [...world.users.values()].filter(({ phone, isBot }) => phone && !isBot).slice(0, 5);
  if (!accounts.length) return;
  options.log('  Accounts of the local server (any other number signs up; its code is its last five digits):');
  for (const { id, phone, firstName, lastName } of accounts) {
    const hint = world.account(id).password?.hint;
    const password = hint ? `   password: ${hint}` : '';
    options.log(`    +${phone}   code ${codeFor(phone)}   ${firstName} ${lastName}${password}`);
  }
}
