/** Makes an animation whose frames can be told apart: the red value of all pixels is the number of the frame. */
export function makeColorAnimation(frameCount: number, { frameRate = 60, opacity = 100 } = {}) {
  const still = (k: number | number[]) => ({ a: 0, k });
  const color = {
    a: 1,
    k: [
      { t: 0, s: [0, 0, 0, 1], i: { x: 1, y: 1 }, o: { x: 0, y: 0 } },
      { t: frameCount, s: [frameCount / 255, 0, 0, 1] },
    ],
  };
  const transform = { o: still(100), r: still(0), p: still([0, 0]), a: still([0, 0]), s: still([100, 100]) };
  return {
    v: '5.5.2',
    fr: frameRate,
    ip: 0,
    op: frameCount,
    w: 100,
    h: 100,
    layers: [
      {
        ty: 4,
        ip: 0,
        op: frameCount,
        st: 0,
        ks: transform,
        shapes: [
          {
            ty: 'gr',
            it: [
              { ty: 'rc', p: still([50, 50]), s: still([100, 100]), r: still(0) },
              { ty: 'fl', c: color, o: still(opacity) },
              { ty: 'tr', ...transform },
            ],
          },
        ],
      },
    ],
  };
}

/** Reads the red, green, blue and alpha values of a pixel. */
export function readColor(source: CanvasImageSource, x = 2, y = 2) {
  const context = new OffscreenCanvas(x + 1, y + 1).getContext('2d')!;
  context.drawImage(source, 0, 0);
  return Array.from(context.getImageData(x, y, 1, 1).data);
}
