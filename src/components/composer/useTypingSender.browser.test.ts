/*
 * Checks how typing reports are throttled, with a handler that records each `sendMessageAction`.
 * Only the interval functions are faked, so `vi.waitFor` can still wait in real time.
 */
import { afterEach, expect, test, vi } from 'vitest';
import { renderHook } from '../../../test/renderHook';
import { addActionHandler, getActions } from '../../global';
import { useTypingSender } from './useTypingSender';

const send = vi.fn();
addActionHandler('sendMessageAction', (_global, _actions, payload) => send(payload));

afterEach(() => vi.useRealTimers());

test('typing is reported at once, then at intervals, and not after it has ended', async () => {
  vi.useFakeTimers({ toFake: ['setInterval', 'clearInterval'] });
  let isOver = false;
  const hook = renderHook(({ threadId }: { threadId?: number }) => useTypingSender('1', threadId, () => isOver), {});
  // Sends nothing, as there is no `threadId` yet.
  hook.result({ type: 'typing' });
  hook.rerender({ threadId: -1 });
  for (let count = 0; count < 20; count++) hook.result({ type: 'typing' });
  await vi.waitFor(() =>
    expect(send).toHaveBeenCalledExactlyOnceWith({ chatId: '1', threadId: -1, action: { type: 'typing' } }),
  );

  // The rest of the twenty calls leave a single delayed report.
  vi.advanceTimersByTime(9000);
  await vi.waitFor(() => expect(send).toHaveBeenCalledTimes(2));

  hook.result({ type: 'typing' });
  hook.result({ type: 'typing' });
  // The first of these two calls went out at once; the second is still waiting and must be
  // dropped.
  isOver = true;
  vi.advanceTimersByTime(9000);
  const next = { chatId: '2', threadId: -1, action: { type: 'typing' } } as const;
  // Gives a wrongly kept report time to show: three reports and this one make four.
  getActions().sendMessageAction(next);
  await vi.waitFor(() => expect(send).toHaveBeenLastCalledWith(next));
  expect(send).toHaveBeenCalledTimes(4);
});
