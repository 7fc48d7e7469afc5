/*
 * Renders avatars in a real page and checks their content, loading, presses and story rings. Media
 * never arrive over a network: a hash counts as loaded once a test adds it to `loaded`, while
 * `fetchMedia` just records requests. The last tests call `drawStoryCircle` directly and compare
 * the arcs it draws. Hooks and effects run after rendering, so tests about loading wait for
 * `pageUpdated` before they check anything.
 */
import '../../../styles/index.scss';
import { afterEach, expect, test, vi } from 'vitest';
import { makeChat, makeUser } from '../../../../test/makers';
import { pageUpdated, renderInPage } from '../../../../test/page';
import Vexel, { configureFramework, type TargetCallback } from '../../../framework';
import { addActionHandler } from '../../../global';
import type { AppPhoto } from '../../../shared/types';
import Avatar from './Avatar';
import { drawStoryCircle } from './drawStoryCircle';

/**
 * Vitest moves `vi.mock` above the imports, so the state its factory uses must be hoisted, too.
 * It's an object so that a test can change the flag later.
 */
const line = vi.hoisted(() => ({ isFree: true }));
vi.mock('../../../app/freeLine', () => ({
  isLineFree: () => line.isFree,
  // This promise never resolves, so waiting for the line can't start a load during a test.
  waitForFreeLine: () => new Promise(() => {}),
}));

const PICTURE = 'data:image/gif;base64,R0lGODlhAQABAAAAACwAAAAAAQABAAA=';

/**
 * The promise stays pending, so a requested photo never appears, and tests can tell a request from
 * a loaded picture.
 */
const fetchMedia = vi.fn(() => new Promise(() => {}));
const loaded = new Set<string>();
configureFramework({
  getMediaFromMemory: (mediaHash) => (loaded.has(mediaHash) ? PICTURE : undefined),
  fetchMedia,
});

// The set and the mock are shared by all tests. `mockClear` forgets the calls but keeps the
// implementation.
afterEach(() => {
  loaded.clear();
  fetchMedia.mockClear();
});

const render = (props: Parameters<typeof Avatar>[0]) => renderInPage(<Avatar {...props} />).firstElementChild!;

test.each([
  ['a person by two letters', { peer: makeUser({ firstName: 'ada', lastName: 'Lovelace' }) }, 'AL'],
  ['a number by its digits', { peer: makeUser({ firstName: undefined, phoneNumber: '447700900123' }) }, '47'],
  ['a chat with a person by two letters', { peer: makeChat({ id: '5', title: 'Ada Lovelace' }) }, 'AL'],
  ['a group by one letter', { peer: makeChat({ title: 'Book club' }) }, 'B'],
  ['a name without a record', { text: 'Somebody Else' }, 'SE'],
])('shows %s', (_what, props, initials) => {
  const avatar = render(props);
  expect(avatar.textContent).toBe(initials);
  expect(avatar.classList).toContain('no-photo');
});

test('an emoji in front of a name is a picture', () => {
  // The initials go through `renderText`, which turns the emoji into an image, so the test looks
  // at `alt` instead of the text.
  const avatar = render({ peer: makeUser({ firstName: '🦊', lastName: undefined }) });
  expect(avatar.querySelector<HTMLImageElement>('img.emoji')!.alt).toBe('🦊');
});

test('the photo of a deleted account is not loaded', async () => {
  const avatar = render({ peer: makeUser({ type: 'userTypeDeleted', avatarHash: '7' }) });
  // Without this wait, the check that nothing was fetched could pass before a load had a chance to
  // start.
  await pageUpdated();
  expect(avatar.querySelector('.icon-avatar-deleted-account')).not.toBeNull();
  expect(fetchMedia).not.toHaveBeenCalled();
});

