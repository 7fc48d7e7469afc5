/**
 * Types the croppie widget: it is built on an element, bind gives it a picture, and result draws
 * the crop. The one admitted result type, rawcanvas, matches the promised canvas.
 */
declare module 'croppie' {
  type Box = { width: number; height: number };

  export default class Croppie {
    constructor(
      element: HTMLElement,
      options: {
        enableZoom: boolean;
        boundary: Box;
        viewport: Box & { type: 'circle' | 'square' };
        update: () => void;
      },
    );

    bind(image: { url: string }): Promise<void>;

    result(options: {
      type: 'rawcanvas';
      circle: boolean;
      size: Box;
      backgroundColor: string;
    }): Promise<HTMLCanvasElement>;

    destroy(): void;
  }
}
