import { appendFileSync, existsSync, mkdirSync, readFileSync, renameSync, writeFileSync } from 'node:fs';
import { join } from 'node:path';
import { deserialize, serialize } from 'node:v8';
import { readObject, type Serializable } from '../protocol/wire';

type Entry = [table: string, key: unknown, row: unknown];

/** Stores the world in one file, to which every change is appended. */
export type Journal = {
  load(apply: (entry: Entry) => void): void;
  append(entries: Entry[]): void;
  /** Replaces all earlier entries by the current state. */
  rewrite(entries: Iterable<Entry>): void;
};

/** A journal for tests and simulations, which stores nothing. */
export const forgetfulJournal: Journal = {
  load() {},
  append() {},
  rewrite() {},
};

export function createFileJournal(folder: string): Journal {
  mkdirSync(folder, { recursive: true });
  const path = join(folder, 'world.journal');

  const readEntry = (bytes: Uint8Array) => {
    try {
      return revive(deserialize(bytes)) as Entry;
    } catch (cause) {
      throw new Error(`${path} is damaged or of another version. Delete ${folder} to begin anew.`, { cause });
    }
  };

  return {
    load(apply) {
      if (!existsSync(path)) return;
      const bytes = readFileSync(path);
      let offset = 0;
      while (offset + 4 <= bytes.length) {
        const length = bytes.readUInt32LE(offset);
        const end = offset + 4 + length;
        // The last entry can be incomplete if the process or the machine has stopped while it was written.
        if (!length || end > bytes.length) break;
        apply(readEntry(bytes.subarray(offset + 4, end)));
        offset = end;
      }
    },
    append(entries) {
      if (entries.length) appendFileSync(path, Buffer.concat(entries.flatMap(encode)), { mode: 0o600 });
    },
    rewrite(entries) {
      const chunks: Buffer[] = [];
      for (const entry of entries) chunks.push(...encode(entry));
      writeFileSync(`${path}.new`, Buffer.concat(chunks), { mode: 0o600, flush: true });
      renameSync(`${path}.new`, path);
    },
  };
}

function encode(entry: Entry): Buffer[] {
  const body = serialize(flatten(entry));
  const length = Buffer.alloc(4);
  length.writeUInt32LE(body.length);
  return [length, body];
}

const PROTOCOL_OBJECT = '$object';

/** Protocol objects are stored in their binary form. A plain copy would lose the object's class. */
function flatten(value: unknown): unknown {
  if (!value || typeof value !== 'object' || value instanceof Uint8Array) return value;
  if ('getBytes' in value) return { [PROTOCOL_OBJECT]: Uint8Array.from((value as Serializable).getBytes()) };
  if (Array.isArray(value)) return value.map(flatten);
  if (value instanceof Map) return new Map([...value].map(([key, item]) => [key, flatten(item)]));
  if (value instanceof Set) return value;
  return Object.fromEntries(Object.entries(value).map(([key, item]) => [key, flatten(item)]));
}

function revive(value: unknown): unknown {
  if (!value || typeof value !== 'object' || value instanceof Uint8Array) return value;
  if (PROTOCOL_OBJECT in value) return readObject(value[PROTOCOL_OBJECT] as Uint8Array);
  if (Array.isArray(value)) return value.map(revive);
  if (value instanceof Map) return new Map([...value].map(([key, item]) => [key, revive(item)]));
  if (value instanceof Set) return value;
  return Object.fromEntries(Object.entries(value).map(([key, item]) => [key, revive(item)]));
}
