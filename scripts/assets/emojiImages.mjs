// Makes the emoji images from their packages, once for each version. They are too many to keep in the repository.
import { existsSync, mkdirSync, readFileSync, rmSync, writeFileSync } from 'node:fs';
import { readFile, writeFile } from 'node:fs/promises';
import { dirname, join } from 'node:path';
import { inTurn, root } from '../packages.mjs';

/** The sizes of emoji within text, and of emoji that stand alone. */
const SIZES = [64, 160];
const PACKAGES = ['emoji-datasource', '@twemoji/svg'];
const RENDERERS = 8;
const STAMP = join(root, '.cache/emojiImages.json');

const folderOf = (size) => join(root, `public/img-apple-${size}`);
const pathInPackage = (path) => join(root, 'node_modules', path);

/** Makes the folders of emoji images that the page loads from, unless they exist. */
export async function ensureEmojiImages() {
  if (!areImagesMade()) await inTurn(() => areImagesMade() || makeImages());
}

function areImagesMade() {
  const isCurrent = existsSync(STAMP) && readFileSync(STAMP, 'utf8') === readVersions();
  return isCurrent && SIZES.every((size) => existsSync(folderOf(size)));
}

async function makeImages() {
  console.log('Making the emoji images ...');
  rmSync(STAMP, { force: true });
  for (const size of SIZES) {
    rmSync(folderOf(size), { recursive: true, force: true });
    mkdirSync(folderOf(size), { recursive: true });
  }
  const emoji = listEmoji();
  await Promise.all(Array.from({ length: RENDERERS }, () => drawImages(emoji)));
  mkdirSync(dirname(STAMP), { recursive: true });
  writeFileSync(STAMP, readVersions());
}

function readVersions() {
  return JSON.stringify(
    PACKAGES.map((name) => JSON.parse(readFileSync(pathInPackage(`${name}/package.json`), 'utf8')).version),
  );
}

/** The emoji picker names images by the full sequence of code points, texts without optional variation selectors. */
function listEmoji() {
  const data = JSON.parse(readFileSync(pathInPackage('emoji-datasource/emoji.json'), 'utf8'));
  return data
    .flatMap((emoji) => [emoji, ...Object.values(emoji.skin_variations ?? {})])
    .map(({ unified }) => unified.toLowerCase())
    .map((unified) => ({ unified, names: new Set([unified, withoutSelectors(unified)]) }));
}

function withoutSelectors(unified) {
  return unified.includes('200d') ? unified : unified.replaceAll('-fe0f', '');
}

async function drawImages(queue) {
  const { renderAsync } = await import('@resvg/resvg-js');
  for (let emoji = queue.pop(); emoji; emoji = queue.pop()) {
    const svg = await readFile(findDrawing(emoji.unified), 'utf8');
    for (const size of SIZES) {
      const image = await renderAsync(svg, { fitTo: { mode: 'width', value: size }, font: { loadSystemFonts: false } });
      const png = image.asPng();
      await Promise.all([...emoji.names].map((name) => writeFile(join(folderOf(size), `${name}.png`), png)));
    }
  }
}

/**
 * The package names its files like the images for texts, but without leading zeros, and some of them without any
 * selector.
 */
function findDrawing(unified) {
  const names = [withoutSelectors(unified), unified.replaceAll('-fe0f', '')];
  const paths = names.map((name) => pathInPackage(`@twemoji/svg/${name.replace(/^0+/, '')}.svg`));
  return paths.find((path) => existsSync(path)) ?? paths[0];
}
