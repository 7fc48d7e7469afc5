/*
 * Checks the schema parser against known constructor ids and short declarations written inline.
 * Ids and checksums are tested on single lines first, then `parseTl` runs over a small schema with
 * comments and section markers, and last a broken line must throw.
 */
import { expect, test } from 'vitest';
import { computeConstructorId, crc32, parseLine, parseTl } from './schema';

// The `resPQ` line covers two rewrites before hashing: `pq:bytes` counts as `pq:string`, and
// `Vector<long>` as `Vector long`.
test.each([
  ['bc799737', 'boolFalse = Bool;'],
  ['1cb5c415', 'vector {t:Type} # [ t ] = Vector t;'],
  ['dde8a54c', 'inputPeerUser user_id:long access_hash:long = InputPeer;'],
  ['da9b0d0d', 'invokeWithLayer {X:Type} layer:int query:!X = X;'],
  ['05162463', 'resPQ nonce:int128 server_nonce:int128 pq:bytes server_public_key_fingerprints:Vector<long> = ResPQ;'],
  ['2144ca19', 'rpc_error error_code:int error_message:string = RpcError;'],
])('id %s belongs to %s', (id, line) => {
  // `toString(16)` drops leading zeros, so 05162463 would come out one digit short without the
  // padding.
  expect(computeConstructorId(line).toString(16).padStart(8, '0')).toBe(id);
});

test('flags of type true do not count for the id, other conditions do', () => {
  const id = computeConstructorId('a flags:# b:int = C;');
  // Both conditional `true` fields are cut out with their leading space, which leaves exactly the
  // text hashed above.
  expect(computeConstructorId('a flags:# x:flags.0?true b:int y:flags2.3?true = C;')).toBe(id);
  expect(computeConstructorId('a flags:# x:flags.0?int b:int = C;')).not.toBe(id);
});

test('the checksum of a type tells its constructors apart from others', () => {
  expect(crc32('InputPeer')).toBe(0xc91c90b6);
  expect(crc32('Updates')).toBe(0x8af52aac);
});

test('names, flags, vectors and bare types', () => {
  const [user, salts, layer, resPq] = parseTl(`
// only a comment
user#215c4438 flags:# self:flags.10?true flags2:# can_edit:flags2.3?true access_hash:flags.0?long = User; // tail
help.future_salts#ae500895 req_msg_id:long salts:vector<future_salt> = FutureSalts;
---functions---
invokeWithLayer#da9b0d0d {X:Type} layer:int query:!X = X;
---types---
resPQ#05162463 pq:string = ResPQ;`);

  expect([...user!.argsConfig.keys()]).toEqual(['flags', 'self', 'flags2', 'canEdit', 'accessHash']);
  expect(user!.argsConfig.get('canEdit')).toMatchObject({ isFlag: true, flagGroup: 2, flagIndex: 3, type: 'true' });
  expect(salts).toMatchObject({ namespace: 'help', name: 'FutureSalts', isFunction: false });
  // Lowercase `vector` means no vector id, and lowercase `future_salt` means elements without
  // constructor ids.
  expect(salts!.argsConfig.get('salts')).toMatchObject({
    isVector: true,
    useVectorId: false,
    type: 'future_salt',
    skipConstructorId: true,
  });
  // `{X:Type}` is a type parameter, not a field.
  expect([...layer!.argsConfig.keys()]).toEqual(['layer', 'query']);
  expect(layer).toMatchObject({ isFunction: true, subclassOfId: crc32('X') });
  expect(resPq!.isFunction).toBe(false);
  // Declared as `string`, but this id is among the key exchange ones, whose texts stay binary.
  expect(resPq!.argsConfig.get('pq')!.type).toBe('bytes');
});

test('a malformed declaration stops the parser with its text', () => {
  expect(() => parseLine('user id:long', false)).toThrow('Cannot parse TLObject user id:long');
});
