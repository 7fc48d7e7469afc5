/*
 * Runs the media viewer in a real browser, with real actions and state but with replaced media
 * loading and server calls. Before each test, the state is filled with one chat of six messages,
 * and open() then sets the viewed item and renders the viewer. The tests send keyboard, touch and
 * mouse events and check the item id in the state, the page elements or the recorded calls. Many
 * steps take effect only after a few frames, so results are mostly polled instead of read once.
 */
import '../../styles/index.scss';
import { beforeAll, beforeEach, expect, test, vi } from 'vitest';
import { page } from 'vitest/browser';
import clipUrl from '../../../localServer/seed/media/clip.mp4?url';
import { answerCalls, getCalls } from '../../../test/actions';
import { makeChat, makeGlobal, makeHistory, makeMessage, makeUser } from '../../../test/makers';
import { pageUpdated, renderInPage } from '../../../test/page';
import { setUpTexts } from '../../../test/texts';
import Vexel, { configureFramework, startHeavyAnimation } from '../../framework';
import { addGlobalListener, getActions, getGlobal, removeGlobalListener, setGlobal } from '../../global';
import { getMessageMediaHash } from '../../global/helpers';
import { selectIsMediaViewerOpen, selectTabRecord } from '../../global/selectors';
import { MediaViewerOrigin } from '../../shared/enums';
import type { AppMessageContent } from '../../shared/types';
import '../../actions/messages';
import '../../actions/chats';
import '../../actions/settings';
import '../../actions/ui/mediaViewer';
import '../../actions/ui/toastsAndDialogs';
import '../../actions/users';
import '../modals/report/room';
import ConfirmPrompt from '../ui/dialogs/ConfirmPrompt';
import MediaViewer from './MediaViewer';

/**
 * Mock factories are moved above the imports, so the map they use has to be hoisted as well. Only
 * the seek line test adds an entry, and beforeEach doesn't remove it.
 */
const loadedMedia = vi.hoisted(() => new Map<string, string>());
// Keeps the rest of the module. Media counts as loaded only if the map has its hash, and fetching
// ends without a result.
vi.mock(import('../../app/media'), async (importOriginal) => ({
  ...(await importOriginal()),
  getMediaFromMemory: (mediaHash) => loadedMedia.get(mediaHash),
  fetchMedia: async () => undefined,
}));
// Returns the two dialogs directly by name, so the tests needn't wait for a bundle. Any other name
// gives undefined.
vi.mock('../../app/hooks/useBundleModule', async () => {
  const { default: ReportModal } = await import('../modals/report/ReportModal');
  const { default: DeleteMessageModal } = await import('../middle/dialogs/DeleteMessageModal');
  const modules: Record<string, unknown> = { ReportModal, DeleteMessageModal };
  return { useBundleModule: (_bundle: unknown, name: string) => modules[name] };
});
// The framework gets its media functions through this call, not through the mocked module, so they
// are replaced separately.
configureFramework({ getMediaFromMemory: () => undefined, fetchMedia: async () => undefined });

const { id: chatId } = makeChat();
const threadId = -1;
const blobUrl = 'data:image/gif;base64,R0lGODlhAQABAAAAACwAAAAAAQABAAA=';
const photo = { id: '1', sizes: [{ type: 'x', width: 400, height: 300 }], blobUrl };
const video = { id: '2', mimeType: 'video/mp4', duration: 9, fileName: 'a.mp4', size: 1, width: 400, height: 300 };
const document_ = { id: '3', fileName: 'a.png', size: 1, mimeType: 'image/png', mediaType: 'photo' } as const;

/**
 * The message ids are the positions plus one. The arrow keys visit only 1, 5 and 6, because the
 * GIF (2), the text (3) and the round video (4) are skipped. Most expected ids below rely on this
 * order.
 */
const CONTENTS: AppMessageContent[] = [
  { photo },
  { video: { ...video, isGif: true } },
  { text: { text: 'Hello' } },
  { video: { ...video, isRound: true } },
  { document: document_ },
  { photo },
];

beforeAll(() => setUpTexts(false));

