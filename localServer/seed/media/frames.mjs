// Writes all frames of a film to the standard output, for an encoder: node frames.mjs NAME
import { pipeline } from 'node:stream/promises';
import { importTypeScript } from '../../../scripts/importTypeScript.mjs';

const { FILMS } = await importTypeScript('localServer/seed/drawing/films.ts');
const { GIFS } = await importTypeScript('localServer/seed/drawing/gifs.ts');
const { size, rate, seconds, open } = { ...FILMS, ...GIFS }[process.argv[2]];

await pipeline(function* () {
  const draw = open(...size);
  for (let i = 0; i < rate * seconds; i++) yield draw(i / rate).pixels;
}, process.stdout);
