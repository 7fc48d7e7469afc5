import { beforeEach, expect, test, vi } from 'vitest';
import { answerCalls, cancelApiProgress, getCalls } from '../../../../test/actions';
import { makeMessage } from '../../../../test/makers';
import { makeObserver, pageUpdated, renderInPage } from '../../../../test/page';
import { fetchMedia, getMediaFromMemory } from '../../../app/media';
import Vexel, { configureFramework } from '../../../framework';
import { getMessageMediaHash } from '../../../global/helpers';
import type { AppPhoto, AppVideo } from '../../../shared/types';
import WebPage from '../embedded/WebPage';
import { bubbleAppendixColor } from './bubbleAppendixColor';
import Photo from './Photo';
import Video from './Video';

// The framework's media hooks get the same cache and loader that the components import, so both
// see the same files.
configureFramework({ getMediaFromMemory, fetchMedia });

/**
 * The function paint is hoisted, so it can be called here already. The thumbnail has the ratio
 * 4:3, like the default photo of 200 by 150.
 */
const THUMB = { dataUri: paint(4, 3), width: 4, height: 3 };
/**
 * The id is part of the media hash. If two tests shared one, the second could find the file of the
 * first in memory and would not request it.
 */
let lastId = 0;
/**
 * Belongs to the latest request only, since each new download replaces it.
 */
let finishDownload: (dataBlob: Blob) => void;

beforeEach(() => {
  // By default a download stays pending until the test calls finishDownload. Tests that need
  // another outcome call answerCalls again.
  answerCalls({
    downloadMedia: () =>
      new Promise((resolve) => {
        finishDownload = (dataBlob) => resolve({ dataBlob, mimeType: 'image/png' } as never);
      }),
  });
});

/** Creates a red picture. The last row has a blue pixel at its right end, and a green one at its left end. */
function paint(width: number, height: number) {
  const canvas = document.createElement('canvas');
  Object.assign(canvas, { width, height });
  const context = canvas.getContext('2d')!;
  const fill = (color: string, x: number, y: number, ...size: [number, number]) => {
    context.fillStyle = color;
    context.fillRect(x, y, ...size);
  };
  // The red area has to come first, since it would cover the two corner pixels.
  fill('#f00', 0, 0, width, height);
  fill('#0f0', 0, height - 1, 1, 1);
  fill('#00f', width - 1, height - 1, 1, 1);
  return canvas.toDataURL();
}

function makePhotoMessage(fields: Partial<AppPhoto> = {}) {
  // The given fields come last, so that they replace the defaults.
  const photo = { id: '1', sizes: [{ type: 'x', width: 200, height: 150 }], thumbnail: THUMB, ...fields };
  return makeMessage({ id: ++lastId, content: { photo } });
}

function makeVideoMessage(fields: Partial<AppVideo> = {}) {
  const video = {
    id: '1',
    mimeType: 'video/mp4',
    duration: 8,
    fileName: '',
    size: 1,
    width: 320,
    height: 180,
    ...fields,
  };
  return makeMessage({ id: ++lastId, content: { video } });
}

/**
 * The click handlers run at once, but their effect on the page shows only after the next update.
 */
async function press(element: Element) {
  (element as HTMLElement).click();
  await pageUpdated();
}

