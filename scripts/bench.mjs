// npm run bench -- NAME: runs bench/NAME/run.ts, which prints its figures beside those of its peers.
import { existsSync, readdirSync } from 'node:fs';
import { join } from 'node:path';
import { ensureEmojiImages } from './assets/emojiImages.mjs';
import { importTypeScript } from './importTypeScript.mjs';
import { ensureChromium, ensurePackages, root } from './packages.mjs';

const [name, ...options] = process.argv.slice(2);
const names = readdirSync(join(root, 'bench')).filter((folder) => existsSync(join(root, 'bench', folder, 'run.ts')));
if (!names.includes(name)) {
  console.error(`Usage: npm run bench -- NAME, with one of: ${names.join(', ')}`);
  process.exit(1);
}

ensurePackages();
ensureChromium();
await ensureEmojiImages();
process.env.NODE_ENV = 'production';
const { run } = await importTypeScript(`bench/${name}/run.ts`);
await run(options);
process.exit(0);
