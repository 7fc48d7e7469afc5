/*
 * Renders the viewer's action buttons in a real browser page and checks which buttons appear and
 * what pressing them sets off. Before each test the global state is filled with one user, one chat
 * and one outgoing photo message. The helper `show` renders the component from a short description
 * of the item and returns the button labels, a lookup by label and a log of callback calls.
 * Requests to the server are answered by test helpers, and `getCalls` reads them back, so the
 * tests can compare the order of callbacks and requests.
 */
import { beforeAll, beforeEach, expect, test, vi } from 'vitest';
import { page } from 'vitest/browser';
import { answerCalls, getCalls } from '../../../test/actions';
import { makeChat, makeGlobal, makeHistory, makeMessage, makeUser } from '../../../test/makers';
import { pageUpdated, renderInPage } from '../../../test/page';
import { setUpTexts } from '../../../test/texts';
import Vexel from '../../framework';
import { setGlobal } from '../../global';
import type { AppMessage, AppPeer, AppPhoto } from '../../shared/types';
import '../../actions/management/room';
import '../../actions/settings';
import '../../actions/users';
import MediaViewerActions from './MediaViewerActions';

vi.mock('../../app/hooks/useBundleModule', () => ({ useBundleModule: () => undefined }));

/**
 * The ids matter: '7' is also the `avatarHash` of `own`, which makes it the main photo, while '8'
 * is an older one.
 */
const [mainPhoto, earlierPhoto]: AppPhoto[] = ['7', '8'].map((id) => ({ id, sizes: [] }));
const own = makeUser({ id: '1', avatarHash: mainPhoto.id, photos: [mainPhoto, earlierPhoto] });
const chat = makeChat();
const message = makeMessage({
  id: 5,
  chatId: chat.id,
  isOutgoing: true,
  isForwardingAllowed: true,
  content: { photo: { id: '9', sizes: [] } },
});
/**
 * Both flags change together, and the case below expects both Forward and Download to be gone.
 */
const protectedMessage = { ...message, isForwardingAllowed: false, isProtected: true };

beforeAll(async () => {
  // Wide enough for the desktop layout. The mobile one would show a menu, without the zoom and
  // Close buttons expected below.
  await page.viewport(1000, 700);
  await setUpTexts(false);
});

beforeEach(() => {
  answerCalls();
  setGlobal(
    makeGlobal({
      currentUserId: own.id,
      users: [own],
      chats: [chat],
      messages: makeHistory(chat.id, [message]),
    }),
  );
});

type Item = {
  message?: AppMessage;
  avatarPhoto?: AppPhoto;
  avatarOwner?: AppPeer;
  mediaData?: string;
  isVideo?: boolean;
};

async function show({ isVideo = false, avatarOwner = own, ...item }: Item) {
  // The caller gets this same array, so callbacks that run after `show` has returned still show up
  // in it.
  const steps: string[] = [];
  const actions = renderInPage(
    <MediaViewerActions
      {...item}
      isVideo={isVideo}
      avatarOwner={item.avatarPhoto && avatarOwner}
      canUpdateMedia={Boolean(item.avatarPhoto)}
      fileName="a.jpg"
      selectMedia={(id) => steps.push(`select ${id}`)}
      onBeforeDelete={() => steps.push(`leave after ${getCalls('deleteProfilePhotos').length} deletions`)}
      onForward={() => steps.push('forward')}
      onCloseMediaViewer={() => steps.push('close')}
    />,
  );
  await pageUpdated();
  const labels = Array.from(actions.querySelectorAll('.Button'), (button) => button.getAttribute('aria-label'));
  // A label that isn't there yields null in spite of the type, so the test fails where it uses the
  // result.
  const find = (label: string) => actions.querySelector<HTMLElement>(`[aria-label="${label}"]`)!;
  return { labels, find, steps };
}

const ZOOM = ['Zoom out', 'Zoom in'];

test.each<[string, Item, string[]]>([
  ['a photo of a chat', { message }, ['Forward', 'Download', ...ZOOM, 'Delete', 'Close']],
  ['a protected photo', { message: protectedMessage }, [...ZOOM, 'Delete', 'Close']],
  ['the main photo of oneself', { avatarPhoto: mainPhoto }, ['Download', ...ZOOM, 'Delete', 'Close']],
  [
    'an earlier photo of oneself',
    { avatarPhoto: earlierPhoto },
    ['Download', ...ZOOM, 'Set as Main Photo', 'Delete', 'Close'],
  ],
])('%s has the buttons for its possible actions', async (_what, item, expected) => {
  expect((await show(item)).labels).toEqual(expected);
});

test('a photo can be saved once the whole file is there', async () => {
  const waiting = await show({ message });
  expect(waiting.find('Download').getAttribute('aria-disabled')).toBe('true');

  // This renders the component a second time, with its own container, instead of updating the
  // first.
  const ready = await show({ message, mediaData: 'blob:whole' });
  expect(ready.find('Download')).toMatchObject({ href: 'blob:whole', download: 'a.jpg' });
});

test('the viewer moves on before a profile photo is deleted', async () => {
  const { find, steps } = await show({ avatarPhoto: earlierPhoto });
  // A mousedown alone is enough to press this button. It only opens the prompt; the deletion
  // starts with the click below.
  find('Delete').dispatchEvent(new MouseEvent('mousedown', { bubbles: true }));
  await page.getByRole('button', { name: 'Delete Photo' }).click();
  // The callback notes how many deletions were requested when it ran. A 0 proves that the viewer
  // was told first.
  expect(steps).toEqual(['leave after 0 deletions']);
  // The nesting is the list of calls, then the arguments of a call, then the photos in the first
  // argument.
  await expect.poll(() => getCalls('deleteProfilePhotos')).toEqual([[[earlierPhoto]]]);
});

test('an earlier photo of a group can become its main photo again', async () => {
  // The group's `avatarHash` is '7' and the shown photo is '8'. As they differ, the button to set
  // the main photo is offered.
  const { find, steps } = await show({ avatarPhoto: earlierPhoto, avatarOwner: { ...chat, avatarHash: mainPhoto.id } });
  find('Set as Main Photo').dispatchEvent(new MouseEvent('mousedown', { bubbles: true }));
  await expect.poll(() => getCalls('editChatPhoto')).toMatchObject([[{ chatId: chat.id, photo: earlierPhoto }]]);
  // The new main photo comes first, so the viewer is sent to position 0.
  expect(steps).toEqual(['select 0']);
});
