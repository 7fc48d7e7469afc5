import { existsSync, readFileSync, writeFileSync } from 'node:fs';
import { join } from 'node:path';
import { fileURLToPath } from 'node:url';
import { buildClient } from './buildClient.ts';
import { digestSources } from './digests.ts';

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