beforeEach(() => {
  // Ends a heavy animation that the previous test may have left running.
  startHeavyAnimation()();
  const messages = CONTENTS.map((content, index) =>
    makeMessage({ id: index + 1, chatId, senderId: '1', isOutgoing: true, content }),
  );
  setGlobal(
    makeGlobal({
      users: [makeUser()],
      chats: [makeChat()],
      messages: makeHistory(chatId, messages, { [threadId]: { listedIds: messages.map(({ id }) => id) } }),
    }),
  );
});

const getViewer = () => document.querySelector('#MediaViewer')!;
/**
 * Looks the element up anew on each call. It can still be null while a slide is loading, despite
 * the type, so some tests poll it first.
 */
const getPicture = () => getViewer().querySelector<HTMLElement>('.MediaViewerSlide.active :is(.photo img, video)')!;
/**
 * For messages this is the message id, for profile photos the index in the list, starting with 0.
 */
const getShownId = () => selectTabRecord(getGlobal()).mediaViewer.mediaId;
const isOpen = () => selectIsMediaViewerOpen(getGlobal());

/**
 * Writes the address to the state before rendering, then waits for both the open viewer and an
 * active slide, so that later events have a target.
 */
async function open(mediaId: number, origin = MediaViewerOrigin.Inline) {
  getActions().openMediaViewer({ chatId, threadId, mediaId, origin });
  renderInPage(<MediaViewer />);
  await expect.poll(() => document.querySelector('#MediaViewer.open .MediaViewerSlide.active')).not.toBeNull();
  await pageUpdated();
}

/**
 * The event bubbles from the target, so a test can let a key press start inside a dialog instead
 * of the body.
 */
function press(key: string, target: Element = document.body) {
  target.dispatchEvent(new KeyboardEvent('keydown', { key, bubbles: true, cancelable: true }));
}

type Place = [x: number, y: number];

/** Sends a touch event with the current position of each finger. */
function touch(type: string, ...places: Place[]) {
  // The finger's number is its index in places, so the first place belongs to the same finger
  // throughout a gesture.
  const target = getViewer().querySelector('.MediaViewerSlide.active')!;
  const touches = places.map(
    ([clientX, clientY], identifier) =>
      new Touch({ identifier, target, clientX, clientY, pageX: clientX, pageY: clientY }),
  );
  // When the last finger is lifted, touches is empty, but the event still has to name the finger
  // that changed. It has no coordinates here, so they default to 0 and the end of a swipe can only
  // be known from the last move.
  const changedTouches = touches.length ? touches : [new Touch({ identifier: 0, target })];
  target.dispatchEvent(new TouchEvent(type, { touches, changedTouches, bubbles: true, cancelable: true }));
}

/** Moves one finger from place to place. */
function swipe(...places: Place[]) {
  touch('touchstart', places[0]);
  // Begins with the starting place again, so the first move has a distance of 0.
  for (const place of places) touch('touchmove', place);
  touch('touchend');
}

test('screen readers hear of each picture to which the arrow keys lead', async () => {
  await open(1);
  const find = () => getViewer().querySelector('[role="status"] p');
  const announced = find()!;
  expect(announced.textContent).toContain('Photo');
  press('ArrowRight');
  // Compares the elements and not their texts, since two photos can be announced with similar
  // words.
  await expect.poll(find).not.toBe(announced);
});

test('with quick key presses, only the last picture is written to the state', async () => {
  await open(1);
  // Collects each id that the state ever holds. The two presses lead from 1 over 5 to 6, and the 5
  // must not turn up in the set.
  const shownIds = new Set([getShownId()]);
  const listener = () => shownIds.add(getShownId());
  addGlobalListener(listener);
  press('ArrowRight');
  press('ArrowRight');
  await expect.poll(getShownId).toBe(6);
  removeGlobalListener(listener);
  expect(shownIds).toEqual(new Set([1, 6]));
  // Message 6 is the last one, so there is nothing to go on to.
  await expect.poll(() => getViewer().querySelector('.navigation.next')).toBeNull();

  press('ArrowLeft');
  // Waiting between the presses lets each step reach the state, unlike above.
  await expect.poll(getShownId).toBe(5);
  press('ArrowLeft');
  await expect.poll(getShownId).toBe(1);
});

