/*
 * Lets two devices of one account, a tablet and a phone, change the same data while the tablet is
 * cut off, and checks that both end up in the same state. They share one local server and one
 * simulated clock, so passing time moves all of them together. Page actions return before their
 * work is done, so time has to pass before a result is read or the next change counts as later.
 */
import { afterEach, expect, test, vi } from 'vitest';
import { startLocalServer } from '../../localServer';
import { Api } from '../../src/api/kordex';
import { CHAT_MAIN_THREAD_ID } from '../../src/shared/constants';
import { stubPlatform } from '../platformStub';
import { SimulatedDevice } from './simulatedDevice';
import { SeededRandom, SimulatedTime } from './simulatedTime';

const MINUTE = 60_000;
const ADA = '12025550101';
const BEN = '12025550102';

afterEach(() => {
  vi.restoreAllMocks();
  vi.unstubAllGlobals();
});

/** Starts two devices of Ada, in which her chat with Ben is open. */
async function startDevices() {
  for (const name of ['log', 'warn', 'error'] as const) vi.spyOn(console, name).mockReturnValue();
  const time = new SimulatedTime();
  stubPlatform(time, new SeededRandom(1));
  const surroundings = { now: time.now, setTimer: time.setTimer };
  const server = await startLocalServer({ ports: 'none', surroundings, log: () => undefined });
  vi.stubGlobal('__SERVER_PROFILE__', server.profile);
  const request = new Api.contacts.ResolveUsername({ username: 'ben_harbor' });
  const chatId = String(server.control.runAs({ phone: ADA, request }).users[0].id);

  const devices = [1, 2].map((seed) => new SimulatedDevice(server, time, seed));
  for (const device of devices) {
    // startPage puts this id into the open message list and isReady looks for this chat, so it is
    // set before signing in.
    device.chatId = chatId;
    await device.signIn(ADA);
    await time.runUntil(() => device.isReady, MINUTE);
  }
  const stop = async () => {
    for (const { methods } of devices) void methods.destroy(true, true);
    await server.stop();
  };
  const [tablet, phone] = devices;
  return { time, server, chatId, tablet, phone, stop };
}

test('a device gets what the server can no longer tell it, and takes nothing of it back', async () => {
  const { time, server, chatId, tablet, phone, stop } = await startDevices();
  for (const { page } of [tablet, phone]) page.getActions().loadChatFolders();
  // Muted now and unmuted while the tablet is offline, so a tablet that kept its old state would
  // fail the check.
  phone.page.getActions().updateChatMutedState({ chatId, isMuted: true });
  tablet.page.getActions().loadPinnedMessages({ chatId, threadId: CHAT_MAIN_THREAD_ID });
  await time.pass(MINUTE);
  const { byId, orderedIds } = tablet.page.getGlobal().chatFolders;
  const folder = byId[orderedIds!.find((id) => byId[id])!];
  // Picks two chats that the folder neither includes nor pins, so adding them can't produce
  // duplicates.
  const [first, second] = Object.keys(tablet.page.getGlobal().chats.byId).filter(
    (id) => !folder.includedChatIds.includes(id) && !folder.pinnedChatIds?.includes(id),
  );

  tablet.network.goOffline();
  phone.page.getActions().editChatFolders({ chatId: first, idsToAdd: [folder.id], idsToRemove: [] });
  phone.page.getActions().updateChatMutedState({ chatId, isMuted: false });
  const { id: pinnedId } = phone.page.selectChat(phone.page.getGlobal(), chatId)!.lastMessage!;
  phone.page.getActions().pinMessage({ messageId: pinnedId, isUnpin: false, isOneSide: true, isSilent: true });
  await time.pass(MINUTE);
  // The next request for the difference fails, so the tablet has to learn in another way what it
  // missed. This is set up before it reconnects, because the request can follow at once.
  server.control.failNext({ request: 'updates.GetDifference', text: 'PERSISTENT_TIMESTAMP_EMPTY' });
  tablet.network.comeOnline();
  await time.pass(MINUTE);
  // If the tablet still had the old list here, writing the folder would remove the chat that the
  // phone has added. The expected list therefore ends with the first chat, then the second.
  tablet.page.getActions().editChatFolders({ chatId: second, idsToAdd: [folder.id], idsToRemove: [] });
  await time.pass(MINUTE);

  expect(tablet.page.selectPinnedIds(tablet.page.getGlobal(), chatId, CHAT_MAIN_THREAD_ID)).toContain(pinnedId);
  for (const { page } of [tablet, phone]) {
    const { chatFolders, settings } = page.getGlobal();
    expect(chatFolders.byId[folder.id].includedChatIds).toEqual([...folder.includedChatIds, first, second]);
    expect(settings.notifyExceptions[chatId].isMuted).toBe(false);
  }
  await stop();
});