test('a photo has its size before it has loaded, and a click pauses or continues loading', async () => {
  const page = renderInPage(<Photo message={makePhotoMessage()} canAutoLoad />);
  await pageUpdated();
  const box = page.querySelector<HTMLElement>('.Photo')!;
  // The download is still pending here, so the height can only come from the sizes in the message.
  expect(box.offsetHeight).toBe(150);
  await vi.waitFor(() => expect(getCalls('downloadMedia')).toHaveLength(1));

  await press(box);
  // The click forbids loading, and the cleanup of the loading effect then cancels the request.
  expect(cancelApiProgress).toHaveBeenCalledOnce();
  expect(box.querySelector('.icon-download')).not.toBeNull();

  await press(box);
  await vi.waitFor(() => expect(getCalls('downloadMedia')).toHaveLength(2));
  // The file is 40 px wide, the thumbnail 4 and the announced size 200, so a natural width of 40
  // proves that the file itself is shown. The box must keep its 150 px although the file is only
  // 30 px high.
  finishDownload(await (await fetch(paint(40, 30))).blob());
  await vi.waitFor(() => expect(box.querySelector<HTMLImageElement>('img.full-media.open')?.naturalWidth).toBe(40));
  expect(box.offsetHeight).toBe(150);
});

test('loading a photo can be tried again by a click, and is repeated when it becomes visible again', async () => {
  answerCalls({ downloadMedia: () => Promise.reject(new Error('LOCATION_INVALID')) });
  const { observe, tell } = makeObserver();
  const message = makePhotoMessage({ id: '404' });
  const page = renderInPage(<Photo message={message} canAutoLoad observeIntersectionForLoading={observe} />);
  await tell(true);
  await vi.waitFor(() => expect(page.querySelector('.icon-download')).not.toBeNull());

  // The failure has switched loading off, so this click switches it on again and causes the second
  // request.
  await press(page.querySelector('.Photo')!);
  await vi.waitFor(() => expect(getCalls('downloadMedia')).toHaveLength(2));
  await vi.waitFor(() => expect(page.querySelector('.icon-download')).not.toBeNull());

  // Leaving the view clears the failure and restores canAutoLoad, and coming back starts the third
  // request. Without the first step, the photo would stay as it is.
  await tell(false);
  await tell(true);
  await vi.waitFor(() => expect(getCalls('downloadMedia')).toHaveLength(3));
});

test('a photo continues to load after the user has left the chat', async () => {
  const message = makePhotoMessage();
  const page = renderInPage(<Photo message={message} canAutoLoad />);
  await vi.waitFor(() => expect(getCalls('downloadMedia')).toHaveLength(1));
  // Replaces the photo in the same container, which removes the component while its request is
  // pending. Loading wasn't forbidden, so the cleanup only takes away the progress callback.
  renderInPage(<br />, page);
  await pageUpdated();
  expect(cancelApiProgress).not.toHaveBeenCalled();

  finishDownload(await (await fetch(paint(40, 30))).blob());
  await vi.waitFor(() => expect(getMediaFromMemory(`msg${message.chatId}-${message.id}:1?size=x`)).toBeDefined());
  renderInPage(<Photo message={message} canAutoLoad />, page);
  // There is no waiting here on purpose: with the file in memory, the first render must already
  // show it.
  expect(page.querySelector('img.full-media.open')).not.toBeNull();
});

// The messages are made while the tests are collected, before beforeEach runs. That works because
// their blobUrl leaves nothing to download for display.
test.each([
  ['photo', Photo, makePhotoMessage({ isSpoiler: true, blobUrl: paint(4, 3) })],
  ['video', Video, makeVideoMessage({ isSpoiler: true, blobUrl: 'data:video/mp4,' })],
])('the first click on a %s with a spoiler reveals it, the second opens it', async (_kind, Media, message) => {
  const onClick = vi.fn();
  const page = renderInPage(<Media message={message} onClick={onClick} />);
  const box = page.querySelector('.MediaBox')!;
  await press(box);
  expect(onClick).not.toHaveBeenCalled();
  expect(box.querySelector('.MediaSpoiler:not(.closing)')).toBeNull();

  await press(box);
  expect(onClick).toHaveBeenCalledExactlyOnceWith(message.id);
});

