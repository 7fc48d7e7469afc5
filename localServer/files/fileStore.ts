import { closeSync, existsSync, mkdirSync, openSync, readSync, statSync, writeFileSync } from 'node:fs';
import { basename, join } from 'node:path';
import type { ServerSurroundings } from '../surroundings';

export type Contents = {
  size: number;
  read(offset: number, length: number): Uint8Array;
};

type Upload = { parts: Map<number, Uint8Array>; whole?: Uint8Array; touchedAt: number };

const UPLOAD_LIFE_MS = 3600_000;
/** A finished upload is kept for this long, since a client that has lost the answer asks for the same file again. */
const FINISHED_UPLOAD_LIFE_MS = 60_000;

/** Keeps the bytes of photos and documents, and the parts of unfinished uploads. */
export class FileStore {
  private memory = new Map<string, Contents>();
  private uploads = new Map<string, Upload>();

  /** Without a folder everything stays in memory. */
  constructor(
    private folder: string | undefined,
    private surroundings: Pick<ServerSurroundings, 'now' | 'setTimer'>,
  ) {
    if (folder) mkdirSync(folder, { recursive: true });
  }

  put(name: string, bytes: Uint8Array): void {
    if (this.folder) writeFileSync(join(this.folder, name), bytes, { mode: 0o600 });
    else this.memory.set(name, contentsOf(bytes));
  }

  /** Adds a file that is too large to be stored. Its bytes are computed when somebody reads them. */
  putVirtual(name: string, contents: Contents): void {
    this.memory.set(name, contents);
  }

  get(name: string): Contents | undefined {
    const kept = this.memory.get(name);
    // Clients choose a part of the name, which must not lead out of the folder.
    if (kept || !this.folder || basename(name) !== name) return kept;
    const path = join(this.folder, name);
    if (!existsSync(path)) return undefined;
    return {
      size: statSync(path).size,
      read(offset, length) {
        const bytes = Buffer.allocUnsafe(length);
        const file = openSync(path, 'r');
        try {
          return bytes.subarray(0, readSync(file, bytes, 0, length, offset));
        } finally {
          closeSync(file);
        }
      },
    };
  }

  savePart(owner: string, fileId: bigint, part: number, bytes: Uint8Array): void {
    this.dropForgotten();
    const name = `${owner}/${fileId}`;
    const upload = this.uploads.get(name) ?? { parts: new Map(), touchedAt: 0 };
    upload.parts.set(part, bytes);
    upload.touchedAt = this.surroundings.now();
    this.uploads.set(name, upload);
  }

  /** Returns nothing while parts are missing, so that half a file is never sent as a whole one. */
  finishUpload(owner: string, fileId: bigint, partCount: number): Uint8Array | undefined {
    const upload = this.uploads.get(`${owner}/${fileId}`);
    if (!upload || upload.whole) return upload?.whole;
    const ordered: Uint8Array[] = [];
    for (let part = 0; part < partCount; part++) {
      const bytes = upload.parts.get(part);
      if (!bytes) return undefined;
      ordered.push(bytes);
    }
    const whole = Buffer.concat(ordered);
    this.uploads.set(`${owner}/${fileId}`, { parts: new Map(), whole, touchedAt: this.surroundings.now() });
    this.surroundings.setTimer(() => this.dropForgotten(), FINISHED_UPLOAD_LIFE_MS);
    return whole;
  }

  forgetUploads(): void {
    this.uploads.clear();
  }

  private dropForgotten(): void {
    for (const [name, { touchedAt, whole }] of this.uploads) {
      const life = whole ? FINISHED_UPLOAD_LIFE_MS : UPLOAD_LIFE_MS;
      if (this.surroundings.now() - touchedAt >= life) this.uploads.delete(name);
    }
  }
}

const PATTERN_BYTES = 1024 * 1024;

/** Computed contents of any size, which need no space. Every million bytes begins with its own number. */
export function patternContents(size: number): Contents {
  const pattern = Buffer.from(Uint8Array.from({ length: PATTERN_BYTES }, (_, i) => (i * 31 + (i >> 8)) & 0xff));
  return {
    size,
    read(offset, length) {
      const start = offset % PATTERN_BYTES;
      const end = Math.min(length, size - offset);
      if (end <= 0) return Buffer.alloc(0);
      const bytes = Buffer.from(pattern.subarray(start, start + end));
      if (!start && end >= 4) bytes.writeUInt32LE(offset / PATTERN_BYTES);
      return bytes;
    },
  };
}

function contentsOf(bytes: Uint8Array): Contents {
  return { size: bytes.length, read: (offset, length) => bytes.subarray(offset, offset + length) };
}
