import * as cacheApi from '../../shared/cacheStorage';
import { dropFalsy } from '../../shared/collections';
import { KEPT_FILES_CACHE_NAME } from '../../shared/constants';
import { notePasscodeRemoved, notePasscodeSet } from './sessionStorage';

const PASSCODE_CACHE_NAME = 'pv-passcode';
const IV_LENGTH = 12;

// An entry begins with a header, which says how its key comes from the passcode: a mark, the number of rounds and the
// salt. Old entries have none. Their passcode is found quickly by trying out all, so they are replaced as soon as the
// user has entered it.
const HEADER_MARK = new TextEncoder().encode('pvPBKDF2');
const SALT_START = HEADER_MARK.length + 4;
const HEADER_LENGTH = SALT_START + 16;
/** Takes about a third of a second on an ordinary laptop. */
const ROUNDS = 1_500_000;
const KEY_LENGTH = 32;
const OLD_KEY_TEXT = 'silent copper lantern glowing';

const SESSION_ENTRY = 'sessionEncrypted';
const GLOBAL_ENTRY = 'globalEncrypted';
const SPARE_SUFFIX = 'Spare';

export type DecryptedSession = { sessionJson: string; globalJson: string };

/** The browser refuses to read the entries, so nobody knows whether they exist and whether a passcode is right. */
export class UnreadableError extends Error {
  override message = "Your account can't be read. Restart the browser.";
}

/** The header for new entries, followed by the key itself. Only kept in the memory of open tabs. */
let currentKey: ArrayBuffer | undefined;

/**
 * False if a failed change of the passcode has left the two
 * entries with different keys. Then no passcode can decrypt both.
 */
let areEntriesWhole = true;

export function getPasscodeKey() {
  return currentKey;
}

export function setPasscodeKey(key: ArrayBuffer) {
  currentKey = key;
}

export function forgetPasscode() {
  currentKey = undefined;
}

export async function setCurrentPasscode(passcode: string) {
  currentKey = await deriveKey(passcode, makeHeader());
}

/** Encrypts both texts with a new passcode. If that fails, the old passcode stays valid. */
export async function changePasscode(passcode: string, sessionJson: string, globalJson: string) {
  const oldKey = currentKey;
  await setCurrentPasscode(passcode);
  areEntriesWhole = false;
  await notePasscodeSet();
  try {
    await encryptSession(sessionJson, globalJson);
  } catch (error) {
    currentKey = oldKey;
    if (oldKey) await encryptSession(sessionJson, globalJson).catch(() => {});
    throw error;
  }
}

/** A text that isn't given keeps its stored value. */
export async function encryptSession(sessionJson?: string, globalJson?: string) {
  const key = requireCurrentKey();
  // Waits for earlier calls, so that the newest copy is written last.
  await navigator.locks.request(PASSCODE_CACHE_NAME, async () => {
    const bodies = new Map<string, ArrayBuffer>();
    if (sessionJson) bodies.set(SESSION_ENTRY, await encrypt(encode(sessionJson), key));
    if (globalJson) bodies.set(GLOBAL_ENTRY, await encrypt(encode(globalJson), key));
    await replaceEntries(bodies);
  });
  if (sessionJson && globalJson) areEntriesWhole = true;
}

/**
 * If the page is closed while an entry is being replaced, the entry is
 * lost. So there is a spare copy until the new entry has been written.
 */
async function replaceEntries(bodies: Map<string, ArrayBuffer>) {
  const forEachEntry = (run: (name: string, body: ArrayBuffer) => Promise<unknown>) =>
    Promise.all([...bodies].map(([name, body]) => run(name, body)));

  await forEachEntry(async (name, body) => {
    const isLeftOver = await readEntry(name + SPARE_SUFFIX).catch(() => undefined);
    if (!isLeftOver) await saveEntry(name + SPARE_SUFFIX, body);
  });
  await forEachEntry(saveEntry);
  await forEachEntry((name) => cacheApi.remove(PASSCODE_CACHE_NAME, name + SPARE_SUFFIX));
}

export async function decryptSessionWithCurrentKey(): Promise<DecryptedSession> {
  const key = requireCurrentKey();
  return (await decryptSession(async () => key)).session;
}

export async function decryptSessionByPasscode(passcode: string): Promise<DecryptedSession> {
  const keys = new Map<string, Promise<ArrayBuffer>>();
  const { session, key } = await decryptSession((header) => {
    const name = String(new Uint8Array(header));
    if (!keys.has(name)) keys.set(name, deriveKey(passcode, header));
    return keys.get(name)!;
  });
  currentKey = key;
  if (!readHeader(key).byteLength) await replaceOldKey(passcode, session);
  return session;
}

async function replaceOldKey(passcode: string, { sessionJson, globalJson }: DecryptedSession) {
  try {
    // The files of unsent messages have the same key, so it stays until they have been sent.
    if (!(await cacheApi.has(KEPT_FILES_CACHE_NAME))) await changePasscode(passcode, sessionJson, globalJson);
  } catch (error) {
    console.error(error);
  }
}

/** Tells whether both entries exist and can be decrypted with the same passcode. Rejects if they can't be read. */
export async function canRestoreSession() {
  return areEntriesWhole && (await readEntries()).every(({ length }) => length);
}

