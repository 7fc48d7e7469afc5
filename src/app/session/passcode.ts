import * as cacheApi from '../../shared/cacheStorage';
import { dropFalsy } from '../../shared/collections';

const PASSCODE_CACHE_NAME = 'pv-passcode';
const IV_LENGTH = 12;
// Entries that are stored already can only be opened with the same text.
const KEY_TEXT = 'silent copper lantern glowing';

const SESSION_ENTRY = 'sessionEncrypted';
const GLOBAL_ENTRY = 'globalEncrypted';
const SPARE_SUFFIX = 'Spare';

export type DecryptedSession = { sessionJson: string; globalJson: string };

/** Lives in the memory of the open tabs only. */
let currentKey: ArrayBuffer | undefined;

/** Not so while a failed change has left the two entries under different keys, which no passcode opens. */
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

/** Stores both texts under a new passcode. If that fails, the old one stays and goes on to open them. */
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

/** What is not given stays as it was stored. */
export async function encryptSession(sessionJson?: string, globalJson?: string) {
  const key = requireCurrentKey();
  // An older copy that is still being written must not be the last.
  await navigator.locks.request(PASSCODE_CACHE_NAME, async () => {
    const bodies = new Map<string, ArrayBuffer>();
    if (sessionJson) bodies.set(SESSION_ENTRY, await encrypt(encode(sessionJson), key));
    if (globalJson) bodies.set(GLOBAL_ENTRY, await encrypt(encode(globalJson), key));
    await replaceEntries(bodies);
  });
  if (sessionJson && globalJson) areEntriesWhole = true;
}

/** An entry is gone when the page closes while it writes it anew. Until it is whole, there is a spare one beside it. */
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

/** Whether the passcode brings everything back. */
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
  if (!currentKey) return; // the account has been left meanwhile
  if (!(await cacheApi.save(PASSCODE_CACHE_NAME, name, body))) throw new Error('Failed to save to cache');
}

const readEntry = (name: string) => cacheApi.fetch(PASSCODE_CACHE_NAME, name, cacheApi.Type.ArrayBuffer);

/** All that is stored of the session and of the global, the spare entries last. */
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

/** They may have different keys when the page was closed while the passcode was changed. */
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
