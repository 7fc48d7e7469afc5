/*
 * Runs `addChatMembers` against a fake client that gives prepared answers in order. A string in
 * the table is the message of a rejected request, and the last column counts the updates queued by
 * reported errors.
 */
import { expect, test, vi } from 'vitest';
import type { AppUpdate } from '../../../../shared/types';
import { Api, type ParlevoxClient } from '../../../kordex';
import { setClient } from '../../client';
import { addChatMembers } from './members';

/**
 * Vitest moves `vi.mock` above the imports, so the array has to be hoisted with it.
 */
const updates = vi.hoisted((): AppUpdate[] => []);
vi.mock('../../updates/queue', () => ({ queueUpdate: (update: AppUpdate) => void updates.push(update) }));

function makeAnswer(refusedIds: bigint[]) {
  const refusals = refusedIds.map((userId) => new Api.UpdateGroupInvitePrivacyForbidden({ userId }));
  return new Api.Updates({ updates: refusals, users: [], chats: [], date: 1_700_000_000, seq: 0 });
}

const users = ['5', '7', '9'].map((id) => ({ id, accessHash: '1' }));

test.each([
  [
    'two of three refuse to be added to a group',
    '-55',
    [makeAnswer([]), makeAnswer([7n]), 'USER_PRIVACY_RESTRICTED'],
    ['7', '9'],
    0,
  ],
  [
    'everybody is in a group, some from before',
    '-55',
    [makeAnswer([]), 'USER_ALREADY_PARTICIPANT', makeAnswer([])],
    [],
    0,
  ],
  ['nobody can be added to a channel', '-1001234567890', ['USER_PRIVACY_RESTRICTED'], ['5', '7', '9'], 0],
  ['the user may not invite', '-1001234567890', ['CHAT_ADMIN_REQUIRED'], undefined, 1],
])('%s', async (_title, id, answers, refusedIds, errorCount) => {
  // The mock keeps this one array for all cases, so it is emptied in place.
  updates.length = 0;
  const invoke = vi.fn();
  // A basic group takes one answer per user, in the order of `users`; a channel takes one for all.
  for (const answer of answers) {
    if (typeof answer === 'string') invoke.mockRejectedValueOnce(new Error(answer));
    else invoke.mockResolvedValueOnce(answer);
  }
  setClient({ invoke } as unknown as ParlevoxClient);
  expect(await addChatMembers({ id }, users)).toEqual(refusedIds);
  expect(updates).toHaveLength(errorCount);
});