export const areStoredEntriesWhole = () => areEntriesWhole;

export async function clearEncryptedSession() {
  forgetPasscode();
  await Promise.all([notePasscodeRemoved(), cacheApi.clear(PASSCODE_CACHE_NAME)]);
}

function requireCurrentKey() {
  if (currentKey) return currentKey;
  throw logged(new Error('[api/passcode] Missing current passcode'));
}

async function deriveKey(passcode: string, header: ArrayBuffer) {
  if (!header.byteLength) return crypto.subtle.digest('SHA-256', encode(`${passcode}${OLD_KEY_TEXT}`));

  const source = await crypto.subtle.importKey('raw', encode(passcode), 'PBKDF2', false, ['deriveBits']);
  const iterations = new DataView(header).getUint32(HEADER_MARK.length);
  const method = { name: 'PBKDF2', hash: 'SHA-256', salt: header.slice(SALT_START), iterations };
  return joinBuffers(header, await crypto.subtle.deriveBits(method, source, KEY_LENGTH * 8));
}

function makeHeader() {
  const header = new Uint8Array(HEADER_LENGTH);
  header.set(HEADER_MARK);
  new DataView(header.buffer).setUint32(HEADER_MARK.length, ROUNDS);
  crypto.getRandomValues(header.subarray(SALT_START));
  return header.buffer;
}

/** Returns the header of an entry or key. It is empty for those of old releases. */
function readHeader(content: ArrayBuffer) {
  const start = new Uint8Array(content.slice(0, HEADER_MARK.length));
  const hasHeader = HEADER_MARK.every((byte, index) => byte === start[index]);
  return content.slice(0, hasHeader ? HEADER_LENGTH : 0);
}

function importKey(key: ArrayBuffer, usage: 'encrypt' | 'decrypt') {
  return crypto.subtle.importKey('raw', key.slice(-KEY_LENGTH), 'AES-GCM', false, [usage]);
}

const encode = (text: string) => new TextEncoder().encode(text);

function joinBuffers(...parts: ArrayBuffer[]) {
  const joined = new Uint8Array(parts.reduce((length, { byteLength }) => length + byteLength, 0));
  let position = 0;
  for (const part of parts) {
    joined.set(new Uint8Array(part), position);
    position += part.byteLength;
  }
  return joined.buffer;
}

async function saveEntry(name: string, body: ArrayBuffer) {
  if (!currentKey) return; // the user has signed out in the meantime
  if (!(await cacheApi.save(PASSCODE_CACHE_NAME, name, body))) throw new Error('Failed to save to cache');
}

const readEntry = (name: string) => cacheApi.find(PASSCODE_CACHE_NAME, name, cacheApi.Type.ArrayBuffer);

/** Returns the entries of the session and of the global, each followed by its spare copy. */
const readEntries = () => Promise.all([SESSION_ENTRY, GLOBAL_ENTRY].map(readCopies));

/** Rejects only if no copy can be read, but one may exist. */
async function readCopies(name: string) {
  const results = await Promise.allSettled([readEntry(name), readEntry(name + SPARE_SUFFIX)]);
  const copies = dropFalsy(results.map((result) => result.status === 'fulfilled' && result.value));
  const failure = results.find((result) => result.status === 'rejected');
  if (failure && !copies.length) throw new UnreadableError(undefined, { cause: failure.reason });
  return copies;
}

async function decryptSession(findKey: (header: ArrayBuffer) => Promise<ArrayBuffer>) {
  const entries = await readEntries();
  if (!entries.every(({ length }) => length)) {
    throw logged(new Error('[api/passcode] Missing required stored fields'));
  }

  /** If the page was closed during a change of the passcode, the entry and its spare copy have different keys. */
  async function decryptEither([body, spare]: ArrayBuffer[]): Promise<{ text: string; key: ArrayBuffer }> {
    try {
      const key = await findKey(readHeader(body));
      return { text: new TextDecoder().decode(await decrypt(body, key)), key };
    } catch (error) {
      if (spare) return decryptEither([spare]);
      throw error;
    }
  }

  try {
    const [{ text: sessionJson, key }, { text: globalJson }] = await Promise.all(entries.map(decryptEither));
    return { session: { sessionJson, globalJson }, key };
  } catch (error) {
    console.error('[api/passcode] Error decrypting session', error);
    throw error;
  }
}

export async function encrypt(content: BufferSource, key: ArrayBuffer) {
  const iv = crypto.getRandomValues(new Uint8Array(IV_LENGTH));
  const encrypted = await crypto.subtle.encrypt({ name: 'AES-GCM', iv }, await importKey(key, 'encrypt'), content);

  return joinBuffers(readHeader(key), iv.buffer, encrypted);
}

export async function decrypt(body: ArrayBuffer, key: ArrayBuffer) {
  const start = readHeader(key).byteLength;
  return crypto.subtle.decrypt(
    { name: 'AES-GCM', iv: body.slice(start, start + IV_LENGTH) },
    await importKey(key, 'decrypt'),
    body.slice(start + IV_LENGTH),
  );
}

function logged(error: Error) {
  console.error(error);
  return error;
}
