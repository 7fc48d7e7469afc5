import * as cacheApi from '../../shared/cacheStorage';
import { decrypt, encrypt, getPasscodeKey } from './passcode';

// The stored state is text, which has no room for files. Those of messages that are still to be sent outlive the page here,
// sealed like everything else where there is a passcode.

export const KEPT_FILES_CACHE_NAME = 'pv-kept-files';

/** Sealing takes a part into memory. */
const PART_SIZE = 2 ** 24;

/** One after the other, so that a file is looked for when it has been kept. */
let lastStep: Promise<unknown> = Promise.resolve();

/** Tells whether it is kept: a file can be too large for the storage. */
export function keepFile(name: string, file: Blob) {
  const key = getPasscodeKey();
  return inTurn(async () => {
    // The last part is shorter than the others, and may be empty: nobody takes half a file for a whole one.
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