test('an upload is only cancelled by a click on its progress', async () => {
  const onCancelUpload = vi.fn();
  const { content } = makePhotoMessage({ blobUrl: paint(4, 3) });
  const message = makeMessage({ id: 7.5, content, sendingState: 'messageSendingStatePending' });
  const page = renderInPage(<Photo message={message} uploadProgress={0.4} onCancelUpload={onCancelUpload} />);
  // A click on the photo beside the spinner must leave the upload alone.
  await press(page.querySelector('.Photo')!);
  expect(onCancelUpload).not.toHaveBeenCalled();
  await press(page.querySelector('.ProgressSpinner')!);
  expect(onCancelUpload).toHaveBeenCalledExactlyOnceWith(message);

  // A failed upload doesn't count as uploading, so there is no progress to show.
  const failed = makeMessage({ id: 8.5, content, sendingState: 'messageSendingStateFailed' });
  expect(renderInPage(<Photo message={failed} />).querySelector('.ProgressSpinner')).toBeNull();
});

test('a loaded video outside of the view shows no spinner', async () => {
  answerCalls({ downloadMedia: () => ({ dataBlob: new Blob(), mimeType: 'video/mp4' }) as never });
  const message = makeVideoMessage();
  const { observe, tell } = makeObserver();
  const page = renderInPage(
    <Video
      message={message}
      canAutoLoad
      observeIntersectionForLoading={observe}
      observeIntersectionForPlaying={() => () => {}}
    />,
  );
  // Only the observer for loading reports the video as visible; the one for playing does nothing.
  // So no player is created that could report being ready, and the URL alone has to end the
  // loading state.
  await tell(true);
  // Waits for the file first, as the check for the spinner could otherwise pass before loading has
  // begun.
  await vi.waitFor(() => expect(getMediaFromMemory(getMessageMediaHash(message, 'inline')!)).toBeDefined());
  await pageUpdated();
  await vi.waitFor(() => expect(page.querySelector('.ProgressSpinner')).toBeNull());
});

test('the video of a link preview keeps its proportions if the page also has a larger photo', () => {
  const { video } = makeVideoMessage({ width: 400, height: 200 }).content;
  // The photo is square and the video is twice as wide as high, so a ratio near 2 shows that the
  // box was measured by the video.
  const photo: AppPhoto = { id: '2', sizes: [{ type: 'x', width: 800, height: 800 }] };
  const webPage = { id: 1, url: 'https://a.example', displayUrl: 'a.example', photo, video };
  const page = renderInPage(<WebPage message={makeMessage({ content: { webPage } })} />);
  const { offsetWidth, offsetHeight } = page.querySelector<HTMLElement>('.MediaBox')!;
  expect(offsetWidth / offsetHeight).toBeCloseTo(2, 1);
});

test('a video that the browser can not play has a mark in its corner', async () => {
  // The data isn't a video, so no metadata arrives and the text stays at the recorded 8 seconds.
  const page = renderInPage(<Video message={makeVideoMessage({ blobUrl: 'data:video/mp4,none' })} canAutoPlay />);
  await vi.waitFor(() => expect(page.querySelector('.message-media-duration')?.textContent).toBe('0:08'));
  await vi.waitFor(() => expect(page.querySelector('.playback-failed')).not.toBeNull());
});

// In the picture of 40 by 30, an own message reads the pixel at x = 39, y = 29, which is blue, and
// another one reads x = 0, which is green. With the ratio 1, floor((40 - 30) / 2) = 5 columns are
// hidden at each side, so x = 34 is read, which is red.
test('the tail of a bubble has the colour of the nearest corner of the photo', async () => {
  const photo = paint(40, 30);
  expect(await bubbleAppendixColor(photo, true)).toBe('rgba(0,0,255,1)');
  expect(await bubbleAppendixColor(photo, false)).toBe('rgba(0,255,0,1)');
  expect(await bubbleAppendixColor(photo, false, true, 'dark')).toBe('rgb(33,33,33)');
  // With a square section, the corners aren't visible.
  expect(await bubbleAppendixColor(photo, true, false, 'light', 1)).toBe('rgba(255,0,0,1)');
});
