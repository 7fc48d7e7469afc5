import { createHash } from 'node:crypto';
import { existsSync, readdirSync, readFileSync, writeFileSync } from 'node:fs';
import { join } from 'node:path';
import { fileURLToPath } from 'node:url';
import { buildClient } from './buildClient.ts';

const SOURCE_FOLDERS = ['public', 'scripts', 'src'];
/** Beside them stand the page, the settings of the build, and the lock file, which tells the packages. */
const SOURCE_FILES = /\.(html|json|ts)$/;
/** They are made from their packages, and are many. */
const EMOJI_IMAGES = /[\\/]img-apple-\d+[\\/]/;

const root = fileURLToPath(new URL('../..', import.meta.url));

/** Builds the client unless the folder holds what would come of it. */
export async function ensureClientBuild({ profile, outDir }: { profile: unknown; outDir: string }) {
  // Each build empties its folder first, so that one that was broken off has no stamp.
  const stamp = join(outDir, 'sources.txt');
  const digest = digestSources(root, profile);
  if (existsSync(stamp) && readFileSync(stamp, 'utf8') === digest) return;

  console.log('Building the client ...');
  await buildClient({ profile, outDir });
  writeFileSync(stamp, digest);
}

/** Changes with everything that a build is made of. */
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
