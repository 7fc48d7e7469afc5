/*
 * Checks single situations of the updates manager: gaps, overtaken updates, differences, failures
 * and sign-outs. Each test starts with the common box and one channel at place 10 and the
 * containers at 5. It feeds updates in, lets simulated time pass and looks at two records: what
 * the mocked queue got and which requests were sent. The answers are prepared for each kind of
 * request and used up in order.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { makeProtocolChannel } from '../../../../test/protocolObjects';
import { SimulatedTime } from '../../../../test/simulation/simulatedTime';
import type { AppUpdate } from '../../../shared/types';
import { Api, type TlRequest, UpdateConnectionState } from '../../kordex';
import type { invokeRequest } from '../client';
import { addEntitiesToLocalDb, localDb, refillLocalDb } from '../localDb';
import { setWorkerTimers } from '../surroundings';
import {
  checkChannelPts,
  checkCommonBoxState,
  handleClientUpdate,
  processAnswer,
  processUpdate,
  resetUpdatesManager,
  startUpdatesManager,
} from './manager';

const queueUpdate = vi.hoisted(() => vi.fn<(update: AppUpdate) => void>());
vi.mock('./queue', () => ({ queueUpdate }));

/**
 * Its chat id is '-1001234567890', which the tests use as the key for the channel's place.
 */
const CHANNEL_ID = 1234567890n;
const peerId = new Api.PeerUser({ userId: 42n });
const channelPeerId = new Api.PeerChannel({ channelId: CHANNEL_ID });

let time: SimulatedTime;
/**
 * The server's next answers for each kind of request. They are functions, so
 * that a test can let updates arrive meanwhile.
 */
let answers: Partial<Record<string, (() => unknown)[]>>;
let requests: TlRequest[];

/**
 * The default `seq` is the one that `start` leaves behind, so the next container in order has 6.
 */
const stateAt = (pts: number, seq = 5) => new Api.updates.State({ pts, qts: 3, date: 1000, seq });
const message = (id: number, peer: Api.TypePeer = peerId) =>
  new Api.Message({ id, peerId: peer, date: 1000, message: 'Hello' });
/**
 * The id equals `pts`, so the ids told to the page show which places were processed, and in which
 * order.
 */
const newMessage = (pts: number, ptsCount = 1) => new Api.UpdateNewMessage({ message: message(pts), pts, ptsCount });
const newPost = (pts: number) =>
  new Api.UpdateNewChannelMessage({ message: message(pts, channelPeerId), pts, ptsCount: 1 });
/**
 * A `seq` of 0 gives the container no place in the sequence.
 */
const container = (seq: number, ...updates: Api.TypeUpdate[]) =>
  new Api.Updates({ updates, users: [], chats: [], date: 1001, seq });
const contentsOf = (...newMessages: Api.TypeMessage[]) => ({ newMessages, otherUpdates: [], users: [], chats: [] });

const told = () => queueUpdate.mock.calls.map(([update]) => update);
const toldIds = () => told().flatMap((update) => (update['@type'] === 'newMessage' ? update.id : []));
const toldNames = () => told().map((update) => update['@type']);

// The channel is stored before the start, and its place is set after it, when the manager is
// running.
beforeEach(async () => {
  time = new SimulatedTime();
  setWorkerTimers(time);
  answers = {};
  requests = [];
  addEntitiesToLocalDb([makeProtocolChannel({ id: CHANNEL_ID })]);
  await start();
  checkChannelPts('-1001234567890', 10);
});
// The manager and `localDb` keep their state in modules, so it would leak into the next test.
afterEach(() => {
  resetUpdatesManager();
  setWorkerTimers();
  refillLocalDb();
});

/** Starts when the server's sequence is at 10 and no updates are missing. */
async function start() {
  answers['updates.GetState'] = [() => stateAt(10)];
  answers['updates.GetDifference'] = [() => new Api.updates.DifferenceEmpty({ date: 1000, seq: 5 })];
  await startUpdatesManager((async (request: TlRequest, { shouldThrow }: { shouldThrow?: boolean } = {}) => {
    requests.push(request);
    // Takes the next prepared answer. If none is left, the request yields undefined, like a failed
    // one.
    const answer = await answers[request.className]?.shift()?.();
    // Errors are thrown only for requests that ask for it with `shouldThrow`.
    if (answer instanceof Error && shouldThrow) throw answer;
    return answer;
  }) as typeof invokeRequest);
  await time.pass(1000);
  // What was told and requested during the start is forgotten, so the tests see only their own
  // effects.
  queueUpdate.mockReset();
  requests = [];
}

