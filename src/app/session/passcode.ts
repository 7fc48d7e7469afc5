import * as cacheApi from '../../shared/cacheStorage';
import { dropFalsy } from '../../shared/collections';

const PASSCODE_CACHE_NAME = 'pv-passcode';
const IV_LENGTH = 12;
// This text must never change, because existing entries are encrypted with it.
const KEY_TEXT = 'silent copper lantern glowing';

const SESSION_ENTRY = 'sessionEncrypted';
const GLOBAL_ENTRY = 'globalEncrypted';
const SPARE_SUFFIX = 'Spare';

export type DecryptedSession = { sessionJson: string; globalJson: string };

/** Only kept in the memory of open tabs. */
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
  currentKey = await deriveKey(passcode);
}

/** Encrypts both texts with a new passcode. If that fails, the old passcode stays valid. */
export async function changePasscode(passcode: string, sessionJson: string, globalJson: string) {
  const oldKey = currentKey;
  await setCurrentPasscode(passcode);
  areEntriesWhole = false;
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
    const isLeftOver = await readEntry(name + SPARE_SUFFIX);
    if (!isLeftOver) await saveEntry(name + SPARE_SUFFIX, body);
  });
  await forEachEntry(saveEntry);
  await forEachEntry((name) => cacheApi.remove(PASSCODE_CACHE_NAME, name + SPARE_SUFFIX));
}

export async function decryptSessionWithCurrentKey(): Promise<DecryptedSession> {
  return decryptSession(requireCurrentKey());
}

export async function decryptSessionByPasscode(passcode: string): Promise<DecryptedSession> {
  const key = await deriveKey(passcode);
  const session = await decryptSession(key);
  currentKey = key;
  return session;
}

/** Tells whether both entries exist and can be decrypted with the same passcode. */
export async function canRestoreSession() {
  return areEntriesWhole && (await readEntries()).every(({ length }) => length);
}

export const areStoredEntriesWhole = () => areEntriesWhole;

export async function clearEncryptedSession() {
  forgetPasscode();
  await cacheApi.clear(PASSCODE_CACHE_NAME);
}

function requireCurrentKey() {
  if (currentKey) return currentKey;
  throw logged(new Error('[api/passcode] Missing current passcode'));
}

function deriveKey(passcode: string) {
  return crypto.subtle.digest('SHA-256', new TextEncoder().encode(`${passcode}${KEY_TEXT}`));
}

function importKey(key: ArrayBuffer, usage: 'encrypt' | 'decrypt') {
  return crypto.subtle.importKey('raw', key, 'AES-GCM', false, [usage]);
}

const encode = (text: string) => new TextEncoder().encode(text);

async function saveEntry(name: string, body: ArrayBuffer) {
  if (!currentKey) return; // the user has signed out in the meantime
  if (!(await cacheApi.save(PASSCODE_CACHE_NAME, name, body))) throw new Error('Failed to save to cache');
}

const readEntry = (name: string) => cacheApi.fetch(PASSCODE_CACHE_NAME, name, cacheApi.Type.ArrayBuffer);

/** Returns the entries of the session and of the global, each followed by its spare copy. */
async function readEntries() {
  const bodies = await Promise.all(
    [SESSION_ENTRY, GLOBAL_ENTRY].map((name) => Promise.all([readEntry(name), readEntry(name + SPARE_SUFFIX)])),
  );
  return bodies.map(dropFalsy);
}

async function decryptSession(key: ArrayBuffer): Promise<DecryptedSession> {
  const entries = await readEntries();
  if (!entries.every(({ length }) => length)) {
    throw logged(new Error('[api/passcode] Missing required stored fields'));
  }

  try {
    const texts = await Promise.all(entries.map(([body, spare]) => decryptEither(key, body, spare)));
    const [sessionJson, globalJson] = texts.map((text) => new TextDecoder().decode(text));
    return { sessionJson, globalJson };
  } catch (error) {
    console.error('[api/passcode] Error decrypting session', error);
    throw error;
  }
}

/** If the page was closed during a change of the passcode, the entry and its spare copy have different keys. */
function decryptEither(key: ArrayBuffer, body: ArrayBuffer, spare?: ArrayBuffer) {
  return decrypt(body, key).catch((error) => {
    if (spare) return decrypt(spare, key);
    throw error;
  });
}

export async function encrypt(content: BufferSource, key: ArrayBuffer) {
  const iv = crypto.getRandomValues(new Uint8Array(IV_LENGTH));
  const encrypted = await crypto.subtle.encrypt({ name: 'AES-GCM', iv }, await importKey(key, 'encrypt'), content);

  const body = new Uint8Array(IV_LENGTH + encrypted.byteLength);
  body.set(iv);
  body.set(new Uint8Array(encrypted), IV_LENGTH);
  return body.buffer;
}

export async function decrypt(body: ArrayBuffer, key: ArrayBuffer) {
  return crypto.subtle.decrypt(
    { name: 'AES-GCM', iv: body.slice(0, IV_LENGTH) },
    await importKey(key, 'decrypt'),
    body.slice(IV_LENGTH),
  );
}

function logged(error: Error) {
  console.error(error);
  return error;
}
