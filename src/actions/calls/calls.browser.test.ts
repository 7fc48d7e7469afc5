/*
 * Checks how phone calls and voice chats change the global state and which requests they send. A
 * test prepares the answers of the server and worker with `answerCalls`, runs actions or sends
 * updates through `apiUpdate`, and then reads the state or the recorded requests. Results that a
 * handler writes immediately are checked directly, while those behind a request or timer are
 * polled. Several tests hold an answer back with `ExposedPromise`, so that they decide the order
 * in which answers and updates arrive. All start from the state that `beforeEach` sets up.
 */
import { beforeEach, expect, test, vi } from 'vitest';
import { answerCalls, getCalls } from '../../../test/actions';
import { makeChat, makeGlobal, makeTab, makeUser } from '../../../test/makers';
import { pageUpdated } from '../../../test/page';
import { reloadWhenFree } from '../../app/page/newRelease';
import { setErrorHandler } from '../../framework';
import { getActions, getGlobal, setGlobal } from '../../global';
import { readCurrentTabId } from '../../global/currentTabId';
import { patchGroupCall } from '../../global/reducers';
import { selectTabRecord } from '../../global/selectors';
import { isGroupCallStarted } from '../../lib/calls/group';
import { ExposedPromise } from '../../shared/schedulers';
import type { AppGroupCallConnectionState, AppGroupCallParticipant, AppPhoneCall } from '../../shared/types';
import '..';
import '../signedIn';
import { loadChatGroupCall } from './entries';
import './running';

const actions = getActions();
const protocol = { libraryVersions: ['4.0.0'], minLayer: 92, maxLayer: 92 };
/**
 * The current user has the id 1, and `adminId` is the person who calls. So `fromBen` describes an
 * incoming call and `toBen` an outgoing one.
 */
const fromBen = { adminId: '2', participantId: '1', accessHash: '9', protocol };
const toBen = { adminId: '1', participantId: '2', accessHash: '9', protocol };
const tell = (call: AppPhoneCall) => actions.apiUpdate({ '@type': 'updatePhoneCall', call });
const getCall = () => getGlobal().phoneCall;
const getMessages = () => selectTabRecord(getGlobal()).notifications.map(({ message }) => message);
/**
 * Reduces each request to the id and the busy flag. `hangUp` doesn't pass `isBusy`, so `Boolean`
 * turns the missing value into false, and an ordinary end reads as `['a', false]`.
 */
const getDiscarded = () => getCalls('discardCall').map(([{ call, isBusy }]) => [call.id, Boolean(isBusy)]);

/**
 * Tests that need a different answer spread this object first and add their own entries after it,
 * since the later entry wins.
 */
const keyAnswers = {
  getDhConfig: () => ({ g: 3, p: [], random: [] }),
  requestPhoneCall: () => [1],
  acceptPhoneCall: () => [2],
};

beforeEach(() => {
  answerCalls(keyAnswers);
  setErrorHandler(() => {});
  // Replaces the whole state, so no call record stays from the test before. `ownCalls` is a module
  // object outside this state and isn't reset by this. The tab has to be the master, because the
  // `beforeunload` callback ends calls only there.
  setGlobal(
    makeGlobal({
      currentUserId: '1',
      users: ['1', '2', '3'].map((id) => makeUser({ id, firstName: `Person ${id}` })),
      chats: [makeChat({ id: '-5' })],
      byTabId: { [readCurrentTabId()]: makeTab({ isMasterTab: true }) },
    }),
  );
});

test("a call that is cancelled before the server's answer is discarded, without affecting the next call", async () => {
  const answers = [new ExposedPromise<string>(), new ExposedPromise<string>()];
  const requestCall = vi.fn(async () => {
    // The mock records a call before it runs this function, and the index is read before the wait.
    // The first request therefore takes `answers[0]` and the second `answers[1]`, whichever is
    // resolved first.
    const id = await answers[requestCall.mock.calls.length - 1].promise;
    return { users: [], call: { id, state: 'waiting' as const, ...toBen } };
  });
  answerCalls({ ...keyAnswers, requestCall });

  actions.requestCall({ userId: '2' });
  actions.connectToActivePhoneCall();
  await expect.poll(() => requestCall.mock.calls.length).toBe(1);
  // Without an id there is nothing to discard on the server yet, so `hangUp` removes the record
  // immediately, without its usual delay. That is why the next line needs no poll.
  actions.hangUp();
  expect(getCall()).toBeUndefined();

  actions.requestCall({ userId: '2' });
  actions.connectToActivePhoneCall();
  await expect.poll(() => requestCall.mock.calls.length).toBe(2);
  // The second call has no id at this moment, so nothing in this update tells whether it belongs
  // to it. It must not be adopted: after the first answer, the current call still has an empty id.
  tell({ id: 'first', state: 'waiting', ...toBen });
  // Only this answer reveals the id of the cancelled call, so it can be discarded only now.
  answers[0].resolve('first');
  await expect.poll(getDiscarded).toEqual([['first', false]]);
  expect(getCall()).toMatchObject({ id: '', state: 'requesting' });

  // The update with the other person's state arrives before the answer to the request.
  tell({ id: 'second', state: 'waiting', receiveDate: 7, ...toBen });
  // The answer has no `receiveDate`. The 7 can only come from the update above, which must be kept
  // until the id is known and must not be overwritten by the answer.
  answers[1].resolve('second');
  await expect.poll(getCall).toMatchObject({ id: 'second', state: 'waiting', receiveDate: 7 });
});

