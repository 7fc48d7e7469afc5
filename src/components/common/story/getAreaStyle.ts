import { joinStyles } from '../../../shared/classNames';
import type { AppMediaArea } from '../../../shared/types';

/** Returns the position, size and rotation that the author has chosen. */
export function getAreaStyle({ coordinates: { x, y, width, height, rotation } }: AppMediaArea) {
  return joinStyles(
    `left: ${x}%`,
    `top: ${y}%`,
    `width: ${width}%`,
    `height: ${height}%`,
    `transform: rotate(${rotation}deg) translate(-50%, -50%)`,
  );
}
