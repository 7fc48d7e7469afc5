import * as cacheApi from '../../shared/cacheStorage';
import { KEPT_FILES_CACHE_NAME } from '../../shared/constants';
import { decrypt, encrypt, getPasscodeKey } from './passcode';

// The stored global is text, so it can't contain files. The files of unsent
// messages are kept in this cache. With a passcode, they are encrypted.

/** Each part has to fit into memory for encryption. */
const PART_SIZE = 2 ** 24;

/** The steps run one after another, so that a search for a file waits until it has been saved. */
let lastStep: Promise<unknown> = Promise.resolve();

/** Returns whether the file was saved. It can be too large for the storage. */
export function keepFile(name: string, file: Blob) {
  const key = getPasscodeKey();
  return inTurn(async () => {
    // The last part is always shorter than the others, and may be empty. Without it, the file is incomplete.
    for (let start = 0; start <= file.size; start += PART_SIZE) {
      const part = file.slice(start, start + PART_SIZE);
      const body = key ? await encrypt(await part.arrayBuffer(), key) : part;
      if (!(await cacheApi.save(KEPT_FILES_CACHE_NAME, `${name}-${start / PART_SIZE}`, body))) return false;
    }
    return true;
  });
}

export function findKeptFile(name: string): Promise<Blob | undefined> {
  const key = getPasscodeKey();
  return inTurn(async () => {
    const parts: Blob[] = [];
    do {
      const body = await cacheApi.fetch(KEPT_FILES_CACHE_NAME, `${name}-${parts.length}`, cacheApi.Type.Blob);
      if (!body) return undefined;
      parts.push(key ? new Blob([await decrypt(await body.arrayBuffer(), key)]) : body);
    } while (parts.at(-1)!.size === PART_SIZE);
    return new Blob(parts);
  });
}

export function dropKeptFiles() {
  return inTurn(() => cacheApi.clear(KEPT_FILES_CACHE_NAME));
}

function inTurn<Result>(run: () => Promise<Result>): Promise<Result | undefined> {
  const step = lastStep.then(run).catch((error) => {
    console.warn(error);
    return undefined;
  });
  lastStep = step;
  return step;
}
