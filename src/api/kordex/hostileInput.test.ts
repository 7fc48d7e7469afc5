/*
 * Feeds random, damaged and oversized packets to the reader and to the handling of incoming
 * messages. The helpers at the top build packets by hand, so that counts and lengths can lie. One
 * group of tests checks that bad input ends in an error of a known kind and reaches the waiting
 * request. The other checks that reading stops before a small packet has taken much memory.
 */
import { setFlagsFromString } from 'node:v8';
import { runInNewContext } from 'node:vm';
import { gzipSync } from 'node:zlib';
import { expect, test } from 'vitest';
import { SeededRandom } from '../../../test/simulation/simulatedTime';
import { InvalidDataError, TypeNotFoundError } from './errors';
import { AuthKey } from './keyExchange/authKey';
import { Logger } from './logger';
import { MessagePacker } from './messages/messagePacker';
import { EncryptionState } from './messages/messageState';
import { PendingRequest } from './messages/pendingRequest';
import { IncomingMessages } from './sender/incomingMessages';
import { realSurroundings } from './surroundings';
import { Api, BinaryReader, BinaryWriter, GZIPPacked, MessageContainer, RPCResult, TLMessage } from './tl';
import { ReadingLimits } from './tl/reader';

const MIB = 2 ** 20;
const VECTOR_ID = 0x1cb5c415;
/**
 * `answer` writes this id and `receive` gives it to each request, which is how a made-up answer
 * refers to the request that waits for it.
 */
const REQUEST_ID = 77n;

const write = (fill: (writer: BinaryWriter) => void) => {
  const writer = new BinaryWriter();
  fill(writer);
  return writer.getValue();
};

/**
 * Builds a container: its id, the number of messages, then for each message an id, a sequence
 * number, the length of the body and the body. The position in the list serves as message id.
 */
const pack = (bodies: Uint8Array[]) =>
  write((writer) => {
    writer.writeInt(MessageContainer.CONSTRUCTOR_ID);
    writer.writeInt(bodies.length);
    for (const [index, body] of bodies.entries()) {
      writer.writeLong(index);
      writer.writeInt(1);
      writer.writeInt(body.length);
      writer.write(body);
    }
  });

const answer = (body: Uint8Array) =>
  write((writer) => {
    writer.writeInt(RPCResult.CONSTRUCTOR_ID);
    writer.writeLong(REQUEST_ID);
    writer.write(body);
  });

const gzip = (data: Uint8Array) =>
  write((writer) => {
    writer.writeInt(GZIPPacked.CONSTRUCTOR_ID);
    writer.writeBytes(gzipSync(data));
  });

/**
 * Builds a vector of equal elements. The count is written as given, and 0 makes an empty list.
 */
const repeat = (element: Uint8Array, count: number) =>
  write((writer) => {
    writer.writeInt(VECTOR_ID);
    writer.writeInt(count);
    for (let i = 0; i < count; i++) writer.write(element);
  });

/** Handles messages as a sender does. `faults` collects the errors that it logs. */
function makeReceiver() {
  const faults: string[] = [];
  const logger = new Logger();
  // Replaced on this one logger, so that errors which the handling logs instead of throwing are
  // noticed too.
  logger.error = (text) => faults.push(text);
  const state = new EncryptionState(new AuthKey());
  const sendQueue = new MessagePacker(state, logger);
  const ignore = () => undefined;
  const incoming = new IncomingMessages({
    surroundings: realSurroundings,
    state,
    sendQueue,
    logger,
    isLongPolling: () => false,
    onUpdate: ignore,
    onTimeOffset: ignore,
    onAuthorizationLost: ignore,
    onSessionLost: ignore,
  });

  // An error of `tgReadObject` leaves this function as an exception, before any message is
  // processed. Errors that are logged during processing end up in `faults` instead.
  function receive(packet: Uint8Array, request = new PendingRequest(new Api.updates.GetState())) {
    request.msgId = REQUEST_ID;
    incoming.expectAnswer(request);
    incoming.process(new TLMessage(1n, 1, new BinaryReader(packet).tgReadObject()));
    // Drops whatever the message caused to be queued for sending, so that nothing piles up over
    // the many rounds that share one receiver.
    sendQueue.clear();
  }
  return { receive, faults };
}

