// The logo: a speech bubble with a V made of bars, as of a voice. All pictures of the client use these colours.
export const colors = {
  blue: '#3390EC',
  violet: '#8774E1',
  gradient: ['#3D9FF5', '#8A63EE'],
  premium: ['#6B93FF', '#976FFF', '#E46ACE'],
  white: '#FFFFFF',
  grey: '#8E9499',
};

const BUBBLE =
  'M120 20C178 20 222 61 222 112C222 163 178 204 120 204C107 204 95 202 84 198C72 207 55 214 34 215' +
  'C29 215 27 210 30 206C38 196 43 185 44 174C28 158 18 137 18 112C18 61 62 20 120 20Z';
const BARS = 'M66 74V104M93 90V134M120 116V158M147 90V134M174 74V104';
// At the size of a tab's icon, single bars would run together.
const PLAIN_V = 'M78 80L120 148L162 80';

export const gradient = (id = 'g', stops = colors.gradient) =>
  `<linearGradient id="${id}" x1="0" y1="0" x2="1" y2="1">${stops
    .map((color, index) => `<stop offset="${index / (stops.length - 1)}" stop-color="${color}"/>`)
    .join('')}</linearGradient>`;

export const svg = (size, content) =>
  `<svg xmlns="http://www.w3.org/2000/svg" viewBox="${typeof size === 'number' ? `0 0 ${size} ${size}` : size}">${content}</svg>\n`;

const strokes = (path, width) =>
  `<path d="${path}" fill="none" stroke="#fff" stroke-width="${width}" stroke-linecap="round" stroke-linejoin="round"/>`;

export const logo = svg('14 14 212 212', `${gradient()}<path fill="url(#g)" d="${BUBBLE}"/>${strokes(BARS, 17)}`);

export const favicon = (isUnread) =>
  svg(
    '14 14 212 212',
    `${gradient()}<path fill="url(#g)" d="${BUBBLE}"/>${strokes(PLAIN_V, 26)}${
      isUnread ? '<circle cx="178" cy="62" r="46" fill="#FF4D5E" stroke="#fff" stroke-width="10"/>' : ''
    }`,
  );

/** The logo on a filled square, from which the system cuts its own shape. */
export const filledLogo = svg(
  240,
  `${gradient()}<path fill="url(#g)" d="M0 0H240V240H0Z"/><g transform="translate(0 4)">${strokes(BARS, 17)}</g>`,
);

/** The logo as macOS wants its icons: in a rounded square with room around it. */
export const dockIcon = svg(
  240,
  `${gradient()}<rect x="24" y="24" width="192" height="192" rx="43" fill="url(#g)"/>${strokes(BARS, 16)}`,
);
