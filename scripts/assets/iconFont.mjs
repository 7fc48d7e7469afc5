// Makes the icon font, its style sheets and the type of its names from the table of icons.
import { writeFileSync } from 'node:fs';
import { join } from 'node:path';
import openType from 'opentype.js';
import { compress } from 'wawoff2';
import { root } from '../packages.mjs';
import { drawIcon, icons } from './icons.mjs';
import { GRID, trace } from './shapes.mjs';

const { Font, Glyph, Path } = openType;

/**
 * Codes start in Unicode's private use area and follow the order of the table: the third icon gets
 * e902. An icon inserted in the middle shifts all later codes, so the font and icons.scss must
 * come from the same run.
 */
const FIRST_CODE = 0xe900;
const UNITS_PER_EM = 1024;
// Icons within text reach a little below the baseline, like round letters.
const DESCENT = 160;

const names = Object.keys(icons);
const glyphs = names.map((name, index) => {
  const path = new Path();
  // With the bottom at -160, the grid spans the heights from -160 to 864, which are the descender
  // and ascender of the font.
  trace(drawIcon(name), path, { scale: UNITS_PER_EM / GRID, bottom: -DESCENT });
  return new Glyph({ name, unicode: FIRST_CODE + index, advanceWidth: UNITS_PER_EM, path });
});
/**
 * Glyph 0 of a font stands for missing characters, so '.notdef' has to come before the icons.
 */
const font = new Font({
  familyName: 'Parlevox Icons',
  styleName: 'Regular',
  unitsPerEm: UNITS_PER_EM,
  ascender: UNITS_PER_EM - DESCENT,
  descender: -DESCENT,
  glyphs: [new Glyph({ name: '.notdef', unicode: 0, advanceWidth: UNITS_PER_EM, path: new Path() }), ...glyphs],
});

// The dates go first, as the header can no longer be patched in place once compressed.
writeFileSync(
  join(root, 'src/assets/fonts/icons.woff2'),
  await compress(withoutDates(Buffer.from(font.toArrayBuffer()))),
);

const codes = names.map((name, index) => `  ${name}: "\\${(FIRST_CODE + index).toString(16)}"`);
writeFileSync(
  join(root, 'src/styles/icons.scss'),
  `// Written by scripts/assets/iconFont.mjs

$icons: (
${codes.join(',\n')},
);

@font-face {
  font-family: "Parlevox Icons";
  src: url("../assets/fonts/icons.woff2") format("woff2");
  font-display: block;
}

.icon {
  display: inline-block;
  flex-shrink: 0;
  font-family: "Parlevox Icons", sans-serif;
  font-size: 1.5rem;
  font-style: normal;
  font-weight: 400;
  font-synthesis: none;
  line-height: 1;
  text-transform: none;
  -webkit-font-smoothing: antialiased;
  -moz-osx-font-smoothing: grayscale;
  user-select: none;
}

@each $name, $code in $icons {
  .icon-#{$name}::before {
    content: $code;
  }
}
`,
);

/**
 * Rounded to whole units, each 1/1024 of the em. The heights still grow upwards as in the font,
 * hence the scale(1 -1) in the style sheet below.
 */
const shapes = glyphs.map(({ path }, index) => `  ${names[index]}: "${path.toPathData(0)}"`);
// The doubled class outweighs `.icon-name::before` in icons.scss, so the empty content wins in
// either order of loading. The box sinks by 160/1024 = 0.15625em to sit where the glyph would, and
// the viewBox starts at 160 - 1024 = -864, the flipped top of the icons.
writeFileSync(
  join(root, 'src/styles/iconShapes.scss'),
  `// Written by scripts/assets/iconFont.mjs
// The icons without their font, which some browsers refuse. The page only loads this if it has to.

$shapes: (
${shapes.join(',\n')},
);

.icon.icon::before {
  content: "";
  display: inline-block;
  width: 1em;
  height: 1em;
  vertical-align: ${-DESCENT / UNITS_PER_EM}em;
  background-color: currentcolor;
  mask: var(--icon-shape) 0 0 / 100%;
}

@each $name, $shape in $shapes {
  .icon-#{$name} {
    --icon-shape: url("data:image/svg+xml,<svg xmlns='http://www.w3.org/2000/svg' viewBox='0 ${DESCENT - UNITS_PER_EM} ${UNITS_PER_EM} ${UNITS_PER_EM}'><path transform='scale(1 -1)' d='#{$shape}'/></svg>");
  }
}
`,
);

writeFileSync(
  join(root, 'src/shared/types/iconName.generated.ts'),
  `// Written by scripts/assets/iconFont.mjs
export type IconName =
${names.map((name) => `  | '${name}'`).join('\n')};
`,
);

/**
 * Removes the dates from the font's header, and the checksum over them. Otherwise each run would make a different file.
 */
function withoutDates(data) {
  // The first 'head' is the entry in the font's table directory. Its tag and checksum take four
  // bytes each, then comes the offset of the table itself.
  const header = data.readUInt32BE(data.indexOf('head') + 8);
  // Bytes 8 to 11 hold the checksum, 20 to 35 the dates of creation and change. The buffer is
  // changed in place and returned.
  return data.fill(0, header + 8, header + 12).fill(0, header + 20, header + 36);
}
