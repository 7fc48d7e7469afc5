/*
 * Turns the pictures of an album into boxes in px, counted from the album's top left corner. Each
 * message is first reduced to its ratio of width to height. `placeItems` then hands the ratios to
 * a fixed pattern for two to four items, or to `placeInRows` for other counts and for panoramas.
 * `closeLayout` measures the resulting boxes and marks the outer edges they touch. `widenAlbum`
 * has to come last, because it stretches finished boxes and keeps their marks. Nothing is stored
 * between calls.
 */
import { REM } from '../../../../../framework';
import { getMessageText } from '../../../../../global/helpers';
import type { AppDimensions } from '../../../../../shared/types';
import { getMessageMediaMaxWidth } from '../../../../common/helpers/mediaSizes';
import type { AlbumItemDimensions } from '../../../../common/media/MediaBox';
import { getMediaBoxSize, getMinMediaWidth } from '../../../../common/media/mediaBoxSize';
import type { MessageAlbum } from '../../../messageList/groupMessages';
import type { ContentPlace } from '../contentKind';

/** The outer edges of the album that an item touches, as bit flags. */
export enum AlbumItemSides {
  None = 0,
  Top = 1,
  Right = 2,
  Bottom = 4,
  Left = 8,
}

/**
 * `sides` is a plain number because it holds several `AlbumItemSides` flags joined with `|`, such
 * as 9 for the top left corner.
 */
type AlbumItemLayout = { dimensions: AlbumItemDimensions; sides: number };

export type AlbumLayout = {
  /** One entry for each message, in the same order. */
  layout: AlbumItemLayout[];
  containerStyle: AppDimensions;
};

type Box = AlbumItemDimensions;
type Frame = { maxWidth: number; maxHeight: number };
type Pattern = (ratios: readonly number[], frame: Frame, proportions: string, averageRatio: number) => Box[];

// All sizes are in px.
const SPACING = 2;
/**
 * Patterns use it as the least width of some pictures, and `rateRows` also uses it as the height
 * below which a row counts as flat.
 */
const MIN_WIDTH = 100;
const FORWARDED_INDENT = 2.5 * REM;

/** Albums with a wider picture don't use the fixed patterns, which would turn it into a narrow strip. */
const PANORAMA_RATIO = 2;
const MAX_ITEMS_IN_ROW = 3;

const { round, min, max, abs } = Math;

/** Returns the layout of an album in its bubble, which the text below can make wider. */
export function layOutAlbum({ message, album, isForwarded, noAvatars, isMobile }: ContentPlace) {
  // `album` must be set here, although it's optional in `ContentPlace`.
  const layout = calculateAlbumLayout(message.isOutgoing, isForwarded, noAvatars, album!, isMobile);
  return widenAlbum(layout, getMinMediaWidth(getMessageText(message)));
}

/**
 * Runs the same layout as the one that is rendered, widening included, so the width of the bubble
 * agrees with the pictures.
 */
export function measureAlbum(place: ContentPlace) {
  return layOutAlbum(place).containerStyle.width;
}

/** Arranges the pictures of an album in one block, so that only little is cropped. */
export function calculateAlbumLayout(
  isOwn: boolean,
  asForwarded: boolean,
  noAvatars: boolean,
  album: MessageAlbum,
  isMobile: boolean,
): AlbumLayout {
  const availableWidth = getMessageMediaMaxWidth({ fromOwnMessage: isOwn, asForwarded, noAvatars, isMobile });
  // The indent comes off before anything is placed, so that the boxes themselves are narrower in a
  // forwarded message.
  const maxWidth = availableWidth - (asForwarded ? FORWARDED_INDENT : 0);
  const ratios = album.messages.map((message) => {
    const { width, height } = getMediaBoxSize(message, false, false, isMobile);
    // A size of 0 by 0 gives NaN, which becomes 1, so such a picture is placed as a square.
    return width / height || 1;
  });
  // The frame is a square: an album aims to be at most as high as the available width.
  return closeLayout(placeItems(ratios, { maxWidth, maxHeight: maxWidth }));
}

