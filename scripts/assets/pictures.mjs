// Draws the client's pictures, apart from those that show a scene of an animation.
import { mkdirSync, readFileSync, writeFileSync } from 'node:fs';
import { dirname, join } from 'node:path';
import { Resvg } from '@resvg/resvg-js';
import openType from 'opentype.js';
import { PNG } from 'pngjs';
import { root } from '../packages.mjs';
import { colors, dockIcon, favicon, filledLogo, gradient, logo, svg } from './brand.mjs';
import { makeChatPattern } from './chatPattern.mjs';
import { readIcon } from './shapes.mjs';

/**
 * Pictures and desktop icons go below src, while icons in public are served under their fixed
 * names.
 */
const pictures = join(root, 'src/assets/pictures');
const desktop = join(root, 'src/assets/desktop');
const served = join(root, 'public');
/**
 * Copying into a new Uint8Array gives the font an ArrayBuffer of its own, which starts at the
 * file's first byte and holds nothing else. The buffer behind what readFileSync returns needn't do
 * so.
 */
const font = openType.parse(
  new Uint8Array(readFileSync(join(root, 'node_modules/@fontsource/roboto/files/roboto-latin-500-normal.woff'))).buffer,
);

// Everything is drawn as soon as the module loads. The calls have to stay below the constants,
// since the functions are hoisted but `font` and the folders are not.
drawBrand();
drawTopics();
drawSpinners();
drawSmallMarks();
drawPremium();
drawPaymentMarks();
drawChatPattern();

function drawBrand() {
  write(pictures, 'logo.svg', logo);
  write(pictures, 'logoFilled.png', toPng(filledLogo, 512));
  write(pictures, 'qrCentre.svg', svg(64, `${gradient()}<circle cx="32" cy="32" r="32" fill="url(#g)"/>`));

  for (const [name, isUnread] of [
    ['favicon', false],
    ['favicon-unread', true],
  ]) {
    write(served, `${name}.svg`, favicon(isUnread));
    // The .ico holds the same drawing at three sizes, each rendered from the vector source instead
    // of scaled down from a larger one.
    write(served, `${name}.ico`, toIco(favicon(isUnread), [16, 32, 48]));
  }
  write(served, 'icon-192x192.png', toPng(logo, 192));
  write(served, 'icon-512x512.png', toPng(logo, 512));
  write(served, 'icon-maskable-512x512.png', toPng(filledLogo, 512));
  write(served, 'icon-apple-512x512.png', toPng(dockIcon, 512));
  write(served, 'apple-touch-icon.png', toPng(filledLogo, 180));

  write(desktop, 'dock.png', toPng(dockIcon, 512));
  write(desktop, 'tray.ico', toIco(favicon(false), [16, 24, 32, 48]));
}

/**
 * Every topic icon is the same bubble on a grid of 24 units. Only the fill differs, and for the
 * default icon also a letter.
 */
function drawTopics() {
  // Gradients of the topic icons, from the colour that the server uses to a darker one, on which white letters are easy
  // to read.
  const topics = {
    blue: ['#7CC4F5', '#3C8FDC'],
    green: ['#8EE39A', '#3DAE55'],
    violet: ['#D694E6', '#9A54C0'],
    red: ['#FF8A7C', '#E04B41'],
    rose: ['#FFA6BF', '#E95C86'],
    yellow: ['#FFD467', '#F09A2A'],
    grey: ['#B4BAC0', '#848C94'],
  };
  const bubble =
    'M12 1.5C18 1.5 22.5 5.8 22.5 11.2S18 20.9 12 20.9C10.9 20.9 9.8 20.8 8.8 20.5C7.6 21.6 5.9 22.4 3.9 22.5' +
    'C3.3 22.5 3.1 21.9 3.4 21.5C4.2 20.5 4.7 19.4 4.8 18.3C2.8 16.6 1.5 14.1 1.5 11.2C1.5 5.8 6 1.5 12 1.5Z';
  // Takes a pair of colours and runs from the first at the top to the second at the bottom. The id
  // has to stay "g", since the bubbles refer to it with url(#g).
  const down = ([top, bottom]) =>
    `<linearGradient id="g" x1="0" y1="0" x2="0" y2="1"><stop stop-color="${top}"/><stop offset="1" stop-color="${bottom}"/></linearGradient>`;
  for (const [name, shades] of Object.entries(topics)) {
    write(pictures, `topics/${name}.svg`, svg(24, `${down(shades)}<path fill="url(#g)" d="${bubble}"/>`));
  }
  write(
    pictures,
    'topics/default.svg',
    svg(24, `${down(topics.blue)}<path fill="url(#g)" d="${bubble}"/>${letters('A', { size: 12, x: 12, y: 15.5 })}`),
  );
  write(pictures, 'topics/placeholder.svg', svg(24, `<path fill="${colors.grey}" fill-opacity=".35" d="${bubble}"/>`));
}

