// The pattern behind the chats: small icons, scattered over a tile that repeats.
import { svg } from './brand.mjs';
import { GRID, readIcon } from './shapes.mjs';

const DRAWINGS = [
  'paw-print',
  'chat-circle-dots',
  'planet',
  'heart',
  'cactus',
  'coffee',
  'paper-plane-tilt',
  'ice-cream',
  'cat',
  'music-notes',
  'balloon',
  'flower-lotus',
  'rocket',
  'smiley-wink',
  'sailboat',
  'pizza',
  'moon-stars',
  'headphones',
  'butterfly',
  'gift',
  'camera',
  'cherries',
  'bird',
  'game-controller',
  'umbrella',
  'star',
  'ghost',
  'leaf',
  'bicycle',
  'popcorn',
  'rainbow-cloud',
  'fish',
  'lightbulb',
  'cake',
  'guitar',
  'avocado',
];
const COLUMNS = 6;
const CELL = 62;
const SIZE = 42;
const LARGEST_TURN = 28;

export function makeChatPattern(opacity) {
  const rows = DRAWINGS.length / COLUMNS;
  const width = COLUMNS * CELL;
  const height = rows * CELL;
  const random = makeRandom(7);

  const places = DRAWINGS.map((name, index) => {
    const row = Math.floor(index / COLUMNS);
    const stagger = row % 2 ? CELL / 2 : 0;
    const jitter = () => (random() - 0.5) * 16;
    return {
      name: `${name}-light`,
      x: ((index % COLUMNS) + 0.5) * CELL + stagger + jitter(),
      y: (row + 0.5) * CELL + jitter(),
      turn: (random() - 0.5) * 2 * LARGEST_TURN,
      scale: (SIZE * (0.85 + random() * 0.3)) / GRID,
    };
  });

  const symbols = places.map(({ name }, index) => `<path id="p${index}" d="${readIcon(name)}"/>`).join('');
  const uses = places.flatMap(({ x, y, turn, scale }, index) =>
    // An icon that crosses an edge of the tile is also drawn at the opposite edge.
    [-width, 0, width].flatMap((shiftX) =>
      [-height, 0, height]
        .map((shiftY) => ({ x: x + shiftX, y: y + shiftY }))
        .filter((place) => touches(place.x, width) && touches(place.y, height))
        .map(
          (place) =>
            `<use href="#p${index}" transform="translate(${place.x.toFixed(1)} ${place.y.toFixed(1)}) rotate(${turn.toFixed(0)}) scale(${scale.toFixed(3)}) translate(${-GRID / 2} ${-GRID / 2})"/>`,
        ),
    ),
  );
  return svg(`0 0 ${width} ${height}`, `<defs>${symbols}</defs><g opacity="${opacity}">${uses.join('')}</g>`);
}

const touches = (position, length) => position > -SIZE && position < length + SIZE;

/** Random numbers that are the same in every run, so that the picture only changes with this file. */
function makeRandom(seed) {
  let state = seed;
  return () => {
    state = (state * 48271) % 2147483647;
    return state / 2147483647;
  };
}
