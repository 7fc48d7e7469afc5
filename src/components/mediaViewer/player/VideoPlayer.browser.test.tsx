/*
 * Runs the video player in a real browser with two clips, one long and one short, and checks
 * playback, seeking, errors, protection and volume. Most tests start with play(), which renders
 * the player and waits until the video can be used, and then send synthetic events. Results are
 * read from the video element, from the controls, or from the global state, which is replaced
 * before each test. Changes that arrive later are polled, and direct effects are checked at once.
 */
import { beforeAll, beforeEach, expect, test, vi } from 'vitest';
import clipUrl from '../../../../localServer/seed/media/clip.mp4?url';
import strollUrl from '../../../../localServer/seed/media/stroll.mp4?url';
import { makeGlobal } from '../../../../test/makers';
import { pageUpdated, renderInPage } from '../../../../test/page';
import { setUpTexts } from '../../../../test/texts';
import Vexel from '../../../framework';
import { getGlobal, setGlobal } from '../../../global';
import { selectTabRecord } from '../../../global/selectors';
import '../../../actions/ui/mediaViewer';
import VideoPlayer from './VideoPlayer';

beforeAll(() => setUpTexts(false));
beforeEach(() => setGlobal(makeGlobal()));

/**
 * Browsers may refuse to start a video with sound before the user has done something. A muted one
 * can play by itself, which the tests with pauses rely on.
 */
const props = {
  posterSize: { width: 640, height: 360 },
  loadProgress: 1,
  fileSize: 1000,
  isMediaViewerOpen: true,
  volume: 1,
  isMuted: true,
  playbackRate: 1,
  isPreviewDisabled: true,
  onClose: () => {},
};

async function play(url: string, moreProps?: Partial<typeof props> & { isProtected?: boolean; noPlay?: boolean }) {
  const player = renderInPage(<VideoPlayer url={url} {...props} {...moreProps} />);
  const video = player.querySelector('video')!;
  // Before the data is there, the duration is unknown and a seek has no reliable effect.
  await expect.poll(() => video.readyState).toBe(HTMLMediaElement.HAVE_ENOUGH_DATA);
  await pageUpdated();
  return { player, video, controls: player.querySelector('.VideoPlayerControls')! };
}

/**
 * Without a target, the event starts at the body, as if no control had the focus. It bubbles, so
 * listeners on the document receive it as well.
 */
const press = (key: string, target: Element = document.body) =>
  target.dispatchEvent(new KeyboardEvent('keydown', { key, bubbles: true, cancelable: true }));

test('a long video stops at its beginning after its end, and a short one is repeated', async () => {
  const { player, video, controls } = await play(strollUrl);
  expect(video.loop).toBe(false);
  // This is just before the end, so the test needn't wait for the whole video.
  video.currentTime = 30.5;
  await expect.poll(() => video.paused).toBe(true);
  await expect.poll(() => player.querySelector('.player-time')?.textContent).toBe('0:00 / 0:31');
  await expect.poll(() => controls.classList.contains('active')).toBe(true);

  const short = await play(clipUrl);
  expect(short.video.loop).toBe(true);
});

test('the arrow keys seek in full screen, and on the seek line', async () => {
  const { player, video } = await play(strollUrl);
  press(' ');
  await expect.poll(() => video.paused).toBe(true);
  video.currentTime = 10;
  press('ArrowRight');
  // Outside full screen, the arrow keys don't belong to the player, so the position stays.
  expect(video.currentTime).toBe(10);

  // Scripts can't enter full screen without a real user action. The mocked property and the event
  // together make the player believe that it has.
  vi.spyOn(document, 'fullscreenElement', 'get').mockReturnValue(video);
  document.dispatchEvent(new Event('fullscreenchange'));
  await pageUpdated();
  // This button has opened the full screen, so it still has the focus.
  press('ArrowRight', player.querySelector('.fullscreen')!);
  expect(video.currentTime).toBe(15);
  // The mock has to go before the event is sent, so that the player reads the real value and
  // leaves full screen.
  vi.restoreAllMocks();
  document.dispatchEvent(new Event('fullscreenchange'));

  // The seek line counts its step from the signal of the current time, not from the video element.
  // Without this wait it could still start from an older time than 15 and miss the expected 10.
  await expect.poll(() => player.querySelector('.player-time')?.textContent).toBe('0:15 / 0:31');
  press('ArrowLeft', player.querySelector('.SeekLine')!);
  expect(video.currentTime).toBeCloseTo(10);
});

