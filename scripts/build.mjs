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
      'or `-- --profile=FILE` with addresses, keys, API id and API hash as JSON.',
  );
  process.exit(1);
}

ensurePackages();
await ensureEmojiImages();
// If `NODE_ENV` weren't set, loading TypeScript would set it to "development", and the release would be a debug build.
process.env.NODE_ENV = 'production';
const profile = values.profile === 'local' ? await makeLocalProfile() : readProfile(values.profile);
const { buildClient } = await importTypeScript('scripts/client/buildClient.ts');
await buildClient({ profile, outDir: resolve(root, values.out) });
console.log(`The client is built: serve ${values.out}/ from any web server.`);

async function makeLocalProfile() {
  const { createLocalProfile } = await importTypeScript('localServer/index.ts');
  return createLocalProfile({ dataFolder: join(root, 'data') });
}

function readProfile(path) {
  try {
    return JSON.parse(readFileSync(path, 'utf8'));
  } catch (error) {
    console.error(`The server profile ${path} cannot be read: ${error.message}`);
    process.exit(1);
  }
}
