export type ShownVideo = { participantId: string; type: 'video' | 'screen' };
export type PlacedVideo = ShownVideo & {
  x: number;
  y: number;
  width: number;
  height: number;
  /** The video is above the list of participants, not in the large area. */
  isInPanel: boolean;
  /** The video has ended, and fades out at its last position. */
  isRemoved?: boolean;
};
export type Size = { width: number; height: number };

const GAP_X = 10;
const GAP_Y = 8;
const WIDE_TILE_HEIGHT = 240;

/** Computes the positions of all videos. If there is a large area, it contains all videos, or only the pinned one. */
export function layOutVideos(videos: readonly ShownVideo[], panelWidth: number, area?: Size, pinned?: ShownVideo) {
  const large = area && pinned && videos.find((video) => isSameVideo(video, pinned));
  if (area && !large) return { videoLayout: layOutGrid(videos, area), panelOffset: 0 };

  const panelVideos = videos.filter((video) => video !== large);
  const { placed, panelOffset } = layOutPanel(panelVideos, panelWidth);
  const videoLayout = large ? [{ ...large, x: 0, y: 0, ...area, isInPanel: false }, ...placed] : placed;
  return { videoLayout, panelOffset };
}

export function isSameVideo(one: ShownVideo, other: ShownVideo) {
  return one.participantId === other.participantId && one.type === other.type;
}

/** Places two videos in each row. If the number is odd, the first one has a row of its own. */
function layOutPanel(videos: readonly ShownVideo[], panelWidth: number) {
  const side = (panelWidth - GAP_X) / 2;
  const isOdd = videos.length % 2 === 1;
  const rowCount = Math.ceil(videos.length / 2);
  const firstHeight = isOdd ? WIDE_TILE_HEIGHT : side;
  const getTop = (row: number) => (row ? firstHeight + GAP_Y + (row - 1) * (side + GAP_Y) : 0);

  const placed = videos.map((video, i): PlacedVideo => {
    if (isOdd && i === 0) return { ...video, x: 0, y: 0, width: panelWidth, height: WIDE_TILE_HEIGHT, isInPanel: true };
    const place = isOdd ? i + 1 : i;
    const x = (place % 2) * (side + GAP_X);
    return { ...video, x, y: getTop(Math.floor(place / 2)), width: side, height: side, isInPanel: true };
  });
  return { placed, panelOffset: Math.max(0, getTop(rowCount) - GAP_Y) };
}

function layOutGrid(videos: readonly ShownVideo[], area: Size) {
  const columnCount = getColumnCount(videos.length);
  const rowCount = Math.ceil(videos.length / columnCount);
  const width = (area.width - GAP_X * (columnCount - 1)) / columnCount;
  const height = (area.height - GAP_Y * (rowCount - 1)) / rowCount;
  const restCount = videos.length % columnCount;
  const restShift = restCount && (area.width - width * restCount) / 2;

  return videos.map((video, i): PlacedVideo => {
    const row = Math.floor(i / columnCount);
    const x = (i % columnCount) * (width + GAP_X) + (row === rowCount - 1 ? restShift : 0);
    return { ...video, x, y: row * (height + GAP_Y), width, height, isInPanel: false };
  });
}

function getColumnCount(videoCount: number) {
  if (videoCount >= 25) return 5;
  if (videoCount >= 13) return 4;
  if (videoCount >= 7) return 3;
  return videoCount >= 3 ? 2 : 1;
}