test.each([
  ['one made', () => actions.requestCall({ userId: '2' }), () => actions.connectToActivePhoneCall()],
  ['one taken', () => tell({ id: 'a', state: 'requested', ...fromBen }), () => actions.acceptCall()],
])('%s sends no key if it ends while the key is being prepared', async (_name, begin, connect) => {
  // Hangs up in the middle of the preparation: the call still exists when the worker is asked for
  // its state, and has ended when the worker answers.
  answerCalls({ ...keyAnswers, createPhoneCallState: () => actions.hangUp() });
  begin();
  connect();
  // An absence can't be polled for, since an empty list would pass immediately. The test first
  // waits until the preparation has begun, then gives the following steps time to run.
  await expect.poll(() => getCalls('createPhoneCallState')).toHaveLength(1);
  await pageUpdated();
  expect([...getCalls('requestPhoneCall'), ...getCalls('acceptPhoneCall')]).toEqual([]);
});

test('other callers get a busy signal during a call, and calls that another device answers disappear silently', () => {
  tell({ id: 'a', state: 'requested', ...fromBen });
  // `adminId` has to follow the spread, or this would be another call from person 2.
  tell({ id: 'b', state: 'requested', ...fromBen, adminId: '3' });
  expect(getCall()).toMatchObject({ id: 'a', adminId: '2' });
  expect(getDiscarded()).toEqual([['b', true]]);

  tell({ id: 'b', state: 'discarded' });
  expect(getCall()).toMatchObject({ id: 'a', state: 'requested' });
  // The call was not accepted here, so an active state means that another device has answered. The
  // record goes without a `discardCall`, which would end the conversation there.
  tell({ id: 'a', state: 'active', ...fromBen, connections: [] });
  expect(getCall()).toBeUndefined();
  // Updates for calls of the user's other devices.
  tell({ id: 'c', state: 'requested', ...toBen });
  expect(getCall()).toBeUndefined();
  // The one entry is still the busy signal for `b`. Neither `a` nor `c` has added a request.
  expect(getDiscarded()).toHaveLength(1);
});

test('closing a window ends its call, but not an incoming call that is still ringing', () => {
  tell({ id: 'a', state: 'requested', ...fromBen });
  window.dispatchEvent(new Event('beforeunload'));
  expect(getDiscarded()).toEqual([]);

  // The state becomes `accepted` immediately, so the call no longer counts as ringing, and the
  // same event now ends it.
  actions.acceptCall();
  window.dispatchEvent(new Event('beforeunload'));
  expect(getDiscarded()).toEqual([['a', false]]);
});

test.each([true, undefined])('a call rings again after a reload if it has not ended: %s', async (isStillRinging) => {
  const call: AppPhoneCall = { id: 'a', state: 'requested', ...fromBen };
  tell(call);
  window.dispatchEvent(new Event('beforeunload'));
  // Stands for the reload, which loses the global state. The call that `receivedCall` is asked
  // about must therefore have been kept elsewhere.
  setGlobal({ ...getGlobal(), phoneCall: undefined });

  answerCalls({ receivedCall: async () => isStillRinging });
  actions.sync();
  await expect.poll(() => getCalls('receivedCall')).toEqual([[{ call }]]);
  // If the call has ended, the expected value is undefined, which the state already holds before
  // the answer is handled. Without this wait, that case would pass too early.
  await pageUpdated();
  await expect.poll(getCall).toEqual(isStillRinging && call);
});

