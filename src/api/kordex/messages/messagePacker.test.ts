/*
 * Checks how queued requests are cut into batches, numbered and made to wait for one another. The
 * tests fill the queue, call `get` and look at the batch or parse its bytes with `unpack`. The
 * packer numbers messages but doesn't encrypt them, so an `AuthKey` without a key is enough. A
 * call to `get` takes requests out of the queue and gives them ids, so the order of calls matters.
 */
import { beforeEach, expect, test } from 'vitest';

import { AuthKey } from '../keyExchange/authKey';
import { Logger } from '../logger';
import { Api, BinaryReader, MessageContainer, type TlObject } from '../tl';
import { MessagePacker } from './messagePacker';
import { EncryptionState } from './messageState';
import { PendingRequest } from './pendingRequest';
import { SendingOrder } from './sendingOrder';

let packer: MessagePacker;

beforeEach(() => {
  Logger.setLevel('error');
  // A fresh state starts its sequence at 0, on which the expected numbers 1, 3 and 4 depend.
  packer = new MessagePacker(new EncryptionState(new AuthKey()), new Logger());
});

const makePing = () => new PendingRequest(new Api.Ping({ pingId: 1n }));
const makeSending = (message: string, peer: Api.TypeInputPeer = new Api.InputPeerSelf()) => {
  const request = new Api.messages.SendMessage({ peer, message, randomId: 1n });
  return new PendingRequest(request);
};
const makePart = (size: number) =>
  new PendingRequest(new Api.upload.SaveFilePart({ fileId: 1n, filePart: 0, bytes: new Uint8Array(size) }));

/** Returns the sequence numbers and objects that the server gets. Those of the container itself come last. */
function unpack(data: Uint8Array) {
  const reader = new BinaryReader(data);
  const msgId = reader.readLong();
  const seqNo = reader.readInt();
  // The length field doesn't count the header: 8 bytes of id, 4 of sequence number and 4 of
  // length.
  expect(reader.readInt()).toBe(data.length - 16);
  const content = reader.tgReadObject() as TlObject | MessageContainer;
  const messages = content instanceof MessageContainer ? content.messages : [];
  return { msgId, seqNo, content, messages };
}

test('requests and notices share one message, numbered by what needs an answer', () => {
  const ack = new PendingRequest(new Api.MsgsAck({ msgIds: [5n] }));
  packer.extend([makePing(), makePing(), ack]);
  const { batch, data } = packer.get()!;
  const { msgId, seqNo, messages } = unpack(data);
  // The pings get 0 * 2 + 1 = 1 and 1 * 2 + 1 = 3. The ack and the container don't advance the
  // counter, so both get 2 * 2 = 4.
  expect(messages.map((message) => message.seqNo)).toEqual([1, 3, 4]);
  expect(seqNo).toBe(4);
  expect(messages.map((message) => message.msgId)).toEqual(batch.map((request) => request.msgId));
  expect(batch.map((request) => request.containerId)).toEqual([msgId, msgId, msgId]);
});

test('many requests leave in batches of a hundred', () => {
  for (let i = 0; i < 150; i++) packer.append(makePing());
  expect([packer.get()?.batch.length, packer.get()?.batch.length, packer.get()]).toEqual([100, 50, undefined]);
});

test('file parts leave one by one, so that a slow line soon brings an answer', () => {
  const parts = [makePart(131_072), makePart(131_072)];
  packer.extend([makePing(), ...parts]);
  // The ping and the first part together exceed 128 * 1024 = 131072 bytes, which closes the batch
  // before the second part is taken.
  expect([packer.get()?.batch.length, packer.get()?.batch]).toEqual([2, [parts[1]]]);
});

test('an edit runs after the previous edit', () => {
  const order = new SendingOrder();
  const edits = ['first', 'second'].map(
    (message) => new PendingRequest(new Api.messages.EditMessage({ peer: new Api.InputPeerSelf(), id: 1, message })),
  );
  for (const edit of edits) order.join(edit);
  expect(edits[1].after).toBe(edits[0]);
});

test('messages to a chat run in order, and wait neither for other chats nor for finished requests', () => {
  const order = new SendingOrder();
  const [first, second, elsewhere] = [
    makeSending('first'),
    makeSending('second'),
    makeSending('elsewhere', new Api.InputPeerChat({ chatId: 1n })),
  ];
  for (const request of [first, second, elsewhere]) order.join(request);
  packer.append(first);
  // Gives `first` its message id. Without one, `second` would be written without `InvokeAfterMsg`.
  packer.get();
  for (const request of [second, elsewhere]) packer.append(request);
  const { messages } = unpack(packer.get()!.data);
  expect(messages[0].obj).toBeInstanceOf(Api.InvokeAfterMsg);
  expect(messages[0].obj).toMatchObject({ msgId: first.msgId, query: { message: 'second' } });
  expect(messages[1].obj).toBeInstanceOf(Api.messages.SendMessage);

  first.finish();
  // `second` still has `first` in `after`, but `#write` ignores that link once `first` is
  // finished. As the only request it leaves without a container.
  packer.append(second);
  expect(unpack(packer.get()!.data).content).toBeInstanceOf(Api.messages.SendMessage);
});

test('requests that are too long or aborted do not delay the others', async () => {
  const abort = new AbortController();
  const aborted = new PendingRequest(new Api.Ping({ pingId: 1n }), abort.signal);
  abort.abort();
  const tooLong = makePart(1_044_448);
  const large = [makePart(600_000), makePart(600_000)];
  packer.extend([aborted, tooLong, ...large]);
  // The aborted request adds nothing to the size and the refused one resets it to 0. So `large[0]`
  // starts from nothing, and its 600000 bytes close the batch.
  expect(packer.get()?.batch).toEqual([large[0]]);
  expect(packer.get()?.batch).toEqual([large[1]]);
  await expect(aborted.promise).rejects.toThrow('Request aborted');
  await expect(tooLong.promise).rejects.toThrow('Request Payload is too big');
  expect(packer.getBeacon(tooLong)).toBeUndefined();
});

test('an empty entry ends `wait` and is not sent', async () => {
  // Must come before `append`: with an entry in the queue, `wait` would resolve at once and show
  // nothing about waking.
  const woken = packer.wait();
  packer.append(undefined);
  await woken;
  // The last entry is empty, so `get` only removes the empty entries.
  expect(packer.get()).toBeUndefined();
  const request = makePing();
  packer.append(request);
  expect(packer.takeAll()).toEqual([request]);
});
