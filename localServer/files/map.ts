import { encodeJpeg } from './jpeg';

const GROUND = [232, 236, 222];
const PARK = [190, 219, 176];
const WATER = [158, 199, 232];
const ROAD = [255, 255, 255];

/** Draws the streets of an invented town. The same coordinates always give the same map. */
export function drawMap(latitude: number, longitude: number, zoom: number, width: number, height: number): Buffer {
  const pixels = new Uint8Array(width * height * 3);
  const scale = 2 ** (15 - zoom) / 40;
  const [left, top] = [longitude * 5000, -latitude * 5000];
  for (let y = 0; y < height; y++) {
    for (let x = 0; x < width; x++) {
      const east = left + (x - width / 2) * scale;
      const south = top + (y - height / 2) * scale;
      pixels.set(colourAt(east, south), (y * width + x) * 3);
    }
  }
  return encodeJpeg({ width, height, pixels }, 75);
}

function colourAt(east: number, south: number): number[] {
  if (Math.abs(south - 9 * Math.sin(east / 11) - Math.round(south / 60) * 60) < 2.5) return WATER;
  const [street, avenue] = [Math.abs(east % 6), Math.abs(south % 5)];
  if (street < 0.5 || avenue < 0.4) return ROAD;
  const block = Math.sin(Math.floor(east / 6) * 12.9898 + Math.floor(south / 5) * 78.233) * 43758.5453;
  return block - Math.floor(block) < 0.15 ? PARK : GROUND;
}
