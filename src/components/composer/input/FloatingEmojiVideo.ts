/*
 * Lays a looping or single-run video over a container and keeps it at a relative position. Each
 * DOM write to the page is queued, and sizes are read in a measure task before the styles are
 * written. After `destroy`, the element is gone and the instance is of no more use.
 */
import { playMediaSafely, queueMeasureTask, queueMutateTask } from '../../../framework';

type Place = { x: number; y: number };

/** A video that plays over an emoji in the text. Its position is given as fractions of the container's size. */
export class FloatingEmojiVideo {
  readonly #video = document.createElement('video');

  constructor(
    private readonly container: HTMLElement,
    url: string,
    size: number,
    private place: Place,
    filter = '',
    noLoop = false,
  ) {
    const video = this.#video;
    video.src = url;
    // Browsers generally let a video start without a user gesture only if it is muted.
    video.muted = true;
    video.loop = !noLoop;
    video.disablePictureInPicture = true;
    video.playsInline = true;
    video.style.cssText = `position: absolute; width: ${size}px; height: ${size}px`;
    video.style.filter = filter;
    queueMutateTask(() => container.appendChild(video));
    this.#applyPlace();
  }

  play() {
    this.#applyPlace();
    playMediaSafely(this.#video);
  }

  pause() {
    this.#video.pause();
  }

  updatePosition(place: Place) {
    this.place = place;
    this.#applyPlace();
  }

  destroy() {
    this.pause();
    this.#video.removeAttribute('src');
    queueMutateTask(() => this.#video.remove());
  }

  /**
   * With x = 0.5 and a width of 301 px, `left` becomes 151px. The place is read when the styles
   * are written, so the latest update wins.
   */
  #applyPlace() {
    queueMeasureTask(() => {
      const { offsetWidth, offsetHeight } = this.container;
      queueMutateTask(() => {
        const { style } = this.#video;
        style.left = `${Math.round(this.place.x * offsetWidth)}px`;
        style.top = `${Math.round(this.place.y * offsetHeight)}px`;
      });
    });
  }
}