test('whatever arrives ends in a value or an error of a known kind', () => {
  Logger.setLevel('error');
  // Differs from run to run, so repeated runs cover new input. The seed is part of the failure
  // text, and putting it here repeats the same packets.
  const seed = Math.floor(Math.random() * 2 ** 32);
  const random = new SeededRandom(seed);
  const message = new Api.Message({
    id: 5,
    peerId: new Api.PeerUser({ userId: 1n }),
    date: 1,
    message: 'x'.repeat(300),
    entities: [new Api.MessageEntityPre({ offset: 0, length: 2, language: 'ts' })],
    media: new Api.MessageMediaGeo({ geo: new Api.GeoPoint({ long: 1, lat: 2, accessHash: 3n }) }),
  });
  const updates = new Api.Updates({
    updates: [new Api.UpdateNewMessage({ message, pts: 1, ptsCount: 1 }), new Api.UpdateConfig()],
    users: [new Api.UserEmpty({ id: 5n })],
    chats: [],
  }).getBytes();
  const pong = new Api.Pong({ msgId: 4n, pingId: 7n }).getBytes();
  const refusal = new Api.RpcError({ errorCode: 420, errorMessage: 'FLOOD_WAIT_3' }).getBytes();
  const notice = new Api.BadMsgNotification({ badMsgId: REQUEST_ID, badMsgSeqno: 1, errorCode: 32 }).getBytes();
  const packed = gzip(updates);
  const samples = [
    updates,
    packed,
    answer(packed),
    answer(refusal),
    pack([updates, answer(pong), pong, notice, packed]),
  ];

  // Two requests and five samples alternate at different rates, so within ten rounds each sample
  // meets both requests.
  const requests = [new Api.updates.GetState(), new Api.photos.DeletePhotos({ id: [] })];
  const { receive, faults } = makeReceiver();
  for (let round = 0; round < 100_000; round++) {
    const sample = samples[round % samples.length];
    // `slice` copies the sample. The changes below are written into the packet and would otherwise
    // add up in the sample itself.
    const packet = random.happens(0.1) ? random.bytes(random.between(0, 100)) : sample.slice();
    const end = random.happens(0.1) ? random.between(0, packet.length) : packet.length;
    for (let changes = random.between(1, 5); changes > 0; changes--) {
      // The index is rounded down because a typed array ignores writes to a fractional index. The
      // value needs no rounding, since the array cuts off fractions itself. In an empty packet the
      // write has no effect.
      packet[Math.floor(random.between(0, packet.length))] = random.between(0, 256);
    }
    try {
      receive(packet.subarray(0, end), new PendingRequest(requests[round % requests.length]));
    } catch (error) {
      // These two kinds are the expected outcome of unreadable data. Anything else is kept as text
      // and judged below.
      if (!(error instanceof InvalidDataError || error instanceof TypeNotFoundError)) faults.push(String(error));
    }
    // An error of the language, such as `TypeError`, is a bug of the library.
    const unknown = faults.splice(0).find((text) => /\wError/.test(text));
    // The pattern wants a letter directly before “Error”: “TypeError: …” counts, while a plain
    // “Error: …” does not. The library's own classes print as the latter, since they set no
    // `name`. The list has just been emptied, so a round answers only for its own errors.
    if (unknown) throw new Error(`Seed ${seed}, round ${round}: ${unknown}`);
  }
});

/**
 * The first 20 bytes stay as they are, so the packet still announces packed data, but the rest of
 * that data is overwritten and cannot be unpacked.
 */
const damaged = gzip(new Uint8Array(1000)).fill(0, 20);

test.each([
  ['damaged', answer(damaged)],
  ['damaged beside others', pack([answer(damaged), new Api.MsgsAck({ msgIds: [] }).getBytes()])],
  ['too large once unpacked', answer(gzip(new Uint8Array(2 ** 26)))],
])('a packed answer that is %s fails its request', async (_, packet) => {
  const request = new PendingRequest(new Api.updates.GetState());
  // Must return normally: the error has to reach the caller through the promise of the request,
  // not as an exception here.
  makeReceiver().receive(packet, request);
  await expect(request.promise).rejects.toThrow(InvalidDataError);
});

// The flag affects only contexts that are created after it is set. That is why `gc` is fetched
// from a new context and not from the global object.
setFlagsFromString('--expose-gc');
const collectGarbage = runInNewContext('gc') as () => void;

/**
 * Collects garbage first, so that only memory still in use counts. The contents of array buffers
 * lie outside the JavaScript heap and have to be added.
 */
function measureMemory(): number {
  collectGarbage();
  const { heapUsed, arrayBuffers } = process.memoryUsage();
  return heapUsed + arrayBuffers;
}

