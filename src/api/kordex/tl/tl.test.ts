/*
 * Turns protocol objects, byte strings and containers into their binary form and reads them back,
 * comparing sizes, reader positions and field values. Most cases take `getBytes()` of an `Api`
 * object and give it to a new reader, so writing and reading are tested against each other. One
 * case pins exact bytes in hex, because a mistake made alike in both directions would survive a
 * round trip. The container cases assemble their messages by hand with `BinaryWriter`.
 */
import { gzipSync } from 'node:zlib';
import { describe, expect, test } from 'vitest';
import { TypeNotFoundError } from '../errors';
import {
  Api,
  BinaryReader,
  BinaryWriter,
  findClass,
  GZIPPacked,
  MessageContainer,
  RPCResult,
  serializeBytes,
  serializeResult,
  type TlRequest,
} from '.';

const read = (bytes: Uint8Array) => new BinaryReader(bytes).tgReadObject();
const hex = (bytes: Uint8Array) => Buffer.from(bytes).toString('hex');

describe('byte strings', () => {
  // Each row has the content length and the whole size with prefix and padding. 253 bytes need a
  // prefix of 1, and 254 is rounded up to 256. From 254 bytes on the prefix takes 4, so 258
  // becomes 260.
  test.each([
    [0, 4],
    [3, 4],
    [253, 256],
    [254, 260],
    [65536, 65540],
  ])('%i bytes take %i on the wire', (length, size) => {
    const value = new Uint8Array(length).fill(7);
    const bytes = serializeBytes(value);
    expect(bytes.length).toBe(size);
    const reader = new BinaryReader(bytes);
    expect(Buffer.compare(reader.tgReadBytes(), value)).toBe(0);
    // The reader has to skip the padding too, otherwise the next field would be read from the
    // middle of a word.
    expect(reader.tellPosition()).toBe(size);
  });

  test('the length of a text is counted in bytes', () => {
    // In UTF-8 this text takes 3 + 12 + 1 + 4 = 20 bytes, but its `length` is 10. The byte order
    // mark in front has to survive, although a `TextDecoder` drops it by default.
    const text = '\uFEFFпривет 👋';
    expect(new BinaryReader(serializeBytes(text)).tgReadString()).toBe(text);
  });

  test('what the length field cannot hold is refused, not cut', () => {
    // This is one more than three bytes can hold. Shifted left by 8 in 32 bits, the length would
    // become 0 and the contents would be read as further fields.
    expect(() => serializeBytes(new Uint8Array(16_777_216))).toThrow(RangeError);
    expect(() => serializeBytes(5 as unknown as string)).toThrow('Bytes or str expected, not number');
  });

  test('bytes that were read own their memory', () => {
    const { bytes } = read(new Api.upload.File({ bytes: new Uint8Array(5) }).getBytes()) as Api.upload.File;
    // A mere view would show the size of the whole message here. With a buffer of their own, the
    // bytes don't keep the message in memory.
    expect(bytes.buffer.byteLength).toBe(5);
  });
});

describe('objects', () => {
  test('an object is its id and its fields in order', () => {
    const peer = new Api.InputPeerUser({ userId: 5n, accessHash: 7n });
    // The id comes first as four bytes, then 5 and 7 as eight bytes each, all with the least
    // significant byte first.
    expect(hex(peer.getBytes())).toBe('4ca5e8dd05000000000000000700000000000000');
  });

  test('numbers left out are zero, and decimal texts are numbers', () => {
    const peer = new Api.InputPeerSelf();
    expect(read(new Api.messages.GetHistory({ peer, limit: 3 }).getBytes())).toMatchObject({
      className: 'messages.GetHistory',
      offsetId: 0,
      limit: 3,
      hash: 0n,
    });
    // The cast gets texts past the compiler, as happens with values from URLs. The writer converts
    // them with `Number`.
    const fromAddress = { lat: '1.5', long: '-2', accuracyRadius: '30' } as unknown as { lat: number };
    expect(read(new Api.InputGeoPoint(fromAddress).getBytes())).toMatchObject({
      lat: 1.5,
      long: -2,
      accuracyRadius: 30,
    });
  });

  test('only unset fields and false marks are left out', () => {
    // A check for truthiness would drop the empty text, the zero and the empty list, though they
    // differ from fields that were not given.
    const empty = {
      peer: new Api.InputPeerSelf(),
      id: 1,
      noWebpage: false,
      message: '',
      scheduleDate: 0,
      entities: [],
    };
    const edit = read(new Api.messages.EditMessage(empty).getBytes()) as Api.messages.EditMessage;
    expect(edit).toMatchObject({ noWebpage: false, message: '', scheduleDate: 0, entities: [], media: undefined });
    // An unset field still becomes a key of the object that was read, with the value undefined.
    expect(Object.keys(edit)).toContain('media');

    // Unlike the mark `noWebpage`, this field carries a Boolean value of its own. An explicit
    // false is sent, and only a field that was left out comes back as undefined.
    const change = new Api.account.ChangeAuthorizationSettings({ hash: 1n, callRequestsDisabled: false });
    expect(read(change.getBytes())).toMatchObject({
      callRequestsDisabled: false,
      encryptedRequestsDisabled: undefined,
    });
  });

  test('fields with flags in different flags words are told apart', () => {
    const channel = {
      id: 1n,
      title: 'News',
      photo: new Api.ChatPhotoEmpty(),
      creator: true,
      maxStoryId: 9,
      emojiStatus: new Api.EmojiStatus({ documentId: -1n }),
    };
    // A bit looked up in the wrong word would make the reader take or skip a field and misread
    // what follows. Hence unset fields are compared as well as set ones. The id of -1n also shows
    // that 64-bit numbers keep their sign.
    expect(read(new Api.Channel(channel).getBytes())).toMatchObject({ ...channel, left: false, username: undefined });
  });

  test('a copy from another thread becomes an object again by its class name', () => {
    const set = new Api.messages.SearchStickerSets({ q: 'cat', hash: 1n });
    // The clone keeps own properties but loses the prototype, and with it `getBytes`. `className`
    // is what leads back to the class.
    const copy = structuredClone(set) as unknown as Record<string, unknown>;
    const revived = new (findClass(copy.className as string)!)(copy);
    expect(revived).toBeInstanceOf(Api.messages.SearchStickerSets);
    expect(revived.getBytes()).toEqual(set.getBytes());
    // Every plain object inherits `constructor`, so a lookup that doesn't ask for own names would
    // return something that is no protocol class.
    expect(findClass('messages.constructor')).toBeUndefined();
  });

  test('an unknown id is reported with the reader standing at it', () => {
    // Four bytes are enough for an id, so the failure comes from the id being unknown and not from
    // the end of the data.
    const reader = new BinaryReader(new Uint8Array([1, 2, 3, 4, 5]));
    expect(() => reader.tgReadObject()).toThrow(TypeNotFoundError);
    expect(reader.tellPosition()).toBe(0);
  });
});

