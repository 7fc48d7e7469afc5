import type { Picture } from '../../files/jpeg';

export type Colour = [red: number, green: number, blue: number];
export type Point = [x: number, y: number];
/**
 * Positions and lengths are given in heights of the picture. `distance` tells how far a point is from the edge, and is
 * negative inside the shape.
 */
export type Shape = {
  box: [left: number, top: number, right: number, bottom: number];
  distance(x: number, y: number): number;
};
type Paint = Colour | ((x: number, y: number) => Colour);

const CURVE_STEPS = 6;

export function paper(width: number, height: number, paint: Paint): Picture {
  const picture = { width, height, pixels: new Uint8Array(width * height * 3) };
  fill(picture, { box: [0, 0, width / height, 1], distance: () => -1 }, paint);
  return picture;
}

/** Paints a shape over the picture. `softness` is the width of its blurred edge. */
export function fill(picture: Picture, { box, distance }: Shape, paint: Paint, opacity = 1, softness = 0): void {
  const { width, height, pixels } = picture;
  const edge = Math.max(softness, 1 / height);
  const [left, top, right, bottom] = box.map((side, i) => Math.round((side + (i < 2 ? -edge : edge)) * height));
  for (let py = Math.max(0, top); py < Math.min(height, bottom); py++) {
    const y = (py + 0.5) / height;
    let share = 0;
    let nextEdge = 0;
    for (let px = Math.max(0, left); px < Math.min(width, right); px++) {
      const x = (px + 0.5) / height;
      if (px >= nextEdge) {
        const away = distance(x, y);
        share = opacity * Math.min(1, Math.max(0, 0.5 - away / edge));
        // The edge is at least this far away, so the next pixels look the same. Half the distance is used to be safe.
        nextEdge = px + ((Math.abs(away) - edge / 2) * height) / 2;
      }
      if (!share) continue;
      const colour = typeof paint === 'function' ? paint(x, y) : paint;
      const at = (py * width + px) * 3;
      pixels[at] += (colour[0] - pixels[at]) * share;
      pixels[at + 1] += (colour[1] - pixels[at + 1]) * share;
      pixels[at + 2] += (colour[2] - pixels[at + 2]) * share;
    }
  }
}

export function ellipse(cx: number, cy: number, rx: number, ry = rx, turn = 0): Shape {
  const [cos, sin] = [Math.cos(turn), Math.sin(turn)];
  const reach = turn ? Math.max(rx, ry) : 0;
  const [width, height] = [Math.max(rx, reach), Math.max(ry, reach)];
  return {
    box: [cx - width, cy - height, cx + width, cy + height],
    distance(x, y) {
      const [dx, dy] = [(x - cx) * cos + (y - cy) * sin, (y - cy) * cos - (x - cx) * sin];
      const length = Math.hypot(dx / rx, dy / ry);
      // An approximation that is exact at the edge, where it matters.
      return ((length - 1) * length) / (Math.hypot(dx / rx ** 2, dy / ry ** 2) || 1);
    },
  };
}

/** The area below a line that goes through the whole picture. `top` is the line's highest point. */
export function below(line: (x: number) => number, top: number): Shape {
  return { box: [0, top, Number.MAX_SAFE_INTEGER, 1], distance: (x, y) => line(x) - y };
}

/** A straight line with round ends. */
export function stroke([ax, ay]: Point, [bx, by]: Point, thickness: number): Shape {
  const radius = thickness / 2;
  const [width, height] = [bx - ax, by - ay];
  return {
    box: [Math.min(ax, bx) - radius, Math.min(ay, by) - radius, Math.max(ax, bx) + radius, Math.max(ay, by) + radius],
    distance(x, y) {
      const along = ((x - ax) * width + (y - ay) * height) / (width ** 2 + height ** 2);
      const nearest = Math.min(1, Math.max(0, along));
      return Math.hypot(x - ax - width * nearest, y - ay - height * nearest) - radius;
    },
  };
}

export function polygon(points: Point[]): Shape {
  const [xs, ys] = [points.map(([x]) => x), points.map(([, y]) => y)];
  return {
    box: [Math.min(...xs), Math.min(...ys), Math.max(...xs), Math.max(...ys)],
    distance(x, y) {
      let nearest = Number.POSITIVE_INFINITY;
      let isInside = false;
      for (let i = 0, j = points.length - 1; i < points.length; j = i++) {
        const [width, height] = [xs[j] - xs[i], ys[j] - ys[i]];
        const [dx, dy] = [x - xs[i], y - ys[i]];
        const along = Math.min(1, Math.max(0, (dx * width + dy * height) / (width * width + height * height || 1)));
        nearest = Math.min(nearest, (dx - width * along) ** 2 + (dy - height * along) ** 2);
        if (ys[i] > y !== ys[j] > y && dx < (width * dy) / height) isInside = !isInside;
      }
      return Math.sqrt(nearest) * (isInside ? -1 : 1);
    },
  };
}

/** A shape with a smooth outline that goes through all points. */
export function blob(points: Point[]): Shape {
  const count = points.length;
  return polygon(
    points.flatMap((_, i) => {
      const around = [-1, 0, 1, 2].map((step) => points[(i + step + count) % count]);
      return Array.from({ length: CURVE_STEPS }, (_step, j): Point => {
        const t = j / CURVE_STEPS;
        const [x, y] = [0, 1].map((axis) => {
          const [a, b, c, d] = around.map((point) => point[axis]);
          return b + 0.5 * t * (c - a + t * (2 * a - 5 * b + 4 * c - d + t * (3 * (b - c) + d - a)));
        });
        return [x, y];
      });
    }),
  );
}

export function blend(a: Colour, b: Colour, share: number): Colour {
  return [a[0] + (b[0] - a[0]) * share, a[1] + (b[1] - a[1]) * share, a[2] + (b[2] - a[2]) * share];
}