/** Measures the memory when a packet is refused, while everything read from it is still held. */
class WatchedLimits extends ReadingLimits {
  /**
   * Stays 0 unless a claim is refused.
   */
  taken = 0;
  readonly #before = measureMemory();

  override claim(bytes: number) {
    try {
      super.claim(bytes);
    } catch (error) {
      // Has to happen here, inside the failing call. Once the error has left the reader, the
      // half-read objects are no longer referenced and the measurement would miss them.
      this.taken = measureMemory() - this.#before;
      throw error;
    }
  }
}

/**
 * Values wrap to 32 bits, so -(2 ** 31) is stored as 0x80000000, which is a negative count when
 * read as a signed number.
 */
const words = (...values: number[]) => new Uint8Array(Uint32Array.from(values).buffer);

const emptyObject = new Api.ReactionEmpty().getBytes();
const emptyBytes = new Api.auth.LoginToken({ expires: 0, token: new Uint8Array() }).getBytes();
const emptyList = repeat(emptyObject, 0);
/**
 * The same small packet 50 times over. Unpacked, they would come to five million objects, although
 * each one alone holds only 100,000.
 */
const packedAnswers = Array<Uint8Array>(50).fill(answer(gzip(repeat(emptyObject, 1e5))));
const unknown = new Uint8Array(4);
/** One letter outside of Latin-1 makes the engine store every letter in two bytes. */
const wideText = new Api.JsonString({ value: `ā${'a'.repeat(2 ** 23)}` }).getBytes();

/**
 * Opens what the reader leaves closed: the messages of a container, the body of an answer and
 * packed data. `map` collects the results, so what earlier messages held stays in memory while
 * later ones are opened.
 */
function readAll(value: unknown): unknown {
  if (value instanceof MessageContainer) return value.messages.map(({ obj }) => readAll(obj));
  if (value instanceof RPCResult) return value.openBody().tgReadObject();
  return value instanceof GZIPPacked ? value.readObject() : value;
}

// The rows hold functions, so each large packet is built only when its own test runs.
test.each<[string, () => Uint8Array]>([
  ['hundreds of packed megabytes', () => gzip(new Uint8Array(2 ** 28))],
  ['two million empty objects', () => repeat(emptyObject, 2e6)],
  ['empty byte strings', () => repeat(emptyBytes, 5e5)],
  ['empty lists', () => repeat(emptyList, 1e6)],
  ['wide texts', () => gzip(repeat(wideText, 3))],
  ['unreadable messages', () => pack(Array(33_000).fill(unknown))],
  ['a list without its elements', () => words(VECTOR_ID, 0x7fffffff)],
  ['lists in lists', () => words(...Array.from({ length: 4000 }, (_, i) => (i % 2 ? 1 : VECTOR_ID)))],
  ['answers that are packed', () => pack(packedAnswers)],
  [
    'the same after a count below zero',
    () => pack([words(MessageContainer.CONSTRUCTOR_ID, -(2 ** 31)), ...packedAnswers]),
  ],
])('%s: an error comes before 64 MB are taken', (_, make) => {
  // The packet has to exist before the limits, which measure the memory in use when they are
  // created. Otherwise the packet would count as taken by the reader.
  const packet = make();
  const limits = new WatchedLimits();
  expect(() => readAll(new BinaryReader(packet, limits).tgReadObject())).toThrow(InvalidDataError);
  // The packet itself is in memory twice, encrypted and decrypted.
  expect(limits.taken + 2 * packet.length).toBeLessThan(64 * MIB);
});

test('containers within containers are opened as far as is reasonable', () => {
  // Each level takes 24 bytes: 4 for the container's id, 4 for the count, 8 for the message id,
  // and 4 each for sequence number and length. Together they make 7.2 million bytes.
  const levels = 300_000;
  const packet = write((writer) => {
    for (let rest = levels - 1; rest >= 0; rest--) {
      writer.writeInt(MessageContainer.CONSTRUCTOR_ID);
      writer.writeInt(1);
      writer.writeLong(1);
      writer.writeInt(1);
      // The length of everything further in: 299,999 * 24 = 7,199,976 for the outermost message,
      // and 0 for the innermost, whose body is empty.
      writer.writeInt(rest * 24);
    }
  });
  // Reading has to return the outer container. A reader that called itself for each of the levels
  // would be at risk of overflowing the call stack.
  expect(new BinaryReader(packet).tgReadObject()).toBeInstanceOf(MessageContainer);
});