test('the video seeks when the pointer is released, not when it is pressed', async () => {
  const { player, video } = await play(strollUrl);
  const seekLine = player.querySelector<HTMLElement>('.SeekLine')!;
  // Browsers only allow the capture of real pointers.
  seekLine.setPointerCapture = () => {};
  const { left, width } = seekLine.getBoundingClientRect();
  for (const type of ['pointerdown', 'pointerup']) {
    // This is checked before each of the two events. In the second round it proves that the press
    // alone hasn't moved the video.
    expect(video.currentTime).toBeLessThan(10);
    seekLine.dispatchEvent(new PointerEvent(type, { clientX: left + width / 2, bubbles: true }));
  }
  // The pointer is at the middle of the line. With a precision of 0, the position may differ by
  // less than half a second.
  expect(video.currentTime).toBeCloseTo(video.duration / 2, 0);
});

test('a video that the user has paused stays paused when its slide is shown again', async () => {
  const { player, video } = await play(strollUrl);
  const show = async (noPlay: boolean) => {
    // The existing element is passed along, so the same player gets new props. A newly mounted one
    // would have forgotten that the user paused it.
    renderInPage(<VideoPlayer url={strollUrl} {...props} noPlay={noPlay} />, player);
    await pageUpdated();
  };
  await show(true);
  expect(video.paused).toBe(true);
  await show(false);
  expect(video.paused).toBe(false);

  // Up to here the player itself stopped the video for the hidden slide and started it again. From
  // now on the pause comes from the user and has to outlast the same change.
  press(' ');
  expect(video.paused).toBe(true);
  await show(true);
  await show(false);
  expect(video.paused).toBe(true);
});

test('after a network error, a press on play continues the video at the same position', async () => {
  const { video } = await play(strollUrl);
  press(' ');
  video.currentTime = 10;
  // An own property hides the error getter of the browser, which scripts can't set.
  Object.defineProperty(video, 'error', { value: { code: MediaError.MEDIA_ERR_NETWORK }, configurable: true });
  const load = vi.spyOn(video, 'load');
  press(' ');
  expect(load).toHaveBeenCalledOnce();
  // Calling load() puts a video back to its start, so a time above 10 shows that the position was
  // restored and that the video runs.
  await expect.poll(() => video.currentTime).toBeGreaterThan(10);
  expect(video.paused).toBe(false);
});

test('a protected video offers no way to save it', async () => {
  const { player, video } = await play(clipUrl, { isProtected: true });
  expect(video.getAttribute('controlslist')).toBe('nodownload');
  for (const element of [video, player.querySelector('.protector')!]) {
    const event = new MouseEvent('contextmenu', { bubbles: true, cancelable: true });
    element.dispatchEvent(event);
    // A prevented contextmenu event keeps the browser from opening its menu, which could offer to
    // save the video.
    expect(event.defaultPrevented).toBe(true);
  }
});

test('a change of the volume turns the sound on', async () => {
  const { player } = await play(clipUrl);
  const slider = player.querySelector<HTMLInputElement>('input[type="range"]')!;
  // The volume is 1, but a muted video shows 0. Moving the slider to 40 then stores 0.4 and lifts
  // the mute in one step.
  expect(slider.value).toBe('0');
  slider.value = '40';
  slider.dispatchEvent(new Event('input', { bubbles: true }));
  expect(selectTabRecord(getGlobal()).mediaViewer).toMatchObject({ volume: 0.4, isMuted: false });

  // A volume of 0 is silent even though isMuted is false, so the button offers to unmute. Lifting
  // the mute alone would change nothing audible, therefore the volume goes to 1.
  const silent = await play(clipUrl, { volume: 0, isMuted: false });
  silent.player.querySelector('[aria-label="Unmute"]')!.dispatchEvent(new MouseEvent('mousedown', { bubbles: true }));
  expect(selectTabRecord(getGlobal()).mediaViewer).toMatchObject({ volume: 1, isMuted: false });
});
