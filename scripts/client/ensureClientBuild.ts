import { createHash } from 'node:crypto';
import { existsSync, readdirSync, readFileSync, writeFileSync } from 'node:fs';
import { join } from 'node:path';
import { fileURLToPath } from 'node:url';
import { buildClient } from './buildClient.ts';

const SOURCE_FOLDERS = ['public', 'scripts', 'src'];
/** Files in the root that affect a build: the page, settings, and the lock file with the versions of all packages. */
const SOURCE_FILES = /\.(html|json|ts)$/;
/** The emoji images are left out. There are thousands, and they only change with their packages. */
const EMOJI_IMAGES = /[\\/]img-apple-\d+[\\/]/;

const root = fileURLToPath(new URL('../..', import.meta.url));

/** Builds the client, unless the folder already contains a build from the same sources. */
export async function ensureClientBuild({ profile, outDir }: { profile: unknown; outDir: string }) {
  // A build empties its folder first, so an interrupted one leaves no `sources.txt`.
  const stamp = join(outDir, 'sources.txt');
  const digest = digestSources(root, profile);
  if (existsSync(stamp) && readFileSync(stamp, 'utf8') === digest) return;

  console.log('Building the client ...');
  await buildClient({ profile, outDir });
  writeFileSync(stamp, digest);
}

/** Returns a hash that changes with everything that affects a build. */
export function digestSources(folder: string, profile: unknown) {
  const paths = [
    ...readdirSync(folder).filter((name) => SOURCE_FILES.test(name)),
    ...SOURCE_FOLDERS.flatMap((name) => listFiles(join(folder, name)).map((path) => join(name, path))),
  ];
  const hash = createHash('sha256').update(JSON.stringify(profile));
  for (const path of paths.sort()) {
    const content = readFileSync(join(folder, path));
    hash.update(`\n${path} ${content.length}\n`).update(content);
  }
  return hash.digest('hex');
}

function listFiles(folder: string) {
  return readdirSync(folder, { recursive: true, withFileTypes: true })
    .filter((entry) => entry.isFile())
    .map((entry) => join(entry.parentPath, entry.name).slice(folder.length + 1))
    .filter((path) => !EMOJI_IMAGES.test(join('/', path)));
}