test('while the user waits for something else, a photo out of sight only loads when its place comes near', async () => {
  line.isFree = false;
  let report: TargetCallback | undefined;
  // Stands in for the observer and keeps the avatar's callback, so the test itself decides when
  // the place comes into view.
  const observeIntersection = (_element: HTMLElement, callback?: TargetCallback) => {
    report = callback;
    return () => {};
  };
  render({ peer: makeUser({ avatarHash: '7' }), observeIntersection });
  await pageUpdated();
  report!({ isIntersecting: false } as IntersectionObserverEntry, []);
  await pageUpdated();
  expect(fetchMedia).not.toHaveBeenCalled();
  report!({ isIntersecting: true } as IntersectionObserverEntry, []);
  await pageUpdated();
  expect(fetchMedia).toHaveBeenCalledOnce();
  // Later tests share this flag, so it goes back to its initial value.
  line.isFree = true;
});

test('the click handler gets whether there is a photo, and also works by keyboard', () => {
  const onClick = vi.fn();
  const peer = makeUser({ avatarHash: '7' });
  // The press handler already reacts to `mousedown`, so no `click` is needed. The photo isn't in
  // memory yet, which gives the first `false`.
  render({ peer, onClick }).dispatchEvent(new MouseEvent('mousedown', { bubbles: true }));
  // This is the hash under which the photo of this peer is looked up. It must be added before the
  // second render, which then has media at once.
  loaded.add('avatar1?7');
  render({ peer, onClick }).dispatchEvent(new KeyboardEvent('keydown', { key: 'Enter', bubbles: true }));
  expect(onClick.mock.calls.map(([, hasMedia]) => hasMedia)).toEqual([false, true]);
});

test('a press on an avatar with a ring opens the stories, and does not reach the row around it', () => {
  const openStoryViewer = vi.fn();
  addActionHandler('openStoryViewer', (_global, _actions, payload) => openStoryViewer(payload));
  const peer = makeUser({ hasStories: true });
  const onRowPress = vi.fn();
  const row = renderInPage(
    <a href="#elsewhere" onMouseDown={onRowPress} onClick={onRowPress}>
      <Avatar peer={peer} withStory />
      <Avatar peer={peer} withStory storyViewerMode="disabled" />
    </a>,
  );
  const [avatar, plainAvatar] = row.querySelectorAll<HTMLElement>('.Avatar');
  const press = (element: HTMLElement) =>
    ['mousedown', 'click'].map((type) =>
      element.dispatchEvent(new MouseEvent(type, { bubbles: true, cancelable: true })),
    );

  expect(press(avatar)).toEqual([false, false]);
  // `mousedown` opens the viewer and the following `click` is merely cancelled, hence one call for
  // two events. The payload also has an undefined `origin`, which this matcher ignores.
  expect(openStoryViewer).toHaveBeenCalledExactlyOnceWith({ peerId: peer.id, isSinglePeer: true });
  expect(onRowPress).not.toHaveBeenCalled();
  press(plainAvatar);
  // With stories disabled and no click handler, the avatar stops neither event, so the row gets
  // both.
  expect(onRowPress).toHaveBeenCalledTimes(2);
  expect(openStoryViewer).toHaveBeenCalledOnce();
});

test('a video avatar plays three times, and then shows the photo', async () => {
  const photo: AppPhoto = { id: '8', sizes: [], isVideo: true };
  // Both hashes are in memory, so the photo and the video are there from the first render.
  loaded.add('photo8?size=m').add('videoAvatar8?size=u');
  const avatar = render({ photo, withVideo: true });

  // `ended` is sent by hand instead of waiting for playback. The first two events leave the video
  // in place, and the third reaches the limit of plays and removes it.
  for (const isStillThere of [true, true, false]) {
    avatar.querySelector('video')!.dispatchEvent(new Event('ended'));
    await pageUpdated();
    expect(avatar.querySelector('video') !== null).toBe(isStillThere);
  }
  expect(avatar.querySelector('img')).not.toBeNull();
});

