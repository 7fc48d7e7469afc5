/*
 * Runs phone calls and voice chats between two worker accounts on one test server. Each side acts
 * through its methods, and the tests follow the other side by the updates it receives. A phone
 * call has two halves that must be kept in step: the key exchange in the local call state, and the
 * signalling that carries its values through the server. The accounts stay open for all tests, so
 * updates left by one step can be seen by a later one unless they are cleared.
 */
import { expect, test } from 'vitest';
import { openWorkerAccount, startAccounts, type WorkerAccount } from '../../../../../test/workerAccount';
import { CHAT_MAIN_THREAD_ID } from '../../../../shared/constants';

// Three emoji, the second made of two code units.
const EMOJI: [units: number[], offsets: number[]] = [
  [0x2600, 0xd83d, 0xdc1f, 0x2614],
  [0, 1, 3, 4],
];

const { server, ada, ben } = await startAccounts('ada', 'ben');

/**
 * Waits for a given state, so that updates about other stages of the call don't match.
 */
const takeCall = async ({ take }: WorkerAccount, state: string) =>
  (await take('updatePhoneCall', ({ call }) => call.state === state)).call;

test('both sides of a phone call find the same key, and only they understand each other', async () => {
  const { methods: caller } = ada;
  const { methods: callee } = ben;

  // The flag is true for the side that calls and false for the one that is called. The state has
  // to exist before the key exchange starts.
  await caller.createPhoneCallState([true]);
  // At first the caller gives away only a hash. The value behind it, gA, follows in confirmCall,
  // after the other side has answered with gB.
  const gAHash = await caller.requestPhoneCall([(await caller.getDhConfig())!]);
  // There is a call but no key yet, which gives undefined. Without any call, encoding throws, as
  // the next test shows.
  expect(await caller.encodePhoneCallData(['{}'])).toBeUndefined();
  const user = await ada.findChat('ben_harbor');
  const { users } = (await caller.requestCall({ user, gAHash, isVideo: true }))!;
  expect(users.map(({ firstName }) => firstName)).toContain('Ben');
  await takeCall(ada, 'waiting');

  const requested = await takeCall(ben, 'requested');
  expect(requested).toMatchObject({ isVideo: true, gAHash });
  await callee.createPhoneCallState([false]);
  const gB = await callee.acceptPhoneCall([(await callee.getDhConfig())!]);
  await callee.acceptCall({ call: requested, gB });

  const accepted = await takeCall(ada, 'accepted');
  const callerKey = await caller.confirmPhoneCall([accepted.gB!, ...EMOJI]);
  const packets = [await caller.encodePhoneCallData(['{"step":1}']), await caller.encodePhoneCallData(['{"step":2}'])];
  // These packets arrive before the callee has its key, so decoding has to wait. The promises must
  // not be awaited here: they can settle only after the callee's confirmPhoneCall below.
  const early = packets.map((packet) => callee.decodePhoneCallData([packet!]));
  await caller.confirmCall({ call: accepted, ...callerKey });

  const active = await takeCall(ben, 'active');
  expect(active.gAOrB).toEqual(callerKey.gA);
  // The callee gets gA from the active call and must arrive at the same result as the caller,
  // emoji included.
  expect(await callee.confirmPhoneCall([active.gAOrB!, ...EMOJI])).toEqual(callerKey);
  // The offsets 0, 1, 3 and 4 cut the four units into pieces of one, two and one. The fish takes
  // units 1 and 2 and has to come out whole.
  expect(callerKey.emojis).toMatch(/^(☀|🐟|☔){4}$/);
  expect(await Promise.all(early)).toEqual([{ step: 1 }, { step: 2 }]);

  const packet = (await callee.encodePhoneCallData(['{}']))!;
  expect(packet).toHaveLength(24);
  // A side can't read a packet that it has encoded itself. Only the other side can, as the caller
  // does below.
  await expect(callee.decodePhoneCallData([packet])).rejects.toThrow();
  await callee.sendSignalingData({ call: active, data: packet });
  const { data } = await ada.take('updatePhoneCallSignalingData');
  expect(await caller.decodePhoneCallData([data])).toEqual({});

  await caller.discardCall({ call: accepted });
  // This call had been accepted, so its end counts as a hang-up. The calls that end while ringing,
  // further below, are reported as missed.
  expect(await takeCall(ben, 'discarded')).toMatchObject({ reason: 'hangup' });
});

