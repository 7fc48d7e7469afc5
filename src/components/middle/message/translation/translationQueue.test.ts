/*
 * Queues messages of two chats in one go and checks how they are divided into requests, using fake
 * timers to get past the throttling.
 */
import { expect, test, vi } from 'vitest';
import { getCalls } from '../../../../../test/actions';
import { makeChat, makeGlobal } from '../../../../../test/makers';
import { range } from '../../../../../test/range';
import { setGlobal } from '../../../../global';
import { queueTranslation } from './translationQueue';
import '../../../../actions/messages/content';

vi.mock('../../../../app/callApi', () => import('../../../../../test/actions'));

test('messages that appear together are translated in requests of up to twenty', async () => {
  vi.useFakeTimers();
  const chats = [makeChat({ id: '-1001' }), makeChat({ id: '-1002' })];
  setGlobal(makeGlobal({ chats }));
  for (let id = 1; id <= 45; id++) queueTranslation('-1001', id, 'pl');
  // Message 45 is still waiting, so it isn't added twice.
  queueTranslation('-1001', 45, 'pl');
  queueTranslation('-1002', 7, 'pl');
  await vi.runAllTimersAsync();

  const requests = getCalls('translateText').map(
    ([source]) => 'chat' in source && [source.chat?.id, source.messageIds],
  );
  // The first call sends at once, with only message 1. The other 44 wait and go out as 20, 20 and
  // 4, while the second chat joins the next round.
  expect(requests).toEqual([
    ['-1001', [1]],
    ['-1001', range(2, 21)],
    ['-1002', [7]],
    ['-1001', range(22, 41)],
    ['-1001', range(42, 45)],
  ]);
  vi.useRealTimers();
});