// The answer is read by the request's own `readResult`, so ids come back as bigint and counts as
// number. The empty `id` lists play no part in that.
test.each<[string, TlRequest, unknown]>([
  ['a yes', new Api.auth.ResetAuthorizations(), true],
  ['ids', new Api.photos.DeletePhotos({ id: [] }), [1n, -5n]],
  ['numbers', new Api.stories.GetPeerMaxIDs({ id: [] }), [0, 7]],
  ['objects', new Api.users.GetUsers({ id: [] }), [expect.objectContaining({ className: 'UserEmpty', id: 4n })]],
])('a request reads %s as the other side wrote it', (name, request, answer) => {
  // The expected value of this row is a matcher and can't be written to bytes, so a real object is
  // sent in its place.
  const given = name === 'objects' ? [new Api.UserEmpty({ id: 4n })] : answer;
  expect(request.readResult(new BinaryReader(serializeResult(request, given)))).toEqual(answer);
});

describe('containers', () => {
  // Each body is preceded by its message id, an int and its length. The index serves as the id, so
  // the first body is message 0n.
  const pack = (...bodies: Uint8Array[]) => {
    const writer = new BinaryWriter();
    writer.writeInt(MessageContainer.CONSTRUCTOR_ID);
    writer.writeInt(bodies.length);
    for (const [index, body] of bodies.entries()) {
      writer.writeLong(index);
      writer.writeInt(1);
      writer.writeInt(body.length);
      writer.write(body);
    }
    return writer.getValue();
  };
  // The body has no length in front of it: it reaches to the end of the message. 77n is the id of
  // the request that is answered.
  const rpcResult = (body: Uint8Array) => {
    const writer = new BinaryWriter();
    writer.writeInt(RPCResult.CONSTRUCTOR_ID);
    writer.writeLong(77n);
    writer.write(body);
    return writer.getValue();
  };
  const gzipPacked = (data: Uint8Array) => {
    const writer = new BinaryWriter();
    writer.writeInt(GZIPPacked.CONSTRUCTOR_ID);
    writer.writeBytes(gzipSync(data));
    return writer.getValue();
  };
  const pong = new Api.Pong({ msgId: 4n, pingId: 7n }).getBytes();

  test('messages beside an unknown one are read, each within its own length', () => {
    // The padded pong has 8 spare bytes behind its fields. The last message is found only if the
    // reader goes by the stated length and not by where the object ended.
    const unknown = new Uint8Array(12).fill(1);
    const padded = new Uint8Array(pong.length + 8);
    padded.set(pong);
    const { messages, unreadable } = read(pack(unknown, rpcResult(pong), padded, pong)) as MessageContainer;
    expect(messages.map(({ msgId }) => msgId)).toEqual([1n, 2n, 3n]);
    // The body stays as bytes, because only the request knows how to read it.
    expect(messages[0]!.obj).toMatchObject({ reqMsgId: 77n, body: pong });
    expect(messages[2]!.obj).toMatchObject({ className: 'Pong', pingId: 7n });
    expect(unreadable).toEqual([{ msgId: 0n, error: expect.any(TypeNotFoundError) }]);
  });

  test('a result is an error, packed, or left to its request', () => {
    const error = new Api.RpcError({ errorCode: 420, errorMessage: 'FLOOD_WAIT_3' });
    expect(read(rpcResult(error.getBytes()))).toMatchObject({
      error: { errorMessage: 'FLOOD_WAIT_3' },
      body: undefined,
    });
    // `openBody` hides whether the result was packed, so both forms are read in the same way.
    for (const body of [pong, gzipPacked(pong)]) {
      expect((read(rpcResult(body)) as RPCResult).openBody().tgReadObject()).toMatchObject({ pingId: 7n });
    }
    expect((read(gzipPacked(pong)) as GZIPPacked).readObject()).toMatchObject({ pingId: 7n });
  });
});
