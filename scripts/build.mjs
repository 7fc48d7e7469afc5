// npm run build -- --profile=local | --profile=FILE: builds a release in dist/.
import { readFileSync } from 'node:fs';
import { join, resolve } from 'node:path';
import { parseArgs } from 'node:util';
import { ensureEmojiImages } from './assets/emojiImages.mjs';
import { importTypeScript } from './importTypeScript.mjs';
import { ensurePackages, root } from './packages.mjs';

const { values } = parseArgs({ options: { profile: { type: 'string' }, out: { type: 'string', default: 'dist' } } });
if (!values.profile) {
  console.error(
    'A build needs the profile of the servers it talks to: `npm run build -- --profile=local` for the local server, ' +
      'or `-- --profile=FILE` for others. docs/publishing.md says what that file holds.',
  );
  process.exit(1);
}

await ensurePackages();
await ensureEmojiImages();
// If `NODE_ENV` weren't set, loading TypeScript would set it to "development", and the release would be a debug build.
process.env.NODE_ENV = 'production';
/**
 * "local" is a reserved word here, so a file of that name has to be given as ./local.
 */
const profile = values.profile === 'local' ? await makeLocalProfile() : await readProfile(values.profile);
const { buildClient } = await importTypeScript('scripts/client/buildClient.ts');
// A relative output folder counts from the root of the repository, whereas the path of a profile
// counts from the current folder. An absolute one is used as it is.
await buildClient({ profile, outDir: resolve(root, values.out) });
console.log(`The client is built: serve ${values.out}/ from any web server.`);

async function makeLocalProfile() {
  const { createLocalProfile } = await importTypeScript('localServer/index.ts');
  return createLocalProfile({ dataFolder: join(root, 'data') });
}

/**
 * Returns the profile only if it has no mistakes; otherwise the process ends before anything is
 * built.
 */
async function readProfile(path) {
  let profile;
  try {
    // A missing file and invalid JSON both end in the same message, which includes the reason.
    profile = JSON.parse(readFileSync(path, 'utf8'));
  } catch (error) {
    console.error(`The server profile ${path} cannot be read: ${error.message}`);
    process.exit(1);
  }
  // Loaded only for profiles from a file, as the local one doesn't go through this check.
  const { findProfileMistakes } = await importTypeScript('scripts/client/checkProfile.ts');
  const mistakes = findProfileMistakes(profile);
  if (!mistakes.length) return profile;
  // Lists all the mistakes found at once, so that they can be corrected together.
  console.error(`Nothing was built, since the server profile ${path} has mistakes:\n- ${mistakes.join('\n- ')}`);
  console.error('docs/publishing.md shows a whole one.');
  process.exit(1);
}