// Each row has the updates, the ids told at once and the request that follows after the wait, if
// any. Starting at 10, `newMessage(13, 3)` fills places 11 to 13 and leaves no gap, while
// `newMessage(13)` lacks 11 and 12.
test.each([
  ['an update that was overtaken closes the gap', [newMessage(12), newMessage(11)], [11, 12], 'GetDifference'],
  ['a lone update behind a gap waits', [newMessage(13)], [], 'GetDifference'],
  ['what was seen is dropped', [newMessage(10), newMessage(11), newMessage(11)], [11], undefined],
  ['several changes can share one place', [newMessage(13, 3)], [13], undefined],
  ['a post that was overtaken needs no request', [newPost(12), newPost(11)], [11, 12], undefined],
  ['a lone post behind a gap waits', [newPost(13)], [], 'GetChannelDifference'],
  ['containers wait for each other', [container(7, newMessage(12)), container(6, newMessage(11))], [11, 12], undefined],
  ['a container without a place never waits', [container(0, newMessage(11)), container(6)], [11], undefined],
])('%s', async (_, updates, ids, requestName) => {
  for (const update of updates) processUpdate(update);
  expect(toldIds()).toEqual(ids);
  // The wait for a gap is 500 ms, so one millisecond earlier there must be no request yet.
  await time.pass(499);
  expect(requests).toEqual([]);
  await time.pass(1);
  // In rows without a request name, this expects that the list is empty.
  expect(requests[0]?.className).toBe(requestName && `updates.${requestName}`);
});

test('updates that arrive while missing ones are loaded are processed after those', async () => {
  answers['updates.GetChannelDifference'] = [
    () => {
      // Arrives while the request is under way. It must wait until 13 is reached and then fits
      // without another request.
      processUpdate(newPost(14));
      const messages = [11, 12, 13].map((id) => message(id, channelPeerId));
      return new Api.updates.ChannelDifference({ ...contentsOf(...messages), final: true, pts: 13 });
    },
  ];
  processUpdate(newPost(13));
  await time.pass(1000);
  expect(toldIds()).toEqual([11, 12, 13, 14]);
  expect(requests).toHaveLength(1);
});

test('the page requests the unread count where messages follow what was read on another device', async () => {
  // In the private chat, message 12 follows the last read one. In the channel, the count belongs
  // to place 10, before the post at 11. Neither count of 0 can be relied on.
  const read = { maxId: 11, stillUnreadCount: 0 };
  const peer = new Api.PeerUser({ userId: 1n });
  const readHere = new Api.UpdateReadHistoryInbox({ ...read, peer, pts: 12, ptsCount: 1 });
  const contents = { ...contentsOf(message(11, peer), message(12, peer)), otherUpdates: [readHere] };
  answers['updates.GetDifference'] = [() => new Api.updates.Difference({ ...contents, state: stateAt(13) })];
  processUpdate(new UpdateConnectionState('connected'));
  processUpdate(newPost(11));
  processUpdate(new Api.UpdateReadChannelInbox({ ...read, channelId: CHANNEL_ID, pts: 10 }));
  await time.pass(1000);
  const recounts = told().filter((update) => update['@type'] === 'requestChatUpdate');
  expect(recounts.map(({ id }) => id).sort()).toEqual(['-1001234567890', '1']);
});

test('a post is processed although it arrived before the place of its channel was known', async () => {
  // Zero stands for a place that isn't known.
  localDb.channelPtsById['-1001234567890'] = 0;
  answers['updates.GetChannelDifference'] = [
    () => {
      const messages = [11, 12].map((id) => message(id, channelPeerId));
      return new Api.updates.ChannelDifference({ ...contentsOf(...messages), final: true, pts: 12 });
    },
  ];
  processUpdate(newPost(11));
  await time.pass(1000);
  checkChannelPts('-1001234567890', 12);
  await time.pass(1000);
  // The request has to start at 10, just before the waiting post. From 12, where the page's own
  // data ends, both posts would be skipped.
  expect(requests).toMatchObject([{ className: 'updates.GetChannelDifference', pts: 10 }]);
  expect(toldIds()).toEqual([11, 12]);
  // The answer's unread count already includes these messages, so the page has to request it again.
  expect(toldNames()).toContain('requestChatUpdate');
});

