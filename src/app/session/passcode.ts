import * as cacheApi from '../../shared/cacheStorage';

const PASSCODE_CACHE_NAME = 'pv-passcode';
const IV_LENGTH = 12;
// Entries that are stored already can only be opened with the same text.
const KEY_TEXT = 'silent copper lantern glowing';

const SESSION_ENTRY = 'sessionEncrypted';
const GLOBAL_ENTRY = 'globalEncrypted';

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
  await Promise.all([
    sessionJson && saveEncrypted(SESSION_ENTRY, encode(sessionJson), key),
    globalJson && saveEncrypted(GLOBAL_ENTRY, encode(globalJson), key),
  ]);
  if (sessionJson && globalJson) areEntriesWhole = true;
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
  return areEntriesWhole && (await readEntries()).every(Boolean);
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

async function saveEncrypted(entry: string, content: BufferSource, key: ArrayBuffer) {
  const body = await encrypt(content, key);
  if (!(await cacheApi.save(PASSCODE_CACHE_NAME, entry, body))) throw new Error('Failed to save to cache');
}

function readEntries() {
  return Promise.all(
    [SESSION_ENTRY, GLOBAL_ENTRY].map((entry) => cacheApi.fetch(PASSCODE_CACHE_NAME, entry, cacheApi.Type.ArrayBuffer)),
  );
}

async function decryptSession(key: ArrayBuffer): Promise<DecryptedSession> {
  const [session, global] = await readEntries();
  if (!session || !global) throw logged(new Error('[api/passcode] Missing required stored fields'));

  try {
    const texts = await Promise.all([session, global].map((body) => decrypt(body, key)));
    const [sessionJson, globalJson] = texts.map((text) => new TextDecoder().decode(text));
    return { sessionJson, globalJson };
  } catch (error) {
    console.error('[api/passcode] Error decrypting session', error);
    throw error;
  }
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
