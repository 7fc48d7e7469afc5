import { createHash } from 'node:crypto';
import { readdirSync, readFileSync } from 'node:fs';
import { join, relative } from 'node:path';

const SERVER_TEXTS = 'localServer/languages';
/** The texts of the client, and those that come from the local server. */
const TEXT_FOLDERS = [SERVER_TEXTS, 'src/shared/languages'];
const SOURCE_FOLDERS = ['public', 'scripts', 'src', SERVER_TEXTS];
/** Files in the root that affect a build: the page, settings, and the lock file with the versions of all packages. */
const SOURCE_FILES = /\.(html|json|ts)$/;
/** The emoji images are left out. There are thousands, and they only change with their packages. */
const EMOJI_IMAGES = /[\\/]img-apple-\d+[\\/]/;

/** Returns a hash that changes with everything that affects a build. */
export function digestSources(root: string, profile: unknown) {
  const paths = [...readdirSync(root).filter((name) => SOURCE_FILES.test(name)), ...listFiles(root, SOURCE_FOLDERS)];
  return digest(root, paths, profile);
}

/** Returns a hash that changes with every text. */
export function digestTexts(root: string) {
  return digest(root, listFiles(root, TEXT_FOLDERS));
}

function digest(root: string, paths: string[], ...more: unknown[]) {
  const hash = createHash('sha256').update(JSON.stringify(more));
  for (const path of paths.sort()) {
    const content = readFileSync(join(root, path));
    hash.update(`\n${path} ${content.length}\n`).update(content);
  }
  return hash.digest('hex');
}

function listFiles(root: string, folders: string[]) {
  return folders.flatMap((folder) =>
    readdirSync(join(root, folder), { recursive: true, withFileTypes: true })
      .filter((entry) => entry.isFile())
      .map((entry) => relative(root, join(entry.parentPath, entry.name)))
      .filter((path) => !EMOJI_IMAGES.test(join('/', path))),
  );
}