test('the next picture uses the element that was already prepared next to the shown one', async () => {
  await open(5);
  // With message 5 shown, the last slide already holds the photo of message 6. The same element
  // must become the active one, or the picture would be built again.
  const next = getViewer().querySelector('.MediaViewerSlide:last-of-type .photo img');
  press('ArrowRight');
  await expect.poll(getShownId).toBe(6);
  await expect.poll(getPicture).toBe(next);
});

// The cases mark the limit of 50 pixels: from 200 to 151 is 49 and returns to message 5, while 150
// leads to 6. Moving back at the end cancels a swipe, even though 200 to 140 is still 60 pixels.
// Downwards, 50 pixels close the viewer, so the id becomes undefined.
test.each<[string, [number, number][], number | undefined]>([
  [
    'of a few pixels',
    [
      [200, 100],
      [194, 100],
    ],
    5,
  ],
  [
    'that is too short',
    [
      [200, 100],
      [170, 100],
      [151, 100],
    ],
    5,
  ],
  [
    'to the left',
    [
      [200, 100],
      [170, 100],
      [150, 100],
    ],
    6,
  ],
  [
    'to the left and a little back',
    [
      [200, 100],
      [130, 100],
      [140, 100],
    ],
    5,
  ],
  [
    'to the right',
    [
      [100, 100],
      [140, 100],
      [160, 100],
    ],
    1,
  ],
  [
    'down that is too short',
    [
      [100, 100],
      [100, 130],
      [100, 149],
    ],
    5,
  ],
  [
    'down',
    [
      [100, 100],
      [100, 130],
      [100, 150],
    ],
    undefined,
  ],
])('a swipe %s', async (_, points, expected) => {
  await open(5);
  swipe(...points);
  if (expected !== 5) {
    await expect.poll(getShownId).toBe(expected);
    return;
  }
  await pageUpdated();
  const getPlace = () => getViewer().querySelector('.MediaViewerSlide.active')!.getBoundingClientRect();
  // After a swipe without effect, the slide has to move back to the corner of the window and not
  // stay where the finger left it.
  await expect.poll(() => [getPlace().x, getPlace().y]).toEqual([0, 0]);
  // This only leads to the first picture if the shown one hasn't changed.
  press('ArrowLeft');
  await expect.poll(getShownId).toBe(1);
});

test('arrow keys in a dialog above the viewer do not change the picture', async () => {
  await open(5);
  // Keeps the container, so that the second rendering below updates this dialog to closed instead
  // of adding another one.
  const dialog = renderInPage(<ConfirmPrompt isOpen text="Sure?" confirmHandler={() => {}} onClose={() => {}} />);
  await expect.poll(() => document.querySelector('.Modal.open')).not.toBeNull();
  press('ArrowRight', document.querySelector('.Modal')!);
  renderInPage(<ConfirmPrompt isOpen={false} confirmHandler={() => {}} onClose={() => {}} />, dialog);
  await expect.poll(() => document.querySelector('.Modal')).toBeNull();

  press('ArrowLeft');
  // Had the key in the dialog led on to message 6, this press would end at 5 and not at 1.
  await expect.poll(getShownId).toBe(1);
});

test.each<[string, AppMessageContent]>([
  ['photo keeps its element', { photo }],
  ['video keeps playing', { video: { ...video, blobUrl: clipUrl } }],
])('a %s when it has been sent', async (_what, content) => {
  // A message that is still being sent has a fractional id. It sorts after 6 and before the final
  // id 7, so it is the next item after 6.
  const localId = 6.000001;
  const local = makeMessage({ id: localId, chatId, senderId: '1', isOutgoing: true, content });
  getActions().apiUpdate({ '@type': 'newMessage', id: localId, chatId, message: local });
  await open(6);
  press('ArrowRight');
  await expect.poll(getShownId).toBe(localId);
  await expect.poll(getPicture).not.toBeNull();
  const picture = getPicture();

  // Only the id changes, as when the server confirms the message.
  const message = { ...local, id: 7 };
  getActions().apiUpdate({ '@type': 'updateMessageSendSucceeded', chatId, localId, message });
  await expect.poll(getShownId).toBe(7);
  await pageUpdated();
  // It must be the identical element: a new video element would start from the beginning, and a
  // new image would have to be decoded again.
  expect(getPicture()).toBe(picture);
});