function drawSpinners() {
  // Draws a ring whose tail fades out, as two half circles, because a linear gradient can't follow
  // a whole circle. The right half goes from full colour at the top to 0.5 at the bottom, and the
  // left half goes on from 0.5 to nothing at the top. Both must have the same opacity at the
  // bottom, or a seam would show.
  const ring = (color, width) => {
    // The middle of the line lies half its width plus one unit from the border, so the line itself
    // stays one unit away. A width of 3 gives an edge of 2.5, a far end of 29.5 and a radius of
    // 13.5.
    const edge = width / 2 + 1;
    const far = 32 - edge;
    const fade = (id, from, to) =>
      `<linearGradient id="${id}" x1="0" y1="0" x2="0" y2="1"><stop stop-color="${color}" stop-opacity="${from}"/><stop offset="1" stop-color="${color}" stop-opacity="${to}"/></linearGradient>`;
    const half = (id, path, cap) =>
      `<path d="${path}" fill="none" stroke="url(#${id})" stroke-width="${width}" stroke-linecap="${cap}"/>`;
    const radius = 16 - edge;
    // The halves have butt caps, so that they don't overlap where they meet. The circle at the
    // top, as wide as the line, rounds off the opaque end instead.
    return svg(
      32,
      `${fade('a', 1, 0.5)}${fade('b', 0, 0.5)}${half('b', `M16 ${edge}A${radius} ${radius} 0 0 0 16 ${far}`, 'butt')}` +
        `${half('a', `M16 ${far}A${radius} ${radius} 0 0 0 16 ${edge}`, 'butt')}<circle cx="16" cy="${edge}" r="${width / 2}" fill="${color}"/>`,
    );
  };
  const spinners = {
    blue: colors.blue,
    'blue-dark': colors.violet,
    white: colors.white,
    black: '#2E3939',
    green: '#4FAE4E',
    gray: colors.grey,
    yellow: '#FDD764',
    'yellow-light': '#B27300',
  };
  for (const [name, color] of Object.entries(spinners)) write(pictures, `spinners/${name}.svg`, ring(color, 3));
  write(pictures, 'spinners/white-thin.svg', ring(colors.white, 2));
}

function drawSmallMarks() {
  write(pictures, 'blank.png', toPng(svg(1, ''), 1));
  write(
    pictures,
    'emojiPlaceholder.svg',
    svg(
      32,
      `<g fill="${colors.grey}"><circle cx="16" cy="16" r="14" fill-opacity=".25"/><g fill-opacity=".45"><circle cx="11.5" cy="13.5" r="1.8"/><circle cx="20.5" cy="13.5" r="1.8"/></g></g>` +
        `<path d="M10.5 19.5C13 23 19 23 21.5 19.5" fill="none" stroke="${colors.grey}" stroke-opacity=".45" stroke-width="2" stroke-linecap="round"/>`,
    ),
  );
  write(
    pictures,
    'checkboxBlocking.svg',
    svg(
      18,
      '<path d="M5.5 5.5L12.5 12.5M12.5 5.5L5.5 12.5" fill="none" stroke="#E5484D" stroke-width="2" stroke-linecap="round"/>',
    ),
  );
  // The shadow comes first, so that the pin covers its upper part. The picture is taller than
  // wide, so it passes a whole view box instead of one size.
  write(
    pictures,
    'map-pin.svg',
    svg(
      '0 0 48 60',
      `${gradient()}<ellipse cx="24" cy="56" rx="9" ry="3" fill-opacity=".25"/>` +
        '<path d="M24 2C35 2 44 10.800 44 21.700C44 35 30 46 25.600 54.500A1.800 1.800 0 0 1 22.400 54.500C18 46 4 35 4 21.700C4 10.800 13 2 24 2Z" fill="url(#g)" stroke="#fff" stroke-width="3"/>' +
        '<circle cx="24" cy="22" r="7.500" fill="#fff"/>',
    ),
  );
  // One row of the chat list while it loads. The page repeats it.
  write(
    pictures,
    'mainScreenMask.svg',
    svg(
      '0 0 360 72',
      `<g fill="${colors.grey}"><circle cx="44" cy="36" r="27" fill-opacity=".2"/><rect x="79" y="17" width="120" height="11" rx="5.500" fill-opacity=".22"/>` +
        '<rect x="79" y="45" width="172" height="9" rx="4.500" fill-opacity=".13"/></g>',
    ),
  );
}

