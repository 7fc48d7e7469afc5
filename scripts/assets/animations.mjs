// Writes the client's own animations, and still pictures of those that take a moment to load.
import { mkdirSync, writeFileSync } from 'node:fs';
import { join } from 'node:path';
import { root } from '../packages.mjs';
import { calls } from './animations/calls.mjs';
import { monkeys, tooManyPages } from './animations/monkey.mjs';
import { scenes } from './animations/scenes.mjs';
import { drawFrames } from './frames.mjs';
import { pack } from './lottie.mjs';

const animations = join(root, 'src/assets/animations');
const pictures = join(root, 'src/assets/pictures');
// The largest size at which they are shown, on a screen with two pixels per point
const STILL_SIZE = 320;

mkdirSync(animations, { recursive: true });
for (const [name, data] of Object.entries({ ...calls, ...monkeys, ...scenes })) {
  writeFileSync(join(animations, `${name}.vxs`), pack(data));
}

const stills = { monkey: monkeys.TwoFactorSetupMonkeyIdle, lock: scenes.Lock, inactive: tooManyPages };
for (const [name, data] of Object.entries(stills)) {
  const [image] = await drawFrames(data, [0], STILL_SIZE);
  writeFileSync(join(pictures, `${name}.png`), image);
}
process.exit();