test('a video keeps playing after it was zoomed with two fingers or moved with the mouse', async () => {
  const message = makeMessage({ id: 7, chatId, content: { video: { ...video, blobUrl: clipUrl } } });
  setGlobal(makeGlobal({ users: [makeUser()], chats: [makeChat()], messages: makeHistory(chatId, [message]) }));
  // Browsers may refuse to start a video with sound without a user gesture, so it is muted first.
  getActions().setMediaViewerMuted({ isMuted: true });
  await open(7);
  const player = getPicture() as HTMLVideoElement;
  await expect.poll(() => player.paused).toBe(false);

  // Dragging with one finger pauses the video. When the second finger joins, the distance grows
  // from 100 to 200 pixels, which makes the gesture a zoom, and playback must resume at its end.
  touch('touchstart', [200, 100]);
  touch('touchmove', [170, 100]);
  await expect.poll(() => player.paused).toBe(true);
  touch('touchstart', [170, 100], [270, 100]);
  touch('touchmove', [120, 100], [320, 100]);
  touch('touchend');
  await expect.poll(() => player.paused).toBe(false);

  // Browsers also send a click after a drag within one element. After a move of 40 pixels, that
  // click must not count as a click on the video, which would pause it.
  for (const [type, clientX] of [
    ['mousedown', 200],
    ['mousemove', 240],
    ['mouseup', 240],
    ['click', 240],
  ] as const) {
    player.dispatchEvent(new MouseEvent(type, { clientX, bubbles: true }));
  }
  expect(player.paused).toBe(false);
});

test('the areas that open the next and previous item leave all controls of a wide video free', async () => {
  await page.viewport(1024, 768);
  const messages = [7, 8, 9].map((id) =>
    makeMessage({ id, chatId, content: { video: { ...video, width: 1920, height: 1080, blobUrl: clipUrl } } }),
  );
  // Message 8 is in the middle, so the areas for both the previous and the next item exist.
  const history = makeHistory(chatId, messages, { [threadId]: { listedIds: [7, 8, 9] } });
  setGlobal(makeGlobal({ users: [makeUser()], chats: [makeChat()], messages: history }));
  await open(8);
  await expect.poll(() => getViewer().querySelector('.VideoPlayerControls.active')).not.toBeNull();

  const controls = getViewer().querySelectorAll('.VideoPlayerControls :is(.SeekLine, button.play, button.fullscreen)');
  const areInReach = Array.from(controls, (control) => {
    const { left, right, top, height } = control.getBoundingClientRect();
    // Probes each control 5 pixels inside its left and right edges. elementFromPoint returns the
    // topmost element, so an area lying over the control would make contains() false.
    const points = [left + 5, right - 5].map((x) => document.elementFromPoint(x, top + height / 2));
    return points.every((element) => control.contains(element));
  });
  expect(areInReach).toEqual([true, true, true]);
  const { top, height } = getPicture().getBoundingClientRect();
  // The area must still work next to the controls: a point 5 pixels from the window's edge, at
  // half the height of the video, belongs to it.
  expect(document.elementFromPoint(5, top + height / 2)?.closest('.prev')).not.toBeNull();
});

test('a completely loaded video shows previews above its seek line', async () => {
  const message = makeMessage({ id: 7, chatId, content: { video } });
  setGlobal(makeGlobal({ users: [makeUser()], chats: [makeChat()], messages: makeHistory(chatId, [message]) }));
  const file = await fetch(clipUrl).then((response) => response.blob());
  // The message has no blobUrl, so the video is found only through the hash of its full version.
  // The entry must exist before the viewer opens.
  loadedMedia.set(getMessageMediaHash(message, 'full')!, URL.createObjectURL(file));
  await open(7);
  await expect.poll(() => getViewer().querySelector('.SeekLine canvas')).not.toBeNull();
});