/** Widens the album if the text below needs more room. Otherwise the bubble would be visible beside the pictures. */
export function widenAlbum(album: AlbumLayout, minWidth: number): AlbumLayout {
  const { layout, containerStyle } = album;
  const factor = minWidth / containerStyle.width;
  if (factor <= 1) return album;

  // Positions, widths and gaps grow by the same factor, while `y` and the heights stay. With 200
  // px widened to 250, a box at 101 with a width of 99 moves to 126.25 and gets 123.75, so it
  // still ends at the right edge.
  const widenBox = ({ x, width, ...box }: Box): Box => ({ ...box, x: x * factor, width: width * factor });
  return {
    layout: layout.map((item) => ({ ...item, dimensions: widenBox(item.dimensions) })),
    containerStyle: { ...containerStyle, width: minWidth },
  };
}

function placeItems(ratios: readonly number[], frame: Frame) {
  // One letter per picture, so that the patterns can test the shapes by prefix: ratios of 1.5,
  // 0.75 and 1 give 'wnq'. Exactly 1.2 or 0.8 still counts as 'q'.
  const proportions = ratios.map((ratio) => (ratio > 1.2 ? 'w' : ratio < 0.8 ? 'n' : 'q')).join('');
  // The sum starts at 1, so the result is higher than the plain mean: 1.5 and 1.5 give 2. The
  // limits for `averageRatio` further down are compared with this raised value.
  const averageRatio = ratios.reduce((sum, ratio) => sum + ratio, 1) / ratios.length;
  const hasPanorama = ratios.some((ratio) => ratio > PANORAMA_RATIO);
  // A count without a pattern finds `undefined` and also ends up in `placeInRows`.
  const place = (!hasPanorama && PATTERNS[ratios.length]) || placeInRows;
  return place(ratios, frame, proportions, averageRatio);
}

const PATTERNS: Record<number, Pattern | undefined> = { 2: placeTwo, 3: placeThree, 4: placeFour };

function placeTwo(
  [ratio1, ratio2]: readonly number[],
  { maxWidth, maxHeight }: Frame,
  proportions: string,
  averageRatio: number,
) {
  if (proportions === 'ww' && averageRatio > 1.4 && ratio2 - ratio1 < 0.2) {
    // Two wide pictures lie below each other with one shared height. In a frame of 400 px, ratios
    // of 1.6 would allow 250 px each, but half of the frame without the gap is 199, so the boxes
    // start at 0 and 201.
    const height = round(min(maxWidth / ratio1, maxWidth / ratio2, (maxHeight - SPACING) / 2));
    return placeColumn(0, maxWidth, [height, height]);
  }

  const room = maxWidth - SPACING;
  if (proportions === 'ww' || proportions === 'qq') {
    const width = room / 2;
    return placeRow(0, round(min(width / ratio1, width / ratio2, maxHeight)), [width, width]);
  }

  // The width at which both pictures would have equal heights, which is `room * ratio2 / (ratio1 +
  // ratio2)`. With 400 px of room and ratios of 1.5 and 0.5 it's 100. The next line raises that to
  // 160, 40% of the room, and would also stop it from leaving the first picture less than 150.
  const fairWidth = room / ratio1 / (1 / ratio1 + 1 / ratio2);
  const width2 = min(round(max(0.4 * room, fairWidth)), room - round(1.5 * MIN_WIDTH));
  const width1 = room - width2;
  return placeRow(0, min(maxHeight, round(min(width1 / ratio1, width2 / ratio2))), [width1, width2]);
}

function placeThree([ratio1, ratio2, ratio3]: readonly number[], { maxWidth, maxHeight }: Frame, proportions: string) {
  const room = maxWidth - SPACING;

  // A narrow first picture takes the full height on the left, and the others share a column on the
  // right. In a frame of 402 px, ratios of 0.5, 1 and 1 give a left width of 200 and two boxes of
  // 200 by 200.
  if (proportions.startsWith('n')) {
    const height3 = round(min((maxHeight - SPACING) / 2, (ratio2 * room) / (ratio3 + ratio2)));
    const height2 = maxHeight - height3 - SPACING;
    const rightWidth = max(MIN_WIDTH, round(min(room / 2, height3 * ratio3, height2 * ratio2)));
    const leftWidth = min(round(maxHeight * ratio1), room - rightWidth);
    return [
      ...placeColumn(0, leftWidth, [maxHeight]),
      ...placeColumn(leftWidth + SPACING, rightWidth, [height2, height3]),
    ];
  }

  // The cap of 66% keeps room for the row below. In a frame of 402 px, a ratio of 1.5 would need
  // 268 px, but gets 264, which leaves 136 for the two lower pictures.
  const topHeight = round(min(maxWidth / ratio1, 0.66 * (maxHeight - SPACING)));
  const width = room / 2;
  const height = min(maxHeight - topHeight - SPACING, round(min(width / ratio2, width / ratio3)));
  return [...placeRow(0, topHeight, [maxWidth]), ...placeRow(topHeight + SPACING, height, [width, width])];
}

