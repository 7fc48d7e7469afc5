/*
 * Runs one simulated device against a local server on simulated time, so an hour's mute can run
 * out without a real wait. A forum chat and its topic 1 are muted before a handover, then read
 * from the page's state before and after the mutes end.
 */
import { afterAll, expect, test, vi } from 'vitest';
import { startLocalServer } from '../../localServer';
import { Api } from '../../src/api/kordex';
import { stubPlatform } from '../platformStub';
import { SimulatedDevice } from './simulatedDevice';
import { SeededRandom, SimulatedTime } from './simulatedTime';

const MINUTE = 60_000;
const HOUR = 60 * MINUTE;
const ADA = '12025550101';

afterAll(() => {
  vi.restoreAllMocks();
  vi.unstubAllGlobals();
});

test('a chat and a topic muted for an hour make sounds again after it, whichever window is the master', async () => {
  vi.spyOn(console, 'log').mockReturnValue();
  const time = new SimulatedTime();
  stubPlatform(time, new SeededRandom(1));
  const surroundings = { now: time.now, setTimer: time.setTimer };
  const server = await startLocalServer({ ports: 'none', surroundings, log: () => undefined });
  vi.stubGlobal('__SERVER_PROFILE__', server.profile);
  const device = new SimulatedDevice(server, time, 1);
  const { chats } = server.control.runAs({
    phone: ADA,
    request: new Api.messages.GetDialogs({ offsetPeer: new Api.InputPeerEmpty(), limit: 100 }),
  }) as Api.messages.Dialogs;
  // Needs a forum among the first 100 dialogs; without one, reading its id below throws.
  const forum = chats.find((chat) => chat instanceof Api.Channel && chat.forum)!;
  const chatId = `-100${forum.id}`;
  device.chatId = chatId;
  await device.signIn(ADA);
  await time.runUntil(() => device.isReady, MINUTE);
  // Topics must be loaded first: readMutes would throw on a missing topic 1.
  device.page.getActions().loadTopics({ chatId });
  await time.pass(MINUTE);

  const readMutes = () => {
    const { isMuted, topics = {} } = device.page.selectChat(device.page.getGlobal(), chatId)!;
    return [isMuted, topics[1].isMuted];
  };
  // Simulated time is in milliseconds but muteUntil is in seconds, so 3600 is one hour.
  const muteUntil = time.now() / 1000 + 3600;
  device.page.getActions().updateChatMutedState({ chatId, muteUntil });
  device.page.getActions().updateTopicMutedState({ chatId, topicId: 1, muteUntil });
  await time.pass(MINUTE);
  await device.handOver();
  await time.pass(MINUTE);
  expect(readMutes()).toEqual([true, true]);
  // At least two minutes have passed since muting, so this hour ends at minute 62 or later, past
  // the expiry at 60.
  await time.pass(HOUR);
  expect(readMutes()).toEqual([false, false]);
  void device.methods.destroy(true, true);
  await server.stop();
});