test('a gap that opens while missing updates are loaded is closed by another request', async () => {
  answers['updates.GetChannelDifference'] = [
    () => {
      // The answer reaches only 12, so this post still lacks 13 and 14 and a second request is
      // needed.
      processUpdate(newPost(15));
      return new Api.updates.ChannelDifference({ ...contentsOf(message(11, channelPeerId)), final: true, pts: 12 });
    },
    () => {
      const messages = [13, 14, 15].map((id) => message(id, channelPeerId));
      return new Api.updates.ChannelDifference({ ...contentsOf(...messages), final: true, pts: 15 });
    },
  ];
  processUpdate(newPost(12));
  await time.pass(2000);
  // The post at 12 that caused the first request is missing here: the answer covered its place, so
  // it was dropped.
  expect(toldIds()).toEqual([11, 13, 14, 15]);
});

test('a long absence is fetched as soon as it ends, in slices, one after the other', async () => {
  answers['updates.GetDifference'] = [
    () => new Api.updates.DifferenceSlice({ ...contentsOf(message(11)), intermediateState: stateAt(11) }),
    () => new Api.updates.Difference({ ...contentsOf(message(12)), state: stateAt(12) }),
  ];
  processUpdate(new UpdateConnectionState('connected'));
  // This update must not change the date in the request, which tells the server how long the client was offline.
  processUpdate(container(6));
  // One millisecond is far less than the wait for a gap, so the request must leave at once.
  await time.pass(1);
  expect(toldIds()).toEqual([11, 12]);
  // The second request continues from the intermediate state of the slice.
  expect(requests).toMatchObject([{ pts: 10, date: 1000, qts: 3 }, { pts: 11 }]);
  const fetching = told().flatMap((update) =>
    update['@type'] === 'updateFetchingDifference' ? update.isFetching : [],
  );
  // The page is told at the start of each of the two requests, and once at the end.
  expect(fetching).toEqual([true, true, false]);
});

test('a newer state in an answer does not skip missing updates', async () => {
  answers['updates.GetDifference'] = [
    () => new Api.updates.Difference({ ...contentsOf(message(11), message(12)), state: stateAt(12) }),
  ];
  // The state is ahead of the updates. If the manager adopted its place, message 11 would look
  // like one already seen.
  checkCommonBoxState(stateAt(11));
  processUpdate(newMessage(11));
  expect(toldIds()).toEqual([11]);

  queueUpdate.mockReset();
  checkCommonBoxState(stateAt(12));
  await time.pass(1000);
  // No update brings 12, so it is requested from 11. The page isn't shown that it is updating.
  expect(requests).toMatchObject([{ className: 'updates.GetDifference', pts: 11 }]);
  expect(toldNames()).not.toContain('updateFetchingDifference');
});

test('after a failed difference the page loads again, and updates flow as soon as the server tells its state', async () => {
  answers['updates.GetDifference'] = [() => undefined];
  answers['updates.GetState'] = [
    () => undefined,
    () => {
      // The state at 20 already includes this message, so the page gets it by loading. Only 21 has
      // to be told.
      processUpdate(newMessage(20));
      processUpdate(newMessage(21));
      return stateAt(20);
    },
  ];
  processUpdate(newMessage(12));
  await time.pass(1000);
  // No place is known at this time, and the later state covers 19, so it must not show up among
  // the ids.
  processUpdate(newMessage(19));
  expect(toldNames().filter((name) => name === 'requestSync')).toEqual([]);

  await time.pass(5000);
  processUpdate(newMessage(22));
  expect(toldNames().filter((name) => name === 'requestSync')).toHaveLength(1);
  expect(toldIds()).toEqual([21, 22]);
  // The channel's place is unknown again until the page has loaded the chat.
  expect(localDb.channelPtsById).toEqual({ '-1001234567890': 0 });
});

test('a session that was ended while the device was away is over, not tried again and again', async () => {
  answers['updates.GetDifference'] = [() => undefined];
  // After the failed difference, this request shows whether the session still exists.
  answers['users.GetFullUser'] = [() => new Error('AUTH_KEY_UNREGISTERED')];
  processUpdate(new UpdateConnectionState('connected'));
  await time.pass(1000);
  expect(told().at(-1)).toEqual({ '@type': 'updateConnectionState', connectionState: 'connectionStateBroken' });
});

