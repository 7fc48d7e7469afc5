import { afterAll, beforeAll, expect, test, vi } from 'vitest';
import { WebSocket } from 'ws';
import { type LocalServer, startLocalServer } from '../../../localServer';
import { encodeJpeg } from '../../../localServer/files/jpeg';
import { drawLandscape } from '../../../localServer/seed/drawing/landscapes';
import { findDifferences, HeldMessages } from '../../../test/heldMessages';
import { openWorkerAccount } from '../../../test/workerAccount';
import type { OutgoingMessage } from '../../shared/localMessages/localMessages';
import type { AppAttachment, AppMessage } from '../../shared/types';
import { realSurroundings, type Surroundings } from '../kordex';

const ADA = '12025550101';
const BEN = '12025550102';
const WAIT = { interval: 10 };

let server: LocalServer;
let ada: Side;
let ben: Side;

type Side = Awaited<ReturnType<typeof openSide>>;

/** An account, the messages that its page holds, and a connection that tests can cut. */
async function openSide(phone: string, partner: string) {
  const sockets = new Set<{ close(): void }>();
  let isOnline = true;
  const openSocket: Surroundings['openSocket'] = (url, listener) => {
    if (!isOnline) {
      setTimeout(() => listener.onClose({ code: 1006, reason: '', wasClean: false }));
      return { send: () => undefined, close: () => undefined };
    }
    const socket = realSurroundings.openSocket(url, listener);
    sockets.add(socket);
    return socket;
  };
  const account = await openWorkerAccount(server, phone, { ...realSurroundings, openSocket });
  const chats = [await account.findChat(partner)];
  const held = new HeldMessages(chats.map(({ id }) => id));
  const timer = setInterval(() => {
    for (const update of account.updates.splice(0)) {
      if (update['@type'] === 'requestSync') void held.load(account.methods, chats);
      else held.apply(update);
    }
  }, 5);
  await held.load(account.methods, chats);
  return {
    ...account,
    chat: chats[0],
    messages: () => held.of(chats[0].id),
    /** Returns whether the connection was open. */
    goOffline() {
      const wasOnline = isOnline;
      isOnline = false;
      for (const socket of sockets) socket.close();
      return wasOnline;
    },
    goOnline() {
      isOnline = true;
    },
    async close() {
      clearInterval(timer);
      await account.close();
    },
  };
}

beforeAll(async () => {
  server = await startLocalServer({ log: () => undefined });
  vi.stubGlobal('WebSocket', WebSocket);
  vi.stubGlobal('__SERVER_PROFILE__', server.profile);
  ada = await openSide(ADA, 'ben_harbor');
  ben = await openSide(BEN, 'ada_winter');
});
afterAll(async () => {
  await Promise.all([ada.close(), ben.close()]);
  await server.stop();
  vi.unstubAllGlobals();
});

function makePhoto(): AppAttachment {
  const file = new Blob([Uint8Array.from(encodeJpeg(drawLandscape(1, 64, 48)))]);
  const quick = { width: 64, height: 48 };
  return { filename: 'view.jpg', file, blobUrl: 'blob:', mimeType: 'image/jpeg', size: file.size, quick };
}

const poll = {
  summary: {
    question: 'Where to?',
    answers: [
      { text: 'North', option: '0' },
      { text: 'South', option: '1' },
    ],
  },
};
const notes = new Blob(['Notes']);

/** Sends one message of each kind, then forwards one and edits one. Returns the number of new messages. */
async function writeAll(disturb: () => void): Promise<number> {
  const { methods, messages } = ada;
  const before = messages();
  const chat = { ...ada.chat, lastMessage: before.at(-1) };
  const groupedId = `Album after ${before.length}`;
  const contents: Partial<OutgoingMessage>[] = [
    { text: 'see example.org' },
    { text: 'View', attachment: makePhoto() },
    { attachment: makePhoto(), groupedId },
    { text: 'Second', attachment: makePhoto(), groupedId },
    { attachment: { filename: 'notes.txt', file: notes, blobUrl: 'blob:', mimeType: 'text/plain', size: notes.size } },
    { poll },
  ];
  await Promise.all(
    contents.map((content) => {
      disturb();
      return methods.sendMessage({ chat, ...content });
    }),
  );
  const isSent = ({ id, content }: AppMessage) => Number.isInteger(id) && content.text?.text === contents[0].text;
  const message = await vi.waitUntil(() => messages().slice(before.length).find(isSent), WAIT);
  disturb();
  await methods.forwardMessages({ fromChat: chat, toChat: chat, messages: [message] });
  await methods.editMessage({ chat, message, text: 'Edited' });
  return contents.length + 1;
}

/** The last messages, without the fields that differ between the two accounts. */
function readShared({ messages }: Side, count: number): AppMessage[] {
  return messages()
    .slice(-count)
    .map((message, index) => ({ ...message, id: index, chatId: '', isOutgoing: false }));
}

const goAwayForLong = () => {
  if (!ben.goOffline()) return;
  for (let index = 0; index < 5000; index++) server.control.sendAs({ phone: ADA, to: BEN, text: `Message ${index}` });
};

test.each([
  ['over a good line', () => undefined],
  ['although the line breaks again and again', () => server.control.cutConnections()],
  ['although updates overtake each other', () => server.control.delayNextUpdate({ phone: BEN, ms: 200 })],
  ['after an absence of 5,000 messages', goAwayForLong],
])('all messages of one account reach the other, %s', async (_, disturb) => {
  const count = await writeAll(disturb);
  ben.goOnline();
  await vi.waitFor(() => {
    const written = readShared(ada, count);
    expect(written.map(({ content }) => content.text?.text)).toEqual(
      expect.arrayContaining(['Edited', 'see example.org']),
    );
    expect(findDifferences(readShared(ben, count), written)).toEqual([]);
  }, WAIT);
});