test("a call whose tab was closed while ending it doesn't block further calls", async () => {
  tell({ id: 'a', state: 'requested', ...fromBen });
  // `hangUp` normally sets this mark together with a timer that removes the record. Here no timer
  // runs, and another `hangUp` would return early because of the mark, so the update has to clear
  // the call.
  setGlobal({ ...getGlobal(), phoneCall: { ...getCall()!, isHangingUp: true } });
  tell({ id: 'a', state: 'discarded' });
  await expect.poll(getCall).toBeUndefined();
});

test('the server can request a rating after the window of the call has closed', async () => {
  tell({ id: 'a', state: 'requested', ...fromBen });
  actions.hangUp();
  await expect.poll(getCall).toBeUndefined();
  // `b` was never a call of this tab, so it must not be the one that is rated.
  tell({ id: 'b', state: 'discarded', needRating: true });
  tell({ id: 'a', state: 'discarded', needRating: true });
  // The update has no `accessHash`. It comes from the record that `hangUp` keeps in
  // `ownCalls.endedPhoneCall`, because the call itself has already left the state.
  expect(selectTabRecord(getGlobal()).ratingPhoneCall).toMatchObject({ id: 'a', accessHash: '9' });
});

test.each([
  ['the server has no numbers for a key', { getDhConfig: () => undefined }],
  ['the server refuses', { acceptCall: () => undefined }],
  ['the worker fails', { acceptPhoneCall: () => Promise.reject(new Error('no state')) }],
])('accepting a call ends it for both people if %s', async (_reason, answers) => {
  answerCalls({ ...keyAnswers, ...answers });
  tell({ id: 'a', state: 'requested', ...fromBen });
  actions.acceptCall();
  // The state changes before any answer arrives, so each failure meets a call that already counts
  // as accepted and has to be discarded.
  expect(getCall()?.state).toBe('accepted');
  await expect.poll(getCall).toBeUndefined();
  expect(getDiscarded()).toEqual([['a', false]]);
});

test('a call whose line breaks waits for its return, and ends with a reason if it stays away', () => {
  const report = (connectionState: string) =>
    actions.apiUpdate({ '@type': 'updatePhoneCallConnectionState', connectionState });
  tell({ id: 'a', state: 'requested', ...fromBen });
  actions.acceptCall();
  report('connected');
  report('disconnected');
  expect(getCall()).toMatchObject({ isConnected: false, isReconnecting: true });
  report('connected');
  expect(getCall()).toMatchObject({ isConnected: true, isReconnecting: false });

  report('disconnected');
  report('failed');
  // The outer list has one entry, so the interruption itself has sent no request. Only `failed`
  // ends the call.
  expect(getCalls('discardCall')).toMatchObject([[{ call: { id: 'a' }, isLost: true }]]);
  expect(getMessages()).toEqual(['The connection was lost, so the call has ended']);
});

test('an incoming call stays in sight when the user calls somebody in the same moment', () => {
  tell({ id: 'a', state: 'requested', ...fromBen });
  actions.requestCall({ userId: '2' });
  // The value must be exactly false. The undefined that `removePhoneCall` writes would not pass.
  expect(selectTabRecord(getGlobal()).isPhoneCallMinimized).toBe(false);
});

test("a late update about ringing doesn't change an accepted call", () => {
  tell({ id: 'a', state: 'requested', ...fromBen });
  actions.acceptCall();
  tell({ id: 'a', state: 'requested', ...fromBen });
  tell({ id: 'a', state: 'waiting', ...fromBen });
  expect(getCall()?.state).toBe('accepted');
  tell({ id: 'a', state: 'active', ...fromBen });
  // The state of this update is outdated, but its `receiveDate` is new. The call takes over the
  // date and stays active.
  tell({ id: 'a', state: 'waiting', ...fromBen, receiveDate: 7 });
  expect(getCall()).toMatchObject({ state: 'active', receiveDate: 7 });
});

test('a call that an outdated client accepts ends with a message', async () => {
  answerCalls({ ...keyAnswers, requestCall: () => ({ users: [], call: { id: 'a', state: 'waiting', ...toBen } }) });
  actions.requestCall({ userId: '2' });
  actions.connectToActivePhoneCall();
  // The next update is matched by id, so it must wait until the answer has supplied one.
  await expect.poll(() => getCall()?.id).toBe('a');
  // The protocol replaces the one in `toBen`. Its only version, 2.7, is not among the user's own,
  // which are just 4.0.0, so the two clients have no version in common.
  tell({ id: 'a', state: 'accepted', ...toBen, gB: [1], protocol: { ...protocol, libraryVersions: ['2.7'] } });
  expect(getDiscarded()).toEqual([['a', false]]);
  expect(getMessages()).toContain('VoipPeerIncompatible');
});

