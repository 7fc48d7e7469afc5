/*
 * Fills the world of a local server the first time its data folder is used, and then prints the
 * accounts that can sign in. The stored setting `seeded` keeps the two apart: people and chats are
 * added once, after which the accounts are reported as changed and the world is saved. The list is
 * read from the world at each call, so it also shows data of an earlier run.
 */
import type { Messenger } from '../messenger';
import { codeFor } from '../methods/signIn/auth';
import { LARGE_CROWD, seedCrowd } from './crowd';
import { SAMPLE_PASSWORD } from './people';
import { seedSmallWorld } from './smallWorld';

export type WorldSize = 'empty' | 'small' | 'large';

/** Adds people and chats to a new data folder. A folder that was used before stays as it is. */
export function seedWorld(server: Messenger, size: WorldSize): void {
  const { world } = server;
  if (!world.settings.get('seeded')) {
    // An empty world is marked too, so a later start with another size adds nothing to it.
    world.settings.set('seeded', 1);
    if (size !== 'empty') seedSmallWorld(server);
    // The crowd is built around the first user in the map, so the small world has to be there
    // already.
    if (size === 'large') seedCrowd(server, [...world.users.values()][0], LARGE_CROWD);
    for (const [userId] of world.accounts.entries()) world.accounts.changed(userId);
    world.save();
  }
  printAccounts(server);
}

function printAccounts({ world, options }: Messenger): void {
  const accounts = [...world.users.values()].filter(({ phone, isBot }) => phone && !isBot).slice(0, 5);
  if (!accounts.length) return;
  options.log('  Accounts of the local server:');
  for (const { id, phone, firstName, lastName, usernames } of accounts) {
    const names = [`${firstName} ${lastName}`, ...usernames.slice(0, 1).map(({ name }) => `@${name}`)].join(', ');
    const { password } = world.account(id);
    // The account keeps a verifier instead of the password itself, so the hint has to tell which
    // text to print.
    const hasSamplePassword = password?.hint === SAMPLE_PASSWORD.hint;
    const more = password
      ? `   password: ${hasSamplePassword ? SAMPLE_PASSWORD.text : 'the one that you have set'}`
      : '';
    options.log(`    +${phone}   code ${codeFor(phone)}   ${names}${more}`);
  }
  options.log(
    '  Any other number signs up. Its code is its last five digits, and it finds these people by their @names.',
  );
}