/**
 * Makes the pattern from pixels, since a browser would need longer to draw its hundred shapes than for anything else on
 * the first screen.
 */
function drawChatPattern() {
  // The keys are the file names. Both pictures have the same size and differ in the opacity given
  // to the pattern.
  const opacities = { chatPattern: 0.13, chatPatternDark: 0.9 };
  for (const [name, opacity] of Object.entries(opacities)) {
    // Only the width is fixed at 640 pixels; the height follows from the proportions of the
    // pattern and has to be passed on to the PNG writer.
    const { width, height, pixels } = draw(makeChatPattern(opacity), 640);
    // With so few colours, repeated pixels take less room than their differences.
    const format = { inputColorType: 6, colorType: 4, filterType: 0, deflateStrategy: 0 };
    // The input has four channels, red, green, blue and alpha, but the file keeps only grey and
    // alpha. A pattern with real colours would lose them here.
    write(pictures, `${name}.png`, PNG.sync.write({ width, height, data: pixels }, format));
  }
}

function drawPremium() {
  // The keys become part of the file names, and the values are icon names for `readIcon`, whose
  // suffix also selects the folder of the icon set.
  const features = {
    Status: 'sparkle-fill',
    Limits: 'chart-bar-fill',
    File: 'file-arrow-up-fill',
    Speed: 'rocket-launch-fill',
    Voice: 'microphone-fill',
    Ads: 'speaker-slash-fill',
    Reactions: 'heart-fill',
    Stickers: 'sticker-fill',
    Emoji: 'smiley-fill',
    Chats: 'chats-circle-fill',
    Badge: 'seal-check-fill',
    Video: 'play-circle-fill',
    Translate: 'translate-bold',
  };
  for (const [name, icon] of Object.entries(features)) {
    // The icons lie on a grid of 256 units. Starting at -44 with a size of 344 leaves 44 units
    // free on each side, as 44 + 256 + 44 = 344.
    write(pictures, `premium/Premium${name}.svg`, svg('-44 -44 344 344', `<path fill="#fff" d="${readIcon(icon)}"/>`));
  }

  const star =
    'M80 22C83.500 22 86.500 24 88 27.200L101.500 54.800L131.700 59.200C141 60.600 144.700 72 138 78.600L116 100L121.200 130.200' +
    'C122.800 139.500 113 146.600 104.700 142.200L80 129L55.300 142.200C47 146.600 37.200 139.500 38.800 130.200L44 100L22 78.600C15.300 72 19 60.600 28.300 59.200L58.500 54.800L72 27.200C73.500 24 76.500 22 80 22Z';
  // A star with four points that reach 10 units from its centre before scaling, so a size of 1.1
  // makes it 11. The move stands before the scale in the transform, which keeps x and y in units
  // of the picture.
  const spark = (x, y, size) =>
    `<path transform="translate(${x} ${y}) scale(${size})" d="M0 -10C1.500 -3 3 -1.500 10 0C3 1.500 1.500 3 0 10C-1.500 3 -3 1.500 -10 0C-3 -1.500 -1.500 -3 0 -10Z"/>`;
  // The second star is a white sheen that is gone at 60% of its height. It is shrunk to 84% around
  // the point (80, 84): that point moves to the origin, the star is scaled there, and then it
  // moves back.
  write(
    pictures,
    'premium/PremiumLogo.svg',
    svg(
      160,
      `${gradient('g', colors.premium)}<linearGradient id="h" x1="0" y1="0" x2="0" y2="1"><stop stop-color="#fff" stop-opacity=".55"/><stop offset=".6" stop-color="#fff" stop-opacity="0"/></linearGradient>` +
        `<path fill="url(#g)" d="${star}"/><path fill="url(#h)" d="${star}" transform="translate(80 84) scale(.84) translate(-80 -84)"/>` +
        `<g fill="${colors.premium[2]}">${spark(138, 30, 1.1)}${spark(22, 118, 0.7)}</g><g fill="${colors.premium[0]}">${spark(26, 34, 0.8)}${spark(146, 120, 0.9)}</g>`,
    ),
  );
  // The frame has a gap for the screen: 12 of its 300 units on each side are the frame itself.
  write(
    pictures,
    'premium/DeviceFrame.svg',
    svg(
      '0 0 300 620',
      '<path fill="#17181C" fill-rule="evenodd" d="M46 0H254A46 46 0 0 1 300 46V574A46 46 0 0 1 254 620H46A46 46 0 0 1 0 574V46A46 46 0 0 1 46 0ZM46 12A34 34 0 0 0 12 46V574A34 34 0 0 0 46 608H254A34 34 0 0 0 288 574V46A34 34 0 0 0 254 12Z"/>' +
        '<rect x="3" y="3" width="294" height="614" rx="43" fill="none" stroke="#5A5D66" stroke-width="2"/><circle cx="150" cy="30" r="7" fill="#17181C"/>',
    ),
  );
}