function placeFour(ratios: readonly number[], { maxWidth, maxHeight }: Frame, proportions: string) {
  const [ratio1, ratio2, ratio3, ratio4] = ratios;

  if (proportions.startsWith('w')) {
    const topHeight = round(min(maxWidth / ratio1, 0.66 * (maxHeight - SPACING)));
    const room = maxWidth - 2 * SPACING;
    // The height at which the three lower pictures would fill the row uncropped: 398 px of room
    // and three squares give 133.
    const wantedHeight = round(room / (ratio2 + ratio3 + ratio4));
    const leftWidth = max(MIN_WIDTH, round(min(0.4 * room, wantedHeight * ratio2)));
    const wantedRightWidth = round(max(MIN_WIDTH, 0.33 * room, wantedHeight * ratio4));
    // Leaves enough room for a narrow picture between two wide ones.
    const rightWidth = min(wantedRightWidth, room - leftWidth - MIN_WIDTH / 2);
    const height = min(maxHeight - topHeight - SPACING, wantedHeight);
    return [
      ...placeRow(0, topHeight, [maxWidth]),
      ...placeRow(topHeight + SPACING, height, [leftWidth, room - leftWidth - rightWidth, rightWidth]),
    ];
  }

  const leftWidth = round(min(maxHeight * ratio1, 0.6 * (maxWidth - SPACING)));
  const room = maxHeight - 2 * SPACING;
  // The shared width at which the three heights add up to `room`. With 398 px and three squares
  // it's 133, so the heights are 133, 133 and 132. The last one is the remainder, which makes both
  // columns end at the same bottom edge.
  const wantedWidth = round(room / (1 / ratio2 + 1 / ratio3 + 1 / ratio4));
  const height2 = round(wantedWidth / ratio2);
  const height3 = round(wantedWidth / ratio3);
  const rightWidth = max(MIN_WIDTH, min(maxWidth - leftWidth - SPACING, wantedWidth));
  return [
    ...placeColumn(0, leftWidth, [maxHeight]),
    ...placeColumn(leftWidth + SPACING, rightWidth, [height2, height3, room - height2 - height3]),
  ];
}

/** Tries all ways to split the items into rows, and takes the one that is closest to a square. */
function placeInRows(ratios: readonly number[], { maxWidth, maxHeight }: Frame, _: string, averageRatio: number) {
  // Limits how extreme a ratio can be in a row, at the price of cropping. Above an average of 1.1,
  // a ratio of 0.5 counts as 1 and 3 as 2.75. Otherwise 0.5 counts as 0.6667 and 1.6 as 1.
  const croppedRatios = ratios.map((ratio) =>
    averageRatio > 1.1 ? min(max(ratio, 1), 2.75) : min(max(ratio, 0.6667), 1),
  );

  let best: { rows: number[][]; heights: number[] } | undefined;
  let bestScore = Number.POSITIVE_INFINITY;
  for (const counts of listSplits(ratios.length, averageRatio)) {
    const rows = cutIntoRows(croppedRatios, counts);
    // The height at which the row exactly fills the width: two squares in 402 px get (402 - 2) / 2
    // = 200.
    const heights = rows.map((row) => (maxWidth - (row.length - 1) * SPACING) / sum(row));
    const score = rateRows(counts, heights, maxHeight);
    // On a tie the earlier split stays, which is the one with fewer rows.
    if (score < bestScore) {
      best = { rows, heights };
      bestScore = score;
    }
  }

  let y = 0;
  return best!.rows.flatMap((row, index) => {
    const height = best!.heights[index];
    const widths = row.slice(0, -1).map((ratio) => round(ratio * height));
    // The last item takes what rounding has left over, so that the rows end at the same right
    // edge. Three squares in 402 px get widths of 133, 133 and 132.
    const restWidth = maxWidth - sum(widths) - widths.length * SPACING;
    const boxes = placeRow(y, round(height), [...widths, restWidth]);
    y += round(height) + SPACING;
    return boxes;
  });
}

