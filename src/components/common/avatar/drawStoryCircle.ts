import { REM } from '../../../framework';

type StoryCircleColor = 'blue' | 'green' | 'purple';

type Options = {
  canvas: HTMLCanvasElement;
  /** The size in device pixels, like all sizes in this file. */
  size: number;
  color: StoryCircleColor;
  segmentsCount: number;
  /** The segments of read stories come first. They have a thinner line. */
  readSegmentsCount?: number;
  /** Leaves a gap at the lower right, where a badge is shown. */
  withExtraGap?: boolean;
  readSegmentColor: string;
  dpr: number;
};

type Arc = [start: number, end: number];

const GRADIENTS: Record<StoryCircleColor, [top: string, bottom: string]> = {
  blue: ['#34C578', '#3CA3F3'],
  green: ['#C9EB38', '#09C167'],
  purple: ['#A667FF', '#55A5FF'],
};

// If there were more segments, the gaps would disappear.
const MAX_SEGMENTS = 45;
const FULL_TURN = 2 * Math.PI;
const TWELVE_OCLOCK = -Math.PI / 2;
const SEGMENT_GAP = 0.02 * FULL_TURN;
const EXTRA_GAP: Arc = [0.075 * FULL_TURN, 0.175 * FULL_TURN];

const WIDTH_REM = 0.125;
const READ_WIDTH_REM = 0.0625;
/** Rings above this size have a wider line. */
const PLAIN_SIZE_REM = 3.5;
const WIDENING_SIZE_REM = 1.5;

/** Draws a ring with one segment for each story, clockwise from the top. */
export function drawStoryCircle({
  canvas,
  size,
  color,
  segmentsCount,
  readSegmentsCount = 0,
  withExtraGap,
  readSegmentColor,
  dpr,
}: Options) {
  const count = Math.min(segmentsCount, MAX_SEGMENTS);
  const readCount = Math.round((readSegmentsCount * count) / segmentsCount);

  // A new size also clears the canvas.
  canvas.width = size;
  canvas.height = size;
  const context = canvas.getContext('2d');
  if (!context) return;

  const widthFactor = Math.max((size / dpr / REM - PLAIN_SIZE_REM) / WIDENING_SIZE_REM, 1) * dpr;
  const center = size / 2;
  const radius = (size - WIDTH_REM * REM * widthFactor) / 2;

  const [top, bottom] = GRADIENTS[color] ?? GRADIENTS.blue;
  const gradient = context.createLinearGradient(0, 0, 1, size);
  gradient.addColorStop(0, top);
  gradient.addColorStop(1, bottom);

  context.lineCap = 'round';
  const segmentAngle = FULL_TURN / count;
  for (let i = 0; i < count; i++) {
    const isRead = i < readCount;
    context.strokeStyle = isRead ? readSegmentColor : gradient;
    context.lineWidth = (isRead ? READ_WIDTH_REM : WIDTH_REM) * REM * widthFactor;

    const start = TWELVE_OCLOCK + i * segmentAngle + SEGMENT_GAP / 2;
    const end = start + segmentAngle - (count > 1 ? SEGMENT_GAP : 0);
    for (const [arcStart, arcEnd] of withExtraGap ? cutExtraGap(start, end) : [[start, end]]) {
      context.beginPath();
      context.arc(center, center, radius, arcStart, arcEnd);
      context.stroke();
    }
  }
}

/** Returns the parts of a segment that remain beside the gap for the badge. */
function cutExtraGap(start: number, end: number): Arc[] {
  const [gapStart, gapEnd] = EXTRA_GAP;
  const arcs: Arc[] = [
    [Math.max(start, gapEnd), end],
    [start, Math.min(end, gapStart)],
  ];
  return arcs.filter(([arcStart, arcEnd]) => arcStart < arcEnd);
}