test('the participant count follows joins and leaves, but not loaded pages of the list', () => {
  const loaded = { accessHash: '9', chatId: '-5', connectionState: 'disconnected', isLoaded: true } as const;
  // The last argument sets the participant count, here 3.
  setGlobal(patchGroupCall(getGlobal(), 'v', { id: 'v', ...loaded }, 0, 3));
  const participants = ['1', '2', '3', '4'].map((id) => ({ id, source: Number(id) }) as AppGroupCallParticipant);
  // `nextOffset` marks a loaded page, even when it is an empty string. Updates about single joins
  // and leaves omit it.
  const send = (list: AppGroupCallParticipant[], nextOffset?: string) =>
    actions.apiUpdate({ '@type': 'updateGroupCallParticipants', groupCallId: 'v', participants: list, nextOffset });
  const getCount = () => getGlobal().groupCalls.byId.v.participantsCount;

  // These three people are already included in the count, so it stays 3. The join below makes it
  // 4, and the leave brings it back to 3.
  send(participants.slice(0, 3), '');
  expect(getCount()).toBe(3);
  send([participants[3]]);
  expect(getCount()).toBe(4);
  send([{ ...participants[3], isLeft: true }]);
  expect(getCount()).toBe(3);
  expect(Object.keys(getGlobal().groupCalls.byId.v.participants)).toEqual(['1', '2', '3']);
  expect(getGlobal().chats.byId['-5'].isCallNotEmpty).toBe(true);
  // The user has left on another device.
  send([{ ...participants[0], isLeft: true }]);
  expect(getCount()).toBe(2);
});

test('a voice chat shows who has come and gone while the line was away', async () => {
  setGlobal(patchGroupCall(getGlobal(), 'v', { id: 'v', accessHash: '9', connectionState: 'disconnected' }, 0, 1));
  actions.joinGroupCall({ id: 'v' });
  const list = (...ids: string[]) => {
    const participants = ids.map((id) => ({ id, source: 7 }) as AppGroupCallParticipant);
    // `isWholeList` means that people who are not listed have left. After 1 and 2, the list 1, 3,
    // 4 removes 2 and adds the other two, which gives a count of 3.
    const page = { groupCallId: 'v', participants, nextOffset: '', isWholeList: true };
    actions.apiUpdate({ '@type': 'updateGroupCallParticipants', ...page });
    // The function also serves as the answer to the request below. The participants arrive as an
    // update during the request, and with undefined `loadGroupCallParticipants` stores nothing
    // more.
    return undefined;
  };
  list('1', '2');
  answerCalls({ fetchGroupCallParticipants: () => list('1', '3', '4') });
  actions.apiUpdate({ '@type': 'updateConnectionState', connectionState: 'connectionStateReady' });
  const getVoiceChat = () => getGlobal().groupCalls.byId.v;
  await expect.poll(() => Object.keys(getVoiceChat().participants)).toEqual(['1', '3', '4']);
  expect(getVoiceChat().participantsCount).toBe(3);
});

test('a voice chat is connected with its group when the group has loaded', async () => {
  const call = { id: 'v', accessHash: '9', participants: {}, version: 1, connectionState: 'connected' } as const;
  actions.apiUpdate({ '@type': 'updateGroupCall', call: { ...call, isLoaded: true, participantsCount: 2 } });
  // The group supplies the missing `chatId`, but its other values are less complete. The merged
  // record must keep `isLoaded` and the count of 2 instead of taking false and 0.
  const groupCall = { ...call, chatId: '-5', isLoaded: false, participantsCount: 0 };
  const fullChat = { users: [], userStatusesById: {}, membersCount: undefined, isForumAsMessages: undefined };
  answerCalls({ fetchFullChat: () => ({ ...fullChat, fullInfo: { groupCallId: 'v' }, groupCall }) });
  const known = await loadChatGroupCall(getGlobal().chats.byId['-5']);
  expect(known).toMatchObject({ chatId: '-5', isLoaded: true, participantsCount: 2 });
});