function drawPaymentMarks() {
  const marks = { visa: 'VISA', mastercard: 'Mastercard', mir: 'MIR', stripe: 'Stripe', smartglocal: 'Smart Glocal' };
  for (const [name, text] of Object.entries(marks)) {
    // The picture is as wide as its text, rounded up, plus about two units on each side. An
    // advance of 41.3 would give a width of 46, with the text centred at 23.
    const width = Math.ceil(font.getAdvanceWidth(text, 20)) + 4;
    const content = letters(text, { size: 20, x: width / 2, y: 19, color: colors.grey });
    write(pictures, `payments/${name}.svg`, svg(`0 0 ${width} 24`, content));
  }
}

/** Converts text to outlines, since pictures can't use the page's fonts. */
function letters(text, { size, x, y, color = colors.white }) {
  // `x` is the middle of the text and `y` its baseline, whereas the font expects the left end.
  // Text 8 units wide with its middle at 12 therefore starts at 8.
  const path = font.getPath(text, x - font.getAdvanceWidth(text, size) / 2, y, size);
  return `<path fill="${color}" d="${path.toPathData(2)}"/>`;
}

function toPng(source, width) {
  return draw(source, width).asPng();
}

/**
 * The height follows from the width and the proportions of the source. System fonts stay out, so
 * the result doesn't depend on those installed; text has to go through `letters` first.
 */
function draw(source, width) {
  return new Resvg(source, { fitTo: { mode: 'width', value: width }, font: { loadSystemFonts: false } }).render();
}

/** Makes an icon file: a list of entries, followed by their PNG images. */
function toIco(source, sizes) {
  const images = sizes.map((size) => toPng(source, size));
  // Six bytes for the file and 16 for each image, so three sizes take 54. The buffer starts as
  // zeros, which is right for the reserved fields that are not written below.
  const header = Buffer.alloc(6 + 16 * sizes.length);
  // Type 1 means an icon; 2 would be a cursor.
  header.writeUInt16LE(1, 2);
  header.writeUInt16LE(sizes.length, 4);
  // Offsets count from the start of the file, so the first image begins right after the header.
  let offset = header.length;
  for (const [index, image] of images.entries()) {
    const entry = 6 + 16 * index;
    // Width and height have one byte each, so sizes must stay below 256: `writeUInt8` throws for
    // larger numbers.
    header.writeUInt8(sizes[index], entry);
    header.writeUInt8(sizes[index], entry + 1);
    // One colour plane, then 32 bits for each pixel.
    header.writeUInt16LE(1, entry + 4);
    header.writeUInt16LE(32, entry + 6);
    header.writeUInt32LE(image.length, entry + 8);
    header.writeUInt32LE(offset, entry + 12);
    // Has to come after the entry is written, since each entry needs the start of its own image
    // and not its end.
    offset += image.length;
  }
  // The images must follow in the order of their entries, because the offsets were added up in
  // that order.
  return Buffer.concat([header, ...images]);
}

/**
 * Names may contain a folder, such as "topics/blue.svg", so the folder is taken from the joined
 * path and made if needed. An existing file is replaced.
 */
function write(folder, name, content) {
  const path = join(folder, name);
  mkdirSync(dirname(path), { recursive: true });
  writeFileSync(path, content);
}
