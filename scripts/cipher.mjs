// Writes the WebAssembly module that encrypts and decrypts everything that the client sends and receives. The rounds of
// the cipher are not a loop but written one after the other. In browsers this is three times as fast as JavaScript.
import { writeFileSync } from 'node:fs';
import { join } from 'node:path';
import startWabt from 'wabt';
import { root } from './packages.mjs';

/** Positions in the module's memory, in bytes. */
const layout = {
  ROUND_KEYS: 0,
  /** Two blocks that each call leaves for the next one. */
  CHAIN: 256,
  /**
   * Tables for encryption, then for decryption: four of 256 words for most rounds, and one of 256 bytes for the last
   * round.
   */
  ENCRYPT_TABLES: 512,
  DECRYPT_TABLES: 4864,
  DATA: 16384,
  DATA_BYTES: 65536,
};
const TABLE_BYTES = 1024;
const MEMORY_PAGES = 2;
const LAST_ROUND = 14;

const COLUMNS = [0, 1, 2, 3];
const get = (name) => `(local.get $${name})`;
const set = (name, value) => `(local.set $${name} ${value})`;
const number = (value) => `(i32.const ${value})`;
const load = (offset, at = number(0)) => `(i32.load offset=${offset} ${at})`;
const store = (offset, value, at = number(0)) => `(i32.store offset=${offset} ${at} ${value})`;
const xor = (...values) => values.reduce((left, right) => `(i32.xor ${left} ${right})`);
const shiftLeft = (value, bits) => (bits ? `(i32.shl ${value} ${number(bits)})` : value);
const shiftRight = (value, bits) => (bits ? `(i32.shr_u ${value} ${number(bits)})` : value);
const forColumns = (write) => COLUMNS.map(write).join('\n');
const declare = (...names) => names.flatMap((name) => COLUMNS.map((i) => `(local $${name}${i} i32)`)).join(' ');

/** In each round, the bytes of a column come from different columns. `step` is the distance between those. */
const ENCRYPT = { step: 1, tables: layout.ENCRYPT_TABLES };
const DECRYPT = { step: 3, tables: layout.DECRYPT_TABLES };

/** Writes the code that takes the block in the variables s0 to s3 through all rounds. */
function writeRounds({ step, tables }) {
  const lines = [forColumns((i) => set(`s${i}`, xor(get(`s${i}`), load(layout.ROUND_KEYS + 4 * i))))];
  let [from, to] = ['s', 't'];
  for (let round = 1; round <= LAST_ROUND; round++) {
    const look = round < LAST_ROUND ? lookUpWord : lookUpByte;
    for (const column of COLUMNS) {
      const parts = COLUMNS.map((byte) => look(tables, get(`${from}${(column + byte * step) % 4}`), byte));
      const roundKey = load(layout.ROUND_KEYS + 16 * round + 4 * column);
      lines.push(set(`${to}${column}`, xor(...parts, roundKey)));
    }
    [from, to] = [to, from];
  }
  return lines.join('\n');
}

function lookUpWord(tables, word, byte) {
  const scaled = byte ? shiftRight(word, 8 * byte - 2) : shiftLeft(word, 2);
  return load(tables + TABLE_BYTES * byte, `(i32.and ${scaled} ${number(255 * 4)})`);
}

function lookUpByte(tables, word, byte) {
  const index = `(i32.and ${shiftRight(word, 8 * byte)} ${number(255)})`;
  return shiftLeft(`(i32.load8_u offset=${tables + 4 * TABLE_BYTES} ${index})`, 8 * byte);
}

const readData = (column) => load(layout.DATA + 4 * column, get('at'));
const writeData = (column, value) => store(layout.DATA + 4 * column, value, get('at'));
const readChain = (name, block) => forColumns((i) => set(`${name}${i}`, load(layout.CHAIN + 16 * block + 4 * i)));
const writeChain = (name, block) => forColumns((i) => store(layout.CHAIN + 16 * block + 4 * i, get(`${name}${i}`)));

const forEachBlock = (body) => `
  (loop $next
    ${body}
    ${set('at', `(i32.add ${get('at')} ${number(16)})`)}
    (br_if $next (i32.lt_u ${get('at')} ${get('length')})))`;

/**
 * The chain consists of the last output block, which is combined with the input before the rounds, and the last input
 * block, which is combined with the output after them.
 */
const writeIge = (name, direction) => `
  (func (export "${name}") (param $length i32) (local $at i32) ${declare('s', 't', 'in', 'before', 'after')}
    ${readChain('before', 0)}
    ${readChain('after', 1)}
    ${forEachBlock(`
      ${forColumns((i) => set(`in${i}`, readData(i)))}
      ${forColumns((i) => set(`s${i}`, xor(get(`in${i}`), get(`before${i}`))))}
      ${writeRounds(direction)}
      ${forColumns((i) => set(`before${i}`, xor(get(`s${i}`), get(`after${i}`))))}
      ${forColumns((i) => set(`after${i}`, get(`in${i}`)))}
      ${forColumns((i) => writeData(i, get(`before${i}`)))}`)}
    ${writeChain('before', 0)}
    ${writeChain('after', 1)})`;

const swapBytes = (value) => `(i32.or
  (i32.and (i32.rotl ${value} ${number(8)}) ${number(0x00ff00ff)})
  (i32.and (i32.rotr ${value} ${number(8)}) ${number(0xff00ff00)}))`;

const increment = (column) => `
  ${set(`counter${column}`, `(i32.add ${get(`counter${column}`)} ${number(1)})`)}
  ${column ? `(if (i32.eqz ${get(`counter${column}`)}) (then ${increment(column - 1)}))` : ''}`;

/** The chain holds the counter as four numbers, with the highest one first. */
const counterMode = `
  (func (export "applyCounter") (param $length i32) (local $at i32) ${declare('s', 't', 'counter')}
    ${readChain('counter', 0)}
    ${forEachBlock(`
      ${forColumns((i) => set(`s${i}`, swapBytes(get(`counter${i}`))))}
      ${writeRounds(ENCRYPT)}
      ${forColumns((i) => writeData(i, xor(readData(i), get(`s${i}`))))}
      ${increment(3)}`)})`;

const { parseWat } = await startWabt();
const module = parseWat(
  'cipher.wat',
  `(module
    (memory (export "memory") ${MEMORY_PAGES})
    ${writeIge('encryptIge', ENCRYPT)}
    ${writeIge('decryptIge', DECRYPT)}
    ${counterMode})`,
);
module.validate();
const base64 = Buffer.from(module.toBinary({}).buffer).toString('base64');

writeFileSync(
  join(root, 'src/api/kordex/crypto/cipherModule.generated.ts'),
  `// Made by \`node scripts/cipher.mjs\`; change that instead.
export const LAYOUT = ${JSON.stringify(layout)};
export const CIPHER_MODULE =
  '${base64}';
`,
);
