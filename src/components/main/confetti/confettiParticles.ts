import type { AppDimensions } from '../../../shared/types';

type Point = { x: number; y: number };

/** All values are in px and seconds. */
export type Particle = {
  position: Point;
  velocity: Point;
  color: string;
  flickerFrequency: number;
  frameCount: number;
};

const COLORS = ['#E8BC2C', '#D0049E', '#02CBFE', '#5723FD', '#FE8C27', '#6CB859'];
const SIZE = 10;
const GRAVITY = 1000;
/** The share of the horizontal speed that is left after each frame. */
const DRAG = 0.98;

/** Creates particles that fly from both sides of the area towards its centre. */
export function makeBurst({ width, height }: AppDimensions, count: number): Particle[] {
  return Array.from({ length: count }, (_, index) => {
    const isFromLeft = index % 2 === 1;
    const speed = Math.random() * 1.5 * width;
    return {
      position: { x: width * (isFromLeft ? -0.1 : 1.1), y: height * 0.75 },
      velocity: { x: isFromLeft ? speed : -speed, y: -height / 2 - Math.random() * height },
      color: COLORS[Math.floor(Math.random() * COLORS.length)],
      flickerFrequency: Math.random() * 0.2,
      frameCount: 0,
    };
  });
}

/** Returns the positions after a frame with this duration, without particles that have fallen out of the area. */
export function moveParticles(particles: readonly Particle[], seconds: number, height: number): Particle[] {
  return particles
    .map(({ position, velocity, frameCount, ...look }) => ({
      ...look,
      position: { x: position.x + velocity.x * seconds, y: position.y + velocity.y * seconds },
      velocity: { x: velocity.x * DRAG, y: velocity.y + GRAVITY * seconds },
      frameCount: frameCount + 1,
    }))
    .filter(({ position }) => position.y <= height + SIZE);
}

/** Draws a particle as a flat piece of paper that turns, so its width changes. */
export function drawParticle(
  context: CanvasRenderingContext2D,
  { position, color, flickerFrequency, frameCount }: Particle,
) {
  const turn = frameCount * flickerFrequency;
  context.fillStyle = color;
  context.beginPath();
  context.ellipse(
    position.x,
    position.y,
    SIZE,
    frameCount ? SIZE * Math.abs(Math.sin(turn)) : SIZE,
    (5 * turn * Math.PI) / 180,
    0,
    2 * Math.PI,
  );
  context.fill();
}
