import { queueMutateTask, startHeavyAnimation } from '../../../framework';
import './flyingPicture.scss';

export type Box = { left: number; top: number; width: number; height: number };
type Flight = { ghost: HTMLElement; animations: Animation[] };

const FLIGHT_MS = 200;
/** Other work on the page waits until the picture has landed. */
const CALM_MS = 350;
const OPTIONS: KeyframeAnimationOptions = { duration: FLIGHT_MS, easing: 'ease', fill: 'both' };

let current: Flight | undefined;

/** Animates a copy of the pressed picture to its place in the viewer, which then shows the picture itself. */
export function flyIn(source: HTMLElement, to: Box, imageUrl?: string, isFading = false, isCoarse = false) {
  const picture = copyPicture(imageUrl, source);
  picture.classList.toggle('coarse', isCoarse);
  launch(picture, to, source.getBoundingClientRect(), getRadius(source), 'normal', isFading);
}

/** Animates the picture back to its place on the page, even if this place has moved. */
export function flyOut(source: HTMLElement | undefined, picture: HTMLElement, isFading = false) {
  startHeavyAnimation(CALM_MS);
  // The picture is still flying into the viewer, so its animation is reversed.
  if (current) {
    for (const animation of current.animations) animation.reverse();
    return;
  }
  if (!source) return;

  const from = picture.getBoundingClientRect();
  const target = source.getBoundingClientRect();
  const list = source.closest('.MessageList')?.getBoundingClientRect();
  const isCovered = Boolean(list && (target.top < list.top || target.bottom > list.bottom));
  const to = { left: target.left, top: keepNearWindow(target), width: target.width, height: target.height };
  launch(copyPicture(undefined, picture), from, to, getRadius(source), 'reverse', isFading || isCovered);
}

/**
 * If the target is far outside of the window, the picture only flies to the nearer edge. It would be too fast
 * otherwise.
 */
function keepNearWindow({ top, height }: Box) {
  return Math.min(Math.max(top, -height), window.innerHeight);
}

/**
 * Starts the animation. The copy has the size of the picture in the viewer, and is cut to the shape that it has on the
 * page.
 */
function launch(
  picture: HTMLElement,
  large: Box,
  small: Box,
  radius: number,
  direction: PlaybackDirection,
  isFading = false,
) {
  // The place on the page may be hidden, for example in a column for which the window is too narrow.
  if (!small.width || !large.width) return;

  startHeavyAnimation(CALM_MS);
  const scale = Math.max(small.width / large.width, small.height / large.height);
  const x = small.left + small.width / 2 - (large.left + large.width / 2);
  const y = small.top + small.height / 2 - (large.top + large.height / 2);
  const cutX = Math.max(0, (large.width - small.width / scale) / 2);
  const cutY = Math.max(0, (large.height - small.height / scale) / 2);
  const options = { ...OPTIONS, direction };

  queueMutateTask(() => {
    const ghost = document.createElement('div');
    ghost.className = 'flying-picture';
    Object.assign(ghost.style, {
      left: `${large.left}px`,
      top: `${large.top}px`,
      width: `${large.width}px`,
      height: `${large.height}px`,
    });
    ghost.append(picture);
    document.body.append(ghost);
    document.body.classList.add('ghost-animating');

    const animations = [
      ghost.animate(
        [
          { transform: `translate(${x}px, ${y}px) scale(${scale})`, opacity: isFading ? 0 : 1 },
          { transform: 'none', opacity: 1 },
        ],
        options,
      ),
      // The clipping has an animation of its own, so that the one above can run without work for the main thread.
      picture.animate(
        [{ clipPath: `inset(${cutY}px ${cutX}px round ${radius / scale}px)` }, { clipPath: 'inset(0 0 round 0)' }],
        options,
      ),
    ];
    const flight = { ghost, animations };
    current = flight;
    animations[0].onfinish = () => land(flight);
  });
}

function land(flight: Flight) {
  queueMutateTask(() => {
    flight.ghost.remove();
    if (current !== flight) return;
    current = undefined;
    document.body.classList.remove('ghost-animating');
  });
}

/** Returns a copy of the picture. For a video, this is the current frame, so that it doesn't jump back to the start. */
function copyPicture(imageUrl: string | undefined, shown: HTMLElement) {
  const video = shown instanceof HTMLVideoElement ? shown : shown.querySelector('video');
  if (!imageUrl && video && video.readyState >= HTMLMediaElement.HAVE_CURRENT_DATA) {
    const canvas = document.createElement('canvas');
    canvas.width = video.clientWidth;
    canvas.height = video.clientHeight;
    canvas.getContext('2d')?.drawImage(video, 0, 0, canvas.width, canvas.height);
    return canvas;
  }

  const image = new Image();
  image.alt = '';
  image.draggable = false;
  // With synchronous decoding, the picture is visible from the first frame of the animation.
  image.decoding = 'sync';
  image.src = imageUrl ?? (shown instanceof HTMLImageElement ? shown.currentSrc : (video?.poster ?? ''));
  return image;
}

/** Returns the radius of the element or of the parent that clips it. */
function getRadius(element: HTMLElement): number {
  const { borderTopLeftRadius: radius } = getComputedStyle(element);
  const number = Number.parseFloat(radius);
  if (number) return radius.endsWith('%') ? (number / 100) * element.clientWidth : number;
  return element.parentElement && !element.matches('.Message, .ProfileInfo') ? getRadius(element.parentElement) : 0;
}
