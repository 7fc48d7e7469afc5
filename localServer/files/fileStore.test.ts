import { mkdtempSync, rmSync, writeFileSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { expect, test } from 'vitest';
import { realSurroundings } from '../surroundings';
import { FileStore } from './fileStore';
import { documentFile } from './media';

test("a made-up photo size can't lead to a file outside of the store", () => {
  const folder = mkdtempSync(join(tmpdir(), 'files-'));
  try {
    writeFileSync(join(folder, 'server-key.pem'), 'secret');
    const files = new FileStore(join(folder, 'files'), realSurroundings);
    files.put(documentFile(1n, 'm'), Uint8Array.of(7));
    expect(files.get(documentFile(1n, 'm'))?.read(0, 1)).toEqual(Buffer.of(7));
    expect(files.get(documentFile(1n, '/../../server-key.pem'))).toBeUndefined();
  } finally {
    rmSync(folder, { recursive: true });
  }
});