test("a late answer for a voice chat that the user has left doesn't affect the next one", async () => {
  const answer = new ExposedPromise<undefined>();
  // The request for `w` stays open, so whatever happens to `w` later can only be caused by the
  // answer for `v`.
  answerCalls({ joinGroupCall: ({ call }) => (call.id === 'v' ? answer.promise : new Promise(() => {})) });
  for (const id of ['v', 'w']) {
    setGlobal(patchGroupCall(getGlobal(), id, { id, accessHash: '9', connectionState: 'disconnected' }, 0, 1));
  }
  const getActive = () => getGlobal().groupCalls.activeGroupCallId;
  actions.joinGroupCall({ id: 'v' });
  actions.connectToActiveGroupCall();
  await expect.poll(() => getCalls('joinGroupCall')).toHaveLength(1);

  actions.joinGroupCall({ id: 'w' });
  // `leaveGroupCall` waits for the answer to its own request before it joins the call in `rejoin`,
  // so the change to another voice chat takes a moment.
  await expect.poll(getActive).toBe('w');
  actions.connectToActiveGroupCall();
  await expect.poll(() => getCalls('joinGroupCall')).toHaveLength(2);
  // An empty answer means that joining has failed. For the current voice chat this would lead to
  // leaving it, so it must be recognized as belonging to `v`.
  answer.resolve(undefined);
  await pageUpdated();
  expect(getActive()).toBe('w');
  expect(getCalls('leaveGroupCall').map(([{ call }]) => call.id)).toEqual(['v']);
});

test('a voice chat that is joined without a network connects only when the network is back', async () => {
  const answer = new ExposedPromise<undefined>();
  // An open request stands for the missing network. Joining has to wait until it is answered, even
  // if the answer is empty.
  answerCalls({ getGroupCall: () => answer.promise });
  setGlobal(patchGroupCall(getGlobal(), 'v', { id: 'v', accessHash: '9', connectionState: 'disconnected' }, 0, 1));
  actions.joinGroupCall({ id: 'v' });
  actions.connectToActiveGroupCall();
  await pageUpdated();
  expect(isGroupCallStarted()).toBe(false);
  answer.resolve(undefined);
  await expect.poll(() => getCalls('joinGroupCall')).toHaveLength(1);
});

test('a voice chat whose connection is lost is joined again, and left with a message if that fails', async () => {
  // The current request is already counted when this runs. The first attempt sees 1 and gets the
  // record, the second sees 2 and fails.
  const joinOnce = () => (getCalls('joinGroupCall').length > 1 ? undefined : getGlobal().groupCalls.byId.v);
  answerCalls({ joinGroupCall: joinOnce });
  setGlobal(patchGroupCall(getGlobal(), 'v', { id: 'v', accessHash: '9', connectionState: 'disconnected' }, 0, 1));
  const report = (connectionState: AppGroupCallConnectionState) =>
    actions.apiUpdate({ '@type': 'updateGroupCallConnectionState', connectionState });
  actions.joinGroupCall({ id: 'v' });
  actions.connectToActiveGroupCall();
  // Loading the participants shows that the first attempt has been answered. Only then can the
  // loss of the connection be reported.
  await expect.poll(() => getCalls('fetchGroupCallParticipants')).toHaveLength(1);

  report('connected');
  report('disconnected');
  expect(getGlobal().groupCalls.activeGroupCallId).toBe('v');
  await expect.poll(() => getCalls('joinGroupCall')).toHaveLength(2);
  await expect.poll(() => getGlobal().groupCalls.activeGroupCallId).toBeUndefined();
  expect(getMessages()).toContain('VoipGroupConnectionLost');
});

test('a voice chat that moves to another window only ends in this one', async () => {
  answerCalls({ joinGroupCall: () => new Promise(() => {}) });
  setGlobal(patchGroupCall(getGlobal(), 'v', { id: 'v', accessHash: '9', connectionState: 'disconnected' }, 0, 1));
  // Has to come before joining, because `runAllTimers` only runs timers that were created after
  // the replacement.
  vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout'] });
  actions.joinGroupCall({ id: 'v' });
  actions.connectToActiveGroupCall();
  await expect.poll(() => getCalls('joinGroupCall')).toHaveLength(1);

  // The tab may lose and regain the master role before the components render.
  actions.switchMultitabRole({ isMasterTab: false });
  expect(isGroupCallStarted()).toBe(false);
  // The other window may still be connecting when the time for this one is up.
  vi.runAllTimers();
  vi.useRealTimers();
  // The record is shared with the other window, which continues the voice chat. A timer of this
  // window must not remove it.
  expect(getGlobal().groupCalls.activeGroupCallId).toBe('v');
});

test('an update of the client waits until the call has ended', async () => {
  const reload = vi.fn();
  setGlobal({ ...getGlobal(), phoneCall: { id: '7', state: 'active', ...toBen } });
  // The reload guard refuses because the master tab is in a call. The function is kept and must
  // run once `hangUp` has removed the record, which takes half a second.
  expect(reloadWhenFree(reload)).toBe(false);
  actions.hangUp();
  await expect.poll(() => reload.mock.calls.length).toBe(1);
});
