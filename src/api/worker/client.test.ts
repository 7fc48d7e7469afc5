/*
 * Checks what `invokeRequest` does around a request: whom it tells of an error, when it applies
 * updates from an answer, and which requests are cancelled together. A fake client answers as each
 * test decides, `updates` collects what would reach the page, and `handleUpdate` takes the place
 * of the handler for changes.
 */
import { beforeEach, expect, test, vi } from 'vitest';
import type { AppUpdate } from '../../shared/types';
import { Api, errors, type ParlevoxClient } from '../kordex';
import { abortChatRequests, abortRequestGroup } from './abortControllers';
import { type InvokeOptions, invokeRequest, setAnsweredChangeHandler, setClient } from './client';
import { connectOrigin } from './origin';

const invoke = vi.fn<(...args: unknown[]) => Promise<unknown>>();
const handleUpdate = vi.fn();
let updates: AppUpdate[];

beforeEach(() => {
  // `invoke` isn't reset here, so each test has to set its answer before it sends anything.
  updates = [];
  handleUpdate.mockReset();
  connectOrigin({ postMessage: (message) => void (message.type === 'updates' && updates.push(...message.updates)) });
  // The fake has just `invoke`, the one method of the client that `invokeRequest` calls itself.
  setClient({ invoke } as unknown as ParlevoxClient);
  setAnsweredChangeHandler(handleUpdate);
});

/**
 * The two requests differ in their default: errors of a send are shown, while those of a request
 * named `Get` are not.
 */
const sendMessage = new Api.messages.SendMessage({ peer: new Api.InputPeerSelf(), message: 'Hello', randomId: 1n });
const getHistory = new Api.messages.GetHistory({ peer: new Api.InputPeerSelf() });

test.each([
  ['a send that comes too soon', sendMessage, {}, true],
  ['any other change', new Api.messages.SendVote({ peer: new Api.InputPeerSelf(), msgId: 1, options: [] }), {}, false],
  ['what they have asked for', getHistory, { isAskedFor: true }, false],
])('the user is told if the server refuses %s', async (_, request, options, isSlowMode) => {
  // The fake clock has to be in place before the request fails, because only timers started on it
  // are run below.
  vi.useFakeTimers();
  invoke.mockRejectedValue(new errors.SlowModeWaitError({ capture: 90 }));
  expect(await invokeRequest(request, options)).toBeUndefined();
  await vi.runAllTimersAsync();
  vi.useRealTimers();
  // The words 'A wait of' alone don't make it slow mode. The vote fails with the same message, but
  // isn't a sending request.
  const message = 'A wait of 90 seconds is required before sending another message in this chat';
  expect(updates).toEqual([{ '@type': 'error', error: { message, isSlowMode, hasErrorKey: true } }]);
});

test('a caller can handle an error itself or ignore it, and nobody is told of what loads by itself', async () => {
  invoke.mockRejectedValue(new Error('PEER_ID_INVALID'));
  // The error must reach the caller unchanged. Its message is neither about a file reference nor
  // about a file part, so nothing is repeated.
  await expect(invokeRequest(getHistory, { shouldThrow: true })).rejects.toThrow('PEER_ID_INVALID');
  expect(await invokeRequest(sendMessage, { shouldIgnoreErrors: true })).toBeUndefined();
  expect(await invokeRequest(getHistory)).toBeUndefined();
  expect(updates).toEqual([]);
});

test('updates in an answer are applied before the caller goes on', async () => {
  const answer = new Api.Updates({ updates: [], users: [], chats: [], date: 1, seq: 0 });
  invoke.mockResolvedValue(answer);
  expect(await invokeRequest(sendMessage, { shouldReturnTrue: true })).toBe(true);
  // The last argument is the time just before the request was sent, which differs in each run.
  expect(handleUpdate).toHaveBeenCalledExactlyOnceWith(answer, sendMessage, expect.any(Number));

  await invokeRequest(sendMessage, { shouldIgnoreUpdates: true });
  // The count is still one, so the second answer did not reach the handler.
  expect(handleUpdate).toHaveBeenCalledOnce();
});

test('leaving a thread, a chat or a group cancels only its own requests', async () => {
  async function getSignal(options: InvokeOptions) {
    invoke.mockResolvedValue(undefined);
    await invokeRequest(getHistory, options);
    // The signal is the third argument of `invoke`, after the request and the data centre.
    return invoke.mock.lastCall![2] as AbortSignal;
  }
  const chat = { abortControllerChatId: '-1' };
  // The requests have to run one after another, since `getSignal` reads the most recent call.
  const signals = [
    await getSignal(chat),
    await getSignal({ ...chat, abortControllerThreadId: 5 }),
    await getSignal({ ...chat, abortControllerGroup: 'search' }),
  ];
  const getAborted = () => signals.map(({ aborted }) => aborted);

  // Each step adds one cancelled signal: first the thread, then the chat outside of threads and
  // groups, then the group.
  abortChatRequests({ chatId: '-1', threadId: 5 });
  expect(getAborted()).toEqual([false, true, false]);
  abortChatRequests({ chatId: '-1' });
  expect(getAborted()).toEqual([true, true, false]);
  abortRequestGroup('search');
  expect(getAborted()).toEqual([true, true, true]);
  // A new request in a chat that was cancelled gets a fresh signal and can run.
  expect((await getSignal(chat)).aborted).toBe(false);
});
