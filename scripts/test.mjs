// npm test: checks types and style and runs all tests, at the same time where that is faster.
import { spawn } from 'node:child_process';
import { ensureEmojiImages } from './assets/emojiImages.mjs';
import { ensureChromium, ensureFirefox, ensurePackages, root } from './packages.mjs';

await ensurePackages();
await ensureChromium();
await ensureFirefox();
await ensureEmojiImages();

const filters = process.argv.slice(2);
const steps = filters.length
  ? [['vitest', 'run', ...filters]]
  : [
      ['tsc', '-b'],
      ['biome', 'check', '--error-on-warnings'],
      ['vitest', 'run'],
    ];

const results = await Promise.all(steps.map(run));
process.exit(results.every((code) => code === 0) ? 0 : 1);

/** Prints the output of each step in one piece, so that steps that run at the same time don't mix. */
function run([command, ...args]) {
  const isLive = command === 'vitest';
  return new Promise((resolve) => {
    const child = spawn('npx', ['--no-install', command, ...args], {
      cwd: root,
      stdio: ['ignore', isLive ? 'inherit' : 'pipe', isLive ? 'inherit' : 'pipe'],
      shell: process.platform === 'win32',
    });
    const output = [];
    child.stdout?.on('data', (chunk) => output.push(chunk));
    child.stderr?.on('data', (chunk) => output.push(chunk));
    child.on('close', (code) => {
      if (!isLive)
        console.log(`${command}: ${code === 0 ? 'fine' : 'failed'}\n${code === 0 ? '' : Buffer.concat(output)}`);
      resolve(code ?? 1);
    });
  });
}
