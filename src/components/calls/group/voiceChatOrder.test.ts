/*
 * Checks the pixel positions of the videos and the order of the participants with small,
 * hand-computed cases. No page is needed, as the tested functions only compute values from their
 * arguments.
 */
import { expect, test } from 'vitest';
import type { AppGroupCallParticipant } from '../../../shared/types';
import { sortParticipants } from './participants';
import { layOutVideos, type PlacedVideo, type ShownVideo } from './videoLayout';

const makeVideos = (count: number): ShownVideo[] =>
  Array.from({ length: count }, (_, i) => ({ participantId: String(i), type: 'video' }));
/**
 * Widths in a grid of three columns are repeating decimals, so they are rounded before they are
 * compared.
 */
const getBox = ({ x, y, width, height }: PlacedVideo) => [x, y, width, height].map((value) => Number(value.toFixed(2)));

test('if the number of videos above the list is odd, the first one has the full width', () => {
  // Each small tile is (300 - 10) / 2 = 145 wide. The second row starts at 240 + 8 = 248 and ends
  // at 248 + 145 = 393, the offset.
  const { videoLayout, panelOffset } = layOutVideos(makeVideos(3), 300);
  expect(videoLayout.map(getBox)).toEqual([
    [0, 0, 300, 240],
    [0, 248, 145, 145],
    [155, 248, 145, 145],
  ]);
  expect(panelOffset).toBe(393);
});

// Without videos, the offset would be -8 if it weren't limited to 0. Four videos take 145 + 8 +
// 145 = 298.
test.each([
  [0, 0],
  [1, 240],
  [2, 145],
  [4, 298],
])('%i videos take %i px above the list', (count, height) => {
  expect(layOutVideos(makeVideos(count), 300).panelOffset).toBe(height);
});

test('in the large area, the last row is centred, and a pinned video is shown alone', () => {
  const area = { width: 1000, height: 600 };
  const videos = makeVideos(7);
  const grid = layOutVideos(videos, 300, area);
  // Seven videos make three columns and three rows: (1000 - 20) / 3 = 326.67 and (600 - 16) / 3 =
  // 194.67.
  expect(getBox(grid.videoLayout[0])).toEqual([0, 0, 326.67, 194.67]);
  // The last row has one video, moved by (1000 - 326.67) / 2 = 336.67.
  expect(getBox(grid.videoLayout[6])).toEqual([336.67, 405.33, 326.67, 194.67]);
  expect(grid.panelOffset).toBe(0);

  const { videoLayout, panelOffset } = layOutVideos(videos, 300, area, videos[2]);
  expect(videoLayout[0]).toMatchObject({ participantId: '2', x: 0, y: 0, ...area, isInPanel: false });
  expect(videoLayout.filter(({ isInPanel }) => isInPanel)).toHaveLength(6);
  expect(panelOffset).toBe(3 * 145 + 2 * 8);
});

test('people who speak come first, then those with a video, then those who raised their hand first', () => {
  const video = { endpoint: '', sourceGroups: [] };
  // The input is the exact reverse of the expected order. The two ratings lie above 2^53, where a
  // `number` can't hold every integer.
  const participants = [
    { id: 'silent', isMuted: true },
    { id: 'asked later', isMuted: true, raiseHandRating: '9007199254740993' },
    { id: 'asked first', isMuted: true, raiseHandRating: '9007199254740994' },
    { id: 'camera', isMuted: true, video },
    { id: 'screen', isMuted: true, presentation: video },
    { id: 'voice' },
  ] as AppGroupCallParticipant[];
  expect(sortParticipants(participants).map(({ id }) => id)).toEqual([
    'voice',
    'screen',
    'camera',
    'asked first',
    'asked later',
    'silent',
  ]);
});