const pressButton = async (name: string) => {
  // Repeats until the callback no longer throws. An aria-label takes precedence over the text, and
  // with several matches the last one in the document wins, such as a button in a dialog added
  // after the viewer.
  const button = await vi.waitFor(() => {
    const buttons = Array.from(document.querySelectorAll<HTMLElement>('button'));
    const found = buttons.filter((it) => it.checkVisibility() && (it.ariaLabel ?? it.textContent) === name).at(-1);
    if (!found) throw new Error(`No button ${name}`);
    return found;
  });
  // click() sends no mousedown event, so handlers for it need this one.
  button.dispatchEvent(new MouseEvent('mousedown', { bubbles: true }));
  button.click();
  await pageUpdated();
};

async function showProfilePhotos(userId: string) {
  // The window is large, because phones show some of these buttons in a menu.
  await page.viewport(1000, 700);
  const photos = ['a', 'b', 'c'].map((id) => ({ id, sizes: [] }));
  // The current user is always 1, so passing '1' shows the user's own photos and '2' those of
  // another person.
  setGlobal(makeGlobal({ currentUserId: '1', users: [makeUser({ id: userId, avatarHash: 'a', photos })] }));
  answerCalls();
  getActions().openMediaViewer({ avatarOwnerId: userId, mediaId: 0, origin: MediaViewerOrigin.MiddleHeaderAvatar });
  renderInPage(<MediaViewer />);
}

test('the shown profile photo of another person can be reported', async () => {
  await showProfilePhotos('2');
  await pressButton('Next');
  await expect.poll(getShownId).toBe(1);
  await pressButton('Report Photo');
  await pressButton('Report');
  // Index 1 stands for the second photo, b.
  await expect.poll(() => getCalls('reportProfilePhoto').map(([{ photo }]) => photo.id)).toEqual(['b']);
});

test('a search result is deleted in its own chat, even if another chat is open', async () => {
  await page.viewport(1000, 700);
  answerCalls();
  await open(1, MediaViewerOrigin.SearchResult);
  await pressButton('Delete');
  await expect.poll(() => document.querySelector('.Modal.open')).not.toBeNull();
  press('Enter');
  // The call must name the chat of the message itself, since a search result needn't belong to the
  // open chat.
  await expect.poll(() => getCalls('deleteMessages')).toMatchObject([[{ chat: { id: chatId }, messageIds: [1] }]]);
});

test('another of the user’s own photos can become the main one, and the shown one can be deleted', async () => {
  await showProfilePhotos('1');
  // Has to follow showProfilePhotos, which calls answerCalls itself without any answers.
  answerCalls({ updateProfilePhoto: () => ({ users: [], photo: { id: 'b', sizes: [] } }) });
  await pressButton('Next');
  await expect.poll(getShownId).toBe(1);
  await pressButton('Set as Main Photo');
  // The new main photo moves to the front, so the viewer goes from index 1 to 0 and still shows b.
  await expect.poll(getShownId).toBe(0);
  expect(getCalls('updateProfilePhoto').map(([photo]) => photo?.id)).toEqual(['b']);

  await pressButton('Delete');
  await pressButton('Delete Photo');
  // Deleting at index 0 removes b and not a, which proves that the order has changed. The viewer
  // then stays open at index 0 with the remaining photos.
  await expect.poll(() => getCalls('deleteProfilePhotos').map(([[{ id }]]) => id)).toEqual(['b']);
  expect(getShownId()).toBe(0);
  expect(isOpen()).toBe(true);
});

test('the viewer takes the focus, and returns it when it closes', async () => {
  const opener = renderInPage(<button type="button">Photo</button>).querySelector('button')!;
  // The button needs the focus before the viewer opens, because that is the element to which it
  // must return.
  opener.focus();
  await open(1);
  await expect.poll(() => getViewer().contains(document.activeElement)).toBe(true);

  press('Escape');
  await expect.poll(() => document.activeElement).toBe(opener);
  expect(isOpen()).toBe(false);
});
