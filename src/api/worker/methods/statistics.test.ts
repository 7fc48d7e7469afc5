/*
 * Checks with a stubbed client that a point's token, time and data centre reach `invoke`, and that
 * a graph error gives no chart.
 */
import { expect, test } from 'vitest';
import { Api, type ParlevoxClient } from '../../kordex';
import { setClient } from '../client';
import { fetchStatisticsAsyncGraph } from './statistics';

test('the details of a point are requested from the data centre of the statistics', async () => {
  const calls: unknown[][] = [];
  const answer = new Api.StatsGraphError({ error: 'Not enough data' });
  // `push` returns the new length, at least 1, so `&&` goes on to `answer`.
  setClient({ invoke: async (...args: unknown[]) => calls.push(args) && answer } as unknown as ParlevoxClient);
  const point = { token: 'zoom', x: 1_700_000_000_000, dcId: 4 };
  expect(await fetchStatisticsAsyncGraph(point)).toBeUndefined();
  const [[request, dcId]] = calls;
  expect(request).toMatchObject({ token: 'zoom', x: 1_700_000_000_000n });
  expect(dcId).toBe(4);
});