test('a call that ends before it has a key ends the waits for one', async () => {
  const { methods } = ada;
  await methods.createPhoneCallState([false]);
  // Without a key this decoding waits. Creating a new state ends the wait of the old one, and
  // destroying the state ends the second wait. Both resolve to undefined and don't reject, so
  // nothing is left hanging.
  const replaced = methods.decodePhoneCallData([Array(24).fill(0)]);
  await methods.createPhoneCallState([false]);
  const destroyed = methods.decodePhoneCallData([Array(24).fill(0)]);
  await methods.destroyPhoneCallState();
  expect(await Promise.all([replaced, destroyed])).toEqual([undefined, undefined]);
  await expect(methods.encodePhoneCallData(['{}'])).rejects.toThrow('There is no phone call');
});

test('a voice chat is opened, joined, edited and ended', async () => {
  const { methods } = ada;
  const { chat } = (await methods.createGroupChat({ title: 'Talk', users: [await ada.findChat('ben_harbor')] }))!;
  const call = (await methods.createGroupCall({ peer: chat }))!;
  // The ssrc is the number by which the server knows this connection, and leaveGroupCall names it
  // later as the source.
  expect(await methods.joinGroupCall({ call, params: { ssrc: 7 } })).toMatchObject({ id: call.id });
  expect((await methods.getGroupCall({ call }))!.groupCall).toMatchObject({ id: call.id, participantsCount: 1 });

  const participant = ada.currentUser;
  expect(await methods.editGroupCallParticipant({ call, participant, muted: false })).toBe(true);
  // Joining and editing have caused updates too. They are dropped so that the update taken below
  // is the one from the fetch.
  ada.updates.length = 0;
  expect((await methods.fetchGroupCallParticipants({ call }))!.users).toHaveLength(1);
  expect(await ada.take('updateGroupCallParticipants', ({ nextOffset }) => nextOffset === '')).toMatchObject({
    groupCallId: call.id,
    participants: [{ id: participant.id, isSelf: true, isMuted: false }],
    isWholeList: true,
  });

  // When the user moves to another window, the request of the first one can arrive late.
  await methods.joinGroupCall({ call, params: { ssrc: 8 } });
  // The count is read by a second request, because leaveGroupCall returns without waiting for the
  // server's answer.
  const countAfterLeaving = async (source: number) => {
    await methods.leaveGroupCall({ call, source });
    return (await methods.getGroupCall({ call }))!.groupCall.participantsCount;
  };
  // The user has joined again with source 8, so leaving with 7 ends nothing and the count stays 1.
  // Leaving with 8 brings it to 0.
  expect(await countAfterLeaving(7)).toBe(1);
  expect(await countAfterLeaving(8)).toBe(0);
  expect(await methods.discardGroupCall({ call })).toBe(true);
  await ben.take('updateGroupCall', (update) => update.call.connectionState === 'discarded');
  expect(await methods.toggleGroupCallStartSubscription({ call, subscribed: true })).toBe(true);
});

