import { joinStyles } from '../../../shared/classNames';
import type { AppMediaArea } from '../../../shared/types';

/** Puts its middle where the author has put it. */
export function getAreaStyle({ coordinates: { x, y, width, height, rotation } }: AppMediaArea) {
  return joinStyles(
    `left: ${x}%`,
    `top: ${y}%`,
    `width: ${width}%`,
    `height: ${height}%`,
    `transform: rotate(${rotation}deg) translate(-50%, -50%)`,
  );
}
