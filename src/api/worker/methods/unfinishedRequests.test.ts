/*
 * Tests how often invokeUntilFinished repeats a request, with a stub client whose answers come
 * from the table.
 */
import { expect, test, vi } from 'vitest';
import { Api, type ParlevoxClient } from '../../kordex';
import { setClient } from '../client';
import { invokeUntilFinished } from './unfinishedRequests';

test.each([
  ['until the server has nothing left to do', [5, 2, 0], 3, true],
  ['no further than the first failure', [5, undefined, 0], 2, undefined],
])('a request is repeated %s', async (_title, offsets, requests, expected) => {
  vi.spyOn(console, 'error').mockImplementation(() => undefined);
  const invoke = vi.fn(async () => {
    // A call is recorded before this body runs, so the first one reads index 0.
    const offset = offsets[invoke.mock.calls.length - 1];
    // For [5, undefined, 0], the second call fails, and the final 0 is never reached.
    if (offset === undefined) throw new Error('PEER_ID_INVALID');
    return new Api.messages.AffectedHistory({ pts: 1, ptsCount: 1, offset });
  });
  setClient({ invoke } as unknown as ParlevoxClient);
  const request = new Api.messages.DeleteHistory({ peer: new Api.InputPeerSelf() });
  expect(await invokeUntilFinished(request)).toBe(expected);
  expect(invoke).toHaveBeenCalledTimes(requests);
});
