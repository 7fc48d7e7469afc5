// npm run bench -- NAME: runs bench/NAME/run.ts, which prints its results.
import { existsSync, readdirSync, readFileSync } from 'node:fs';
import { join } from 'node:path';
import { ensureEmojiImages } from './assets/emojiImages.mjs';
import { importTypeScript } from './importTypeScript.mjs';
import { ensureChromium, ensurePackages, root } from './packages.mjs';

const [name, ...options] = process.argv.slice(2);
const pathOf = (folder) => join(root, 'bench', folder, 'run.ts');
const names = readdirSync(join(root, 'bench')).filter((folder) => existsSync(pathOf(folder)));
if (!names.includes(name)) {
  console.log('Choose one: npm run bench -- NAME\n');
  for (const each of names) console.log(`  ${each.padEnd(10)}${describe(each)}`);
  process.exit(name ? 1 : 0);
}

await ensurePackages();
await ensureChromium();
await ensureEmojiImages();
process.env.NODE_ENV = 'production';
const { run } = await importTypeScript(`bench/${name}/run.ts`);
await run(options);
process.exit(0);

/** Reads the description of a benchmark: the comment above its function `run`, which has to fit on one line. */
function describe(folder) {
  return /\/\*\* (.+) \*\/\nexport async function run/.exec(readFileSync(pathOf(folder), 'utf8'))?.[1] ?? '';
}
