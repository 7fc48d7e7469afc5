/*
 * Adds a user with defaults for what the caller leaves out. The given values are spread last, so
 * they replace the defaults.
 */
import type { Messenger } from '../messenger';
import type { UserRow } from '../world/types';

export const FIRST_ID = 100_000_001n;

export function addUser({ world }: Messenger, values: Partial<UserRow> & { id: bigint }): UserRow {
  return world.users.set(values.id, {
    accessHash: world.randomLong(),
    dcId: 2,
    phone: '',
    firstName: '',
    lastName: '',
    about: '',
    usernames: [],
    photoIds: [],
    lastSeen: world.now(),
    ...values,
  });
}