/** Lists the ways to split the items into rows, as numbers of items per row. Ways with fewer rows come first. */
function listSplits(count: number, averageRatio: number) {
  // Each entry is a number of rows, with the most items that each row can hold. Two rows take up
  // to 6 items, three up to 9, or 10 if the average is below 0.85, and four up to 13.
  const maxCounts = [
    [MAX_ITEMS_IN_ROW, MAX_ITEMS_IN_ROW],
    [MAX_ITEMS_IN_ROW, averageRatio < 0.85 ? MAX_ITEMS_IN_ROW + 1 : MAX_ITEMS_IN_ROW, MAX_ITEMS_IN_ROW],
    [MAX_ITEMS_IN_ROW, MAX_ITEMS_IN_ROW, MAX_ITEMS_IN_ROW, MAX_ITEMS_IN_ROW + 1],
  ];
  // Empty for fewer than 2 or more than 13 items. Each item then gets its own row.
  const splits = maxCounts.flatMap((limits) => splitCount(count, limits));
  // Servers don't create albums that are so large.
  return splits.length ? splits : [Array.from({ length: count }, () => 1)];
}

/**
 * Tries every size for the first row and splits the rest by the remaining limits. A rest that
 * doesn't fit the last row returns an empty list, which drops that attempt. 4 items with limits of
 * 3 and 3 give [1, 3], [2, 2] and [3, 1].
 */
function splitCount(count: number, [limit, ...limits]: readonly number[]): number[][] {
  if (!limits.length) return count >= 1 && count <= limit ? [[count]] : [];
  return Array.from({ length: limit }, (_, index) => index + 1).flatMap((first) =>
    splitCount(count - first, limits).map((rest) => [first, ...rest]),
  );
}

function cutIntoRows(ratios: readonly number[], counts: readonly number[]) {
  // The index after the last item of each row: counts of 2 and 3 give 2 and 5.
  const ends = counts.map((_, index) => sum(counts.slice(0, index + 1)));
  return counts.map((count, index) => ratios.slice(ends[index] - count, ends[index]));
}

/** Returns a score for the rows. Lower is better. */
function rateRows(counts: readonly number[], heights: readonly number[], maxHeight: number) {
  const totalHeight = sum(heights) + SPACING * (heights.length - 1);
  const hasFlatRow = heights.some((height) => height < MIN_WIDTH);
  // For the last row, the comparison with `undefined` is false. Both penalties can apply: rows
  // that miss the wanted height by 60 px then score 60 * 1.5 * 1.5 = 135.
  const isTopHeavy = counts.some((count, index) => count > counts[index + 1]);
  return abs(totalHeight - maxHeight) * (hasFlatRow ? 1.5 : 1) * (isTopHeavy ? 1.5 : 1);
}

function placeRow(y: number, height: number, widths: readonly number[]): Box[] {
  let nextX = 0;
  return widths.map((width) => {
    const x = nextX;
    nextX += width + SPACING;
    return { x, y, width, height };
  });
}

function placeColumn(x: number, width: number, heights: readonly number[]): Box[] {
  let nextY = 0;
  return heights.map((height) => {
    const y = nextY;
    nextY += height + SPACING;
    return { x, y, width, height };
  });
}

/**
 * The size comes from the boxes and not from the frame, which they may not fill. The edges are
 * compared exactly, so boxes that should end together must have the same sum of position and size.
 * Of two pictures side by side, the left one gets 13 (top, bottom, left) and the right one 7.
 */
function closeLayout(boxes: readonly Box[]): AlbumLayout {
  const width = max(...boxes.map((box) => box.x + box.width));
  const height = max(...boxes.map((box) => box.y + box.height));
  return {
    layout: boxes.map((box) => ({
      dimensions: box,
      sides:
        (box.y === 0 ? AlbumItemSides.Top : 0) |
        (box.x + box.width === width ? AlbumItemSides.Right : 0) |
        (box.y + box.height === height ? AlbumItemSides.Bottom : 0) |
        (box.x === 0 ? AlbumItemSides.Left : 0),
    })),
    containerStyle: { width, height },
  };
}

function sum(values: readonly number[]) {
  return values.reduce((total, value) => total + value, 0);
}