/**
 * Draws a ring and returns the arcs in drawing order. Options given by a test replace the
 * defaults.
 */
function drawRing(options: Partial<Parameters<typeof drawStoryCircle>[0]>) {
  const canvas = document.createElement('canvas');
  // A canvas returns the same 2D context each time, so the spy also catches the calls made by
  // `drawStoryCircle`.
  const context = canvas.getContext('2d')!;
  const arcs: { radius: number; degrees: number[]; width: number; isRead: boolean }[] = [];
  vi.spyOn(context, 'arc').mockImplementation((_x, _y, radius, ...angles) => {
    // Converts radians to degrees, rounded to tenths: π / 2 becomes 900 / 10 = 90.
    const degrees = angles.slice(0, 2).map((angle) => Math.round((Number(angle) / Math.PI) * 1800) / 10);
    // Width and colour are read at the moment of the call, so the drawing code must set them
    // before it calls `arc`.
    arcs.push({ radius, degrees, width: context.lineWidth, isRead: context.strokeStyle === '#aaaaaa' });
  });
  drawStoryCircle({
    canvas,
    size: 56,
    dpr: 1,
    color: 'blue',
    segmentsCount: 4,
    readSegmentColor: '#aaaaaa',
    ...options,
  });
  return { canvas, arcs };
}

test('a ring has a segment for each story, starting with thinner ones for read stories', () => {
  const { canvas, arcs } = drawRing({ readSegmentsCount: 1 });
  expect([canvas.width, canvas.height]).toEqual([56, 56]);
  // Angles start at the top, which is -90 degrees on a canvas. Each of the four segments has 90
  // degrees and loses 3.6 at both ends, so the first runs from -86.4 to -3.6.
  expect(arcs).toEqual([
    { radius: 27, degrees: [-86.4, -3.6], width: 1, isRead: true },
    { radius: 27, degrees: [3.6, 86.4], width: 2, isRead: false },
    { radius: 27, degrees: [93.6, 176.4], width: 2, isRead: false },
    { radius: 27, degrees: [183.6, 266.4], width: 2, isRead: false },
  ]);
});

test('the largest ring has the widest line', () => {
  const { arcs } = drawRing({ size: 244, dpr: 2, readSegmentsCount: 1 });
  expect(arcs.slice(0, 2)).toMatchObject([
    { radius: 116.5, width: 5.5 },
    { radius: 116.5, width: 11 },
  ]);
});

test('a single story has a closed ring, and sixty stories have 45 segments', () => {
  const [{ degrees }] = drawRing({ segmentsCount: 1 }).arcs;
  expect(degrees[1] - degrees[0]).toBe(360);

  const { arcs } = drawRing({ segmentsCount: 60, readSegmentsCount: 30 });
  // Half of the stories are read. Half of 45 segments is 22.5, which is expected to round up to
  // 23.
  expect([arcs.length, arcs.filter(({ isRead }) => isRead).length]).toEqual([45, 23]);
});

// The gap runs from 27 to 63 degrees, at the lower right, since angles grow clockwise on a canvas.
// A single segment from -86.4 to 273.6 is split into two arcs. With eight, the third would run
// from 3.6 to 41.4 and ends at 27, and the fourth would start at 48.6 and starts at 63.
test.each([
  [
    'a segment that spans it',
    1,
    [
      [63, 273.6],
      [-86.4, 27],
    ],
  ],
  [
    'the ends of two segments',
    8,
    [
      [-86.4, -48.6],
      [-41.4, -3.6],
      [3.6, 27],
      [63, 86.4],
    ],
  ],
])('the gap for a badge cuts %s', (_what, segmentsCount, firstArcs) => {
  const { arcs } = drawRing({ segmentsCount, withExtraGap: true });
  // Four arcs are enough to pass the gap when there are eight segments; a single segment yields
  // just its two pieces.
  expect(arcs.slice(0, 4).map(({ degrees }) => degrees)).toEqual(firstArcs);
});