test('members of a voice chat can mute others for themselves, administrators for all', async () => {
  const { chat } = (await ada.methods.createGroupChat({ title: 'Debate', users: [await ada.findChat('ben_harbor')] }))!;
  const call = (await ada.methods.createGroupCall({ peer: chat }))!;
  const groups = [{ semantics: 'FID', sources: [8, 9] }];
  await ada.methods.joinGroupCall({ call, params: { ssrc: 7, 'ssrc-groups': groups } });
  // A source can be negative and has to come back unchanged, which is checked further below.
  await ben.methods.joinGroupCall({ call, params: { ssrc: -2 } });

  // Returns a participant as the given viewer sees them, since mute flags and volume can differ
  // between viewers. Older updates are cleared first, so that the list comes from this fetch.
  const see = async (viewer: WorkerAccount, { id }: { id: string }) => {
    viewer.updates.length = 0;
    await viewer.methods.fetchGroupCallParticipants({ call });
    const { participants } = await viewer.take('updateGroupCallParticipants', ({ nextOffset }) => nextOffset === '');
    return participants.find((one) => one.id === id);
  };
  const adaSeenByBen = await ben.findChat('ada_winter');
  const benSeenByAda = await ada.findChat('ben_harbor');
  // Ben doesn't administer the call, so his mute and volume apply only to what he hears. Ada's own
  // view must show neither.
  await ben.methods.editGroupCallParticipant({ call, participant: adaSeenByBen, muted: true, volume: 500 });
  await ada.methods.editGroupCallParticipant({ call, participant: ada.currentUser, videoStopped: false, muted: false });
  expect(await see(ben, ada.currentUser)).toMatchObject({
    isMutedByMe: true,
    isMuted: false,
    volume: 500,
    video: { sourceGroups: groups },
  });
  expect(await see(ada, ada.currentUser)).toMatchObject({ isMutedByMe: false, volume: undefined });

  const speak = () => ben.methods.editGroupCallParticipant({ call, participant: ben.currentUser, muted: false });
  await speak();
  // Ada created the call, so her mute binds Ben himself: he can't unmute until she lifts it, and
  // his attempt in between fails.
  await ada.methods.editGroupCallParticipant({ call, participant: benSeenByAda, muted: true });
  expect(await see(ben, ben.currentUser)).toMatchObject({ isMuted: true, canSelfUnmute: false, source: -2 });
  expect(await speak()).toBeFalsy();
  await ada.methods.editGroupCallParticipant({ call, participant: benSeenByAda, muted: false });
  expect(await speak()).toBe(true);
  await ada.methods.discardGroupCall({ call });
});

test('a call that is accepted on one device stops ringing on the others', async () => {
  // A second device on Ben's account, which rings along with the first.
  const tablet = await openWorkerAccount(server, '12025550102');
  const user = await ada.findChat('ben_harbor');
  await ada.methods.createPhoneCallState([true]);
  const gAHash = await ada.methods.requestPhoneCall([(await ada.methods.getDhConfig())!]);
  await ada.methods.requestCall({ user, gAHash });
  const requested = await takeCall(ben, 'requested');
  await takeCall(tablet, 'requested');
  // Only the signalling matters here, so gB needn't come from a real key exchange.
  await ben.methods.acceptCall({ call: requested, gB: [1] });
  // The device that didn't answer sees the call as discarded, while the caller sees the same call
  // as accepted.
  expect(await takeCall(tablet, 'discarded')).toMatchObject({ id: requested.id });
  expect((await takeCall(ada, 'accepted')).id).toBe(requested.id);
  await ada.methods.discardCall({ call: requested });
  await tablet.close();
});

/**
 * Lets Ada call Ben and returns the call as he sees it. Clearing his updates first keeps the
 * "requested" of an earlier call from being taken for the new one.
 */
const ring = async () => {
  ben.updates.length = 0;
  await ada.methods.requestCall({ user: await ada.findChat('ben_harbor'), gAHash: [1] });
  return takeCall(ben, 'requested');
};

test('a caller whose page closes stops the ringing, and a lost call makes way for the next', async () => {
  const lost = await ring();
  // The first call was never ended. Calling again has to end it as missed, or it would stand in
  // the way of the new one.
  const next = await ring();
  expect(next.id).not.toBe(lost.id);
  expect(await takeCall(ben, 'discarded')).toMatchObject({ id: lost.id, reason: 'missed' });

  await ada.methods.discardCall({ call: next, isPageUnload: true });
  expect(await takeCall(ben, 'discarded')).toMatchObject({ id: next.id, reason: 'missed' });
});

test('a declined call is read, and missed ones before it stay unread', async () => {
  const chat = await ben.findChat('ada_winter');
  // Earlier tests may have left missed calls in this chat, so the count has to start from zero.
  await ben.methods.markMessageListRead({ chat, threadId: CHAT_MAIN_THREAD_ID });
  // In the first round the declined call leaves 0 unread, and the missed call after it adds one.
  // In the second round the declined call must leave that 1 in place, neither clearing it nor
  // counting itself.
  for (const unreadCount of [0, 1]) {
    await ben.methods.discardCall({ call: await ring() });
    expect((await ben.take('updateChatInbox')).chat).toMatchObject({ unreadCount });
    await ada.methods.discardCall({ call: await ring() });
    await takeCall(ben, 'discarded');
  }
});