test('what was written without a connection replaces nothing newer from another device', async () => {
  const { time, chatId, tablet, phone, stop } = await startDevices();
  const threadId = CHAT_MAIN_THREAD_ID;
  const saveDraft = ({ page }: SimulatedDevice, text: string) =>
    page.getActions().saveDraft({ chatId, threadId, text: { text } });
  const readDrafts = () =>
    [tablet, phone].map(({ page }) => page.selectDraft(page.getGlobal(), chatId, threadId)?.text?.text);
  const edit = ({ page }: SimulatedDevice, messageId: number, text: string) => {
    // editMessage gets no message id, so the message has to be marked as the edited one first.
    page.getActions().setEditingId({ messageId });
    page.getActions().editMessage({ messageList: { chatId, threadId, type: 'thread' }, text });
  };
  phone.write('First');
  await time.pass(MINUTE);
  const { id } = phone.page.selectChat(phone.page.getGlobal(), chatId)!.lastMessage!;
  const readTexts = () =>
    [tablet, phone].map(({ page }) => page.selectChatMessage(page.getGlobal(), chatId, id)?.content.text?.text);

  tablet.network.goOffline();
  // The tablet writes at minute 0, the phone at minute 1, and the tablet reconnects at minute 2.
  // The tablet's changes reach the server last but are older, so the phone's have to stay.
  saveDraft(tablet, 'Written first');
  edit(tablet, id, 'Edited first');
  await time.pass(MINUTE);
  saveDraft(phone, 'Written last');
  edit(phone, id, 'Edited last');
  await time.pass(MINUTE);
  tablet.network.comeOnline();
  await time.pass(MINUTE);
  expect(readDrafts()).toEqual(['Written last', 'Written last']);
  expect(readTexts()).toEqual(['Edited last', 'Edited last']);

  // What is newer still replaces the rest.
  tablet.network.goOffline();
  saveDraft(phone, 'Written before');
  await time.pass(MINUTE);
  // The order is reversed now: the draft is cleared a minute after the phone has saved it, so the
  // deletion is newer and wins on both devices.
  tablet.page.getActions().clearDraft({ chatId });
  edit(tablet, id, 'Edited again');
  await time.pass(MINUTE);
  tablet.network.comeOnline();
  await time.pass(MINUTE);
  expect(readDrafts()).toEqual([undefined, undefined]);
  expect(readTexts()).toEqual(['Edited again', 'Edited again']);

  // The tablet hasn't noticed yet that nothing gets through any longer.
  for (const wire of tablet.network.openWires) wire.isFrozen = true;
  tablet.write('Never a draft');
  saveDraft(phone, 'Written since');
  // A frozen wire drops everything but reports no closure, so the tablet gets more time here to
  // notice by itself and connect again.
  await time.pass(5 * MINUTE);
  expect(readDrafts()).toEqual(['Written since', 'Written since']);

  // Sending a message deletes its draft, but no other.
  for (const isReplaced of [false, true]) {
    saveDraft(tablet, 'Sent');
    await time.pass(MINUTE);
    tablet.network.goOffline();
    await time.pass(MINUTE);
    tablet.write('Sent');
    await time.pass(MINUTE);
    // In the second round the phone's draft is newer than the message, so sending the message must
    // leave it. In the first round the draft is still the sent text and disappears.
    if (isReplaced) saveDraft(phone, 'Written since');
    await time.pass(MINUTE);
    tablet.network.comeOnline();
    await time.pass(MINUTE);
    expect(readDrafts()).toEqual(isReplaced ? ['Written since', 'Written since'] : [undefined, undefined]);
  }

  // The window closes before the message and the next draft have left.
  tablet.network.goOffline();
  saveDraft(tablet, 'Sent');
  tablet.write('Sent');
  await time.pass(MINUTE);
  saveDraft(tablet, 'Written next');
  // The restart happens offline, so the unsent message and the next draft have to survive in what
  // is handed over. Sending the message afterwards must not delete that draft.
  await tablet.handOver();
  tablet.network.comeOnline();
  await time.pass(MINUTE);
  expect(readDrafts()).toEqual(['Written next', 'Written next']);
  await stop();
});

// Without texts, texts[0] is undefined, which fits both a chat that is gone and one without a last
// message.
test.each([
  ['is deleted', []],
  ['stays if somebody has written there since', ['Are you there?']],
])('a chat that was deleted without a connection, before a reload, %s', async (_what, texts) => {
  const { time, server, chatId, tablet, phone, stop } = await startDevices();
  tablet.network.goOffline();
  tablet.page.getActions().deleteHistory({ chatId });
  await time.pass(MINUTE);
  for (const text of texts) server.control.sendAs({ phone: BEN, to: ADA, text });
  // A reload keeps only what the page serializes for its cache, so the pending deletion has to be
  // part of that.
  await tablet.reload();
  tablet.network.comeOnline();
  await time.pass(MINUTE);
  for (const { page } of [tablet, phone]) {
    const { lastMessage } = page.selectChat(page.getGlobal(), chatId) ?? {};
    expect(lastMessage?.content.text?.text).toBe(texts[0]);
    expect(page.getGlobal().outbox).toEqual({});
  }
  await stop();
});
