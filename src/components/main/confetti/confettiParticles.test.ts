/*
 * Checks the movement of the particles without a canvas, in frames of a fixed length.
 */
import { expect, test } from 'vitest';
import { makeBurst, moveParticles } from './confettiParticles';

const AREA = { width: 1000, height: 800 };
const FRAME = 1 / 60;

test('a burst comes from both sides, rises, and falls out of the window before its layer is removed', () => {
  let particles = makeBurst(AREA, 100);
  expect(particles.filter(({ position, velocity }) => position.x < 0 && velocity.x >= 0).length).toBe(50);

  particles = moveParticles(particles, FRAME, AREA.height);
  expect(particles.length).toBe(100);
  // All start at y = 600 and rise by at least 400 px per second, so one frame takes them to about
  // 593 or higher.
  expect(particles.every(({ position }) => position.y < 0.75 * AREA.height)).toBe(true);

  // These 600 frames make up the 10 seconds for which the layer is shown.
  for (let frame = 0; frame < 10 / FRAME; frame++) particles = moveParticles(particles, FRAME, AREA.height);
  expect(particles).toEqual([]);
});