test('after a sign-out the page gets no more updates of the account', async () => {
  answers['updates.GetDifference'] = [
    () => {
      // The sign-out happens while the answer is under way, so message 11 in it has to be ignored.
      resetUpdatesManager();
      return new Api.updates.Difference({ ...contentsOf(message(11)), state: stateAt(11) });
    },
  ];
  processUpdate(newMessage(12));
  // Long enough to reveal a repeated request, which would make the count below 2.
  await time.pass(10_000);
  processUpdate(newMessage(12));
  expect(toldIds()).toEqual([]);
  expect(requests).toHaveLength(1);
  expect(localDb.commonBoxState.pts).toBeUndefined();
});

test("an update that can't be converted does not stop the others", () => {
  vi.spyOn(console, 'error').mockImplementationOnce(() => undefined);
  // The data is broken JSON, so the conversion throws. The error is logged, hence the silenced
  // console.
  const senseless = new Api.UpdateGroupCallConnection({ params: new Api.DataJSON({ data: '{' }) });
  processUpdate(container(6, senseless, newMessage(11)));
  expect(toldIds()).toEqual([11]);
});

test('an update in an `UpdateShort` is processed like any other', () => {
  processUpdate(new Api.UpdateShort({ update: newMessage(11), date: 1000 }));
  expect(toldIds()).toEqual([11]);
});

// Only an error that proves the end of the session is passed on. Others, such as FLOOD, say
// nothing about it.
test.each([
  ['SESSION_REVOKED', ['updateConnectionState']],
  ['FLOOD', []],
])('when the server has too many updates to send, the session is checked (%s)', async (error, names) => {
  answers['users.GetFullUser'] = [() => new Error(error)];
  handleClientUpdate(new Api.UpdatesTooLong());
  await time.pass(1000);
  expect(requests.map(({ className }) => className)).toEqual(['users.GetFullUser']);
  expect(toldNames()).toEqual(names);
});

test.each([
  ['the common box', new Api.messages.ReadHistory({ peer: new Api.InputPeerSelf(), maxId: 1 }), newMessage],
  [
    'a channel',
    new Api.channels.DeleteMessages({
      channel: new Api.InputChannel({ channelId: CHANNEL_ID, accessHash: 1n }),
      id: [1, 2],
    }),
    newPost,
  ],
])('changes by this account in %s leave no gap before the next update', async (_, request, makeNext) => {
  processUpdate(makeNext(13));
  // The answer covers 11 and 12, two places ending at 12, and so closes the gap before 13. Which
  // box it belongs to follows from the request.
  processAnswer(new Api.messages.AffectedMessages({ pts: 12, ptsCount: 2 }), request, Date.now());
  // Just below the wait for a gap, so no difference can have helped.
  await time.pass(499);
  expect(toldIds()).toEqual([13]);
  processUpdate(makeNext(14));
  expect(toldIds()).toEqual([13, 14]);
});

test('what the page has heard since a request left is newer than the answer', () => {
  const update = (enabled: boolean) => new Api.UpdateChannelViewForumAsMessages({ channelId: CHANNEL_ID, enabled });
  const request = new Api.channels.ToggleViewForumAsMessages({ channel: new Api.InputChannelEmpty(), enabled: true });
  // One millisecond before the update below, so that update is newer than the first answer, which
  // must be dropped. The second answer belongs to a later request and is told.
  const requestedAt = Date.now() - 1;
  processUpdate(update(false));
  processAnswer(container(0, update(true)), request, requestedAt);
  processAnswer(container(0, update(true)), request, Date.now() + 1);
  expect(told()).toMatchObject([{ isEnabled: undefined }, { isEnabled: true }]);
});

test('the many updates after a long gap are processed in portions', async () => {
  const count = 10_000;
  // These 9999 messages all wait for 11, which then releases 10,000 at once.
  for (let pts = 12; pts <= 10 + count; pts++) processUpdate(newMessage(pts));
  processUpdate(newMessage(11));
  // The rest is left to a timer, so that a long backlog doesn't block the worker in one go.
  expect(toldIds().length).toBeLessThanOrEqual(1000);
  await time.pass(0);
  expect(toldIds()).toEqual(Array.from({ length: count }, (_, index) => 11 + index));
});
