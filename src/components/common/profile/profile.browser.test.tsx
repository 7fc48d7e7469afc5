/*
 * Tests the profile in a real page: moving through photos, following the media viewer, loading in
 * advance, the details of users and groups, and the notification switch. Each test renders
 * ProfileInfo or ChatExtra on a global state built by the makers, then changes that state or fires
 * DOM events. Results are read from the page, from copied texts or from recorded calls. Before
 * each test the state gets a user with three photos, which tests with other needs replace.
 */
import '../../../styles/index.scss';
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { answerCalls, getCalls } from '../../../../test/actions';
import { makeChat, makeGlobal, makeTab, makeUser } from '../../../../test/makers';
import { pageUpdated, recordCopiedTexts, renderInPage } from '../../../../test/page';
import { setUpTexts } from '../../../../test/texts';
import { fetchMedia } from '../../../app/media';
import Vexel, { startHeavyAnimation } from '../../../framework';
import { getGlobal, setGlobal } from '../../../global';
import '../../../actions/chats';
import '../../../actions/users';
import '../../../actions/ui/toastsAndDialogs';
import { selectTabRecord } from '../../../global/selectors';
import type { MediaViewerState } from '../../../global/types';
import type { AppPhoto } from '../../../shared/types';
import ChatExtra from './ChatExtra';
import ProfileInfo from './ProfileInfo';

// ProfilePhotos attaches its gestures only for coarse pointers, so without this value the swipes
// would have no effect.
vi.mock(import('../../../framework'), async (importOriginal) => ({
  ...(await importOriginal()),
  HAS_COARSE_POINTER: true,
}));
// Nothing is downloaded. The mock only records which media hashes were asked for.
vi.mock(import('../../../app/media'), async (importOriginal) => ({
  ...(await importOriginal()),
  fetchMedia: vi.fn(async () => undefined),
}));

const PHOTOS = ['a', 'b', 'c', 'd', 'e'].map((id): AppPhoto => ({ id, sizes: [] }));

beforeEach(async () => {
  // Ends heavy animations that the previous test has left running.
  startHeavyAnimation()();
  await setUpTexts(false);
  answerCalls();
  showPhotos(3);
});

// Fake timers would otherwise stay in place for the tests that follow.
afterEach(() => vi.useRealTimers());

/** Stops the timers, so that the result doesn't depend on the speed of the machine. */
const stopTimers = () => vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout'] });

/**
 * Replaces the global state, so a call while a profile is open acts as an update of its photos and
 * of the media viewer. Without the second argument, the viewer has the state of a fresh tab.
 */
function showPhotos(count: number, mediaViewer: Partial<MediaViewerState> = {}) {
  const tab = makeTab();
  setGlobal({
    ...makeGlobal({ users: [makeUser({ photos: PHOTOS.slice(0, count) })] }),
    byTabId: { [tab.id]: { ...tab, mediaViewer: { ...tab.mediaViewer, ...mediaViewer } } },
  });
}

async function openProfile() {
  const profile = renderInPage(<ProfileInfo userId="1" canPlayVideo />);
  await pageUpdated();
  return {
    profile,
    // Counts from 0. The result is -1 if there are no dashes, as with fewer than two photos.
    getPlace: () =>
      Array.from(profile.querySelectorAll('.photo-dash'), (dash) => dash.matches('.current')).indexOf(true),
  };
}

/**
 * Presses at 200, moves once and releases, so a negative distance is a swipe to the left. The
 * events start at the photo and have to bubble to reach the element around it that has the
 * gestures.
 */
async function swipe(profile: Element, distanceX: number) {
  const fire = (type: string, clientX: number) =>
    profile.querySelector('.ProfilePhoto')!.dispatchEvent(new MouseEvent(type, { clientX, bubbles: true }));
  fire('mousedown', 200);
  fire('mousemove', 200 + distanceX);
  fire('mouseup', 200 + distanceX);
  await pageUpdated();
}

test('a swipe only moves the photos of its own profile, up to the last one', async () => {
  const first = await openProfile();
  const second = await openProfile();

  const places = [];
  // The 15 pixels are too short for a swipe, so the place stays 0. The next two swipes lead to 1
  // and 2, the third finds no further photo, and the one to the right goes back to 1.
  for (const distance of [-15, -60, -60, -60, 60]) {
    await swipe(second.profile, distance);
    places.push(second.getPlace());
  }
  expect(places).toEqual([0, 1, 2, 2, 1]);
  // Both profiles are in the same page, so this fails if gestures on one of them also reach the
  // other.
  expect(first.getPlace()).toBe(0);
});

test('in right-to-left languages, the next photo comes from the left', async () => {
  await setUpTexts(true);
  const { profile, getPlace } = await openProfile();
  // A class of the running transition is checked below, so the timers stop after the profile has
  // opened and before the swipe.
  stopTimers();
  await swipe(profile, 60);
  expect(getPlace()).toBe(1);
  expect(profile.querySelector('.Transition')!.className).toContain('Transition-slideRtlBackwards');
});

test('the profile shows the photo that was last open in the media viewer', async () => {
  const { getPlace } = await openProfile();
  showPhotos(3, { avatarOwnerId: '1', mediaId: 2 });
  await vi.waitFor(() => expect(getPlace()).toBe(2));

  // The last photo has been deleted in the media viewer.
  showPhotos(2, { avatarOwnerId: '1', mediaId: 2 });
  // Index 2 is outside the two remaining photos, so moveTo drops it. The stored index is still 2
  // and is clamped to 1.
  await vi.waitFor(() => expect(getPlace()).toBe(1));
  // Now the viewer no longer shows this profile while the list stays the same, which must not move
  // the photos back to the start.
  showPhotos(2);
  await pageUpdated();
  expect(getPlace()).toBe(1);
});

test.each([
  ['a message', { chatId: '1', mediaId: 4711 }],
  ['another person', { avatarOwnerId: '2', mediaId: 2 }],
])('a media viewer with the photo of %s does not change the profile', async (_what, mediaViewer) => {
  // Neither case names user 1 as the avatar owner, so no viewedIndex reaches the photos. Index 2
  // would exist among the five photos, so a mix-up of the owners would be seen.
  const { profile, getPlace } = await openProfile();
  showPhotos(5, mediaViewer);
  await pageUpdated();
  // Five dashes instead of three show that the new state has been rendered before the place is
  // checked.
  expect(profile.querySelectorAll('.photo-dash')).toHaveLength(5);
  expect(getPlace()).toBe(0);
});

test('the premium badge can be clicked above the photo', async () => {
  setGlobal(makeGlobal({ users: [makeUser({ isPremium: true, photos: PHOTOS })] }));
  const { profile } = await openProfile();
  const badge = profile.querySelector('.PremiumIcon')!;
  const { x, y, width, height } = badge.getBoundingClientRect();
  // elementFromPoint returns the topmost element in the middle of the badge, so the test fails if
  // a layer of the photo covers it.
  expect(badge.contains(document.elementFromPoint(x + width / 2, y + height / 2))).toBe(true);
});

test('the next photos of a profile are loaded in advance', async () => {
  showPhotos(5);
  // Only the calls from the profile opened next should count.
  vi.mocked(fetchMedia).mockClear();
  await openProfile();
  // From index 0, four photos are requested. The fifth one, e, has to wait until the user moves
  // on.
  expect(vi.mocked(fetchMedia).mock.calls.map(([mediaHash]) => mediaHash)).toEqual(
    ['a', 'b', 'c', 'd'].map((id) => `photo${id}?size=c`),
  );
});

test('each username of a person can be copied', () => {
  const copied = recordCopiedTexts();
  const usernames = ['ada', 'lovelace'].map((username) => ({ username, isActive: true as const }));
  setGlobal(makeGlobal({ users: [makeUser({ usernames })] }));
  const details = renderInPage(<ChatExtra chatOrUserId="1" />);
  expect(details.textContent).toBe('adaUsernamealso @lovelace');

  // The link of the second username is clicked before the row of the first, hence the order of the
  // copied texts.
  details.querySelector<HTMLElement>('.username-link')!.click();
  details.querySelector<HTMLElement>('.ListItem-button')!.click();
  expect(copied).toEqual(['@lovelace', '@ada']);
  expect(selectTabRecord(getGlobal())!.notifications).toMatchObject([{ message: 'Username was copied' }]);
});

test.each([
  ['a private group whose link the user may share', {}, 'https://vx.example/+join'],
  ['a public group by its names', { usernames: [{ username: 'club', isActive: true }] }, 'vx.example/club'],
  ['no link that the user may not share', { defaultBannedRights: { inviteUsers: true } }, undefined],
  ['no link of a group that can not be opened', { isRestricted: true }, undefined],
] as const)('the details show %s', (_what, fields, link) => {
  const chat = makeChat({ ...(fields as object) });
  const global = makeGlobal({ chats: [chat] });
  // The full info has the same invite link in each case, so the differences come from the fields
  // of the chat alone.
  setGlobal({
    ...getGlobal(),
    ...global,
    chats: { ...global.chats, fullInfoById: { [chat.id]: { inviteLink: 'https://vx.example/+join' } } },
  });
  const details = renderInPage(<ChatExtra chatOrUserId={chat.id} />);
  // Without a link there is no title element, and the optional chaining gives the expected
  // undefined.
  expect(details.querySelector('.title')?.textContent).toBe(link);
});

test('the full info of a profile is loaded after each connection', async () => {
  await openProfile();
  expect(getCalls('fetchFullUser')).toHaveLength(0);

  // Two of the three states are ready. The one between them is needed, since a second ready state
  // in a row would change nothing and load nothing.
  for (const connectionState of [
    'connectionStateReady',
    'connectionStateConnecting',
    'connectionStateReady',
  ] as const) {
    setGlobal({ ...getGlobal(), connectionState });
    await pageUpdated();
  }
  expect(getCalls('fetchFullUser')).toHaveLength(2);
});

test('after several quick changes, only the last state of the notification switch is sent', async () => {
  const chat = makeChat({ isMuted: true });
  setGlobal(makeGlobal({ chats: [chat] }));
  const row = renderInPage(<ChatExtra chatOrUserId={chat.id} />).querySelector<HTMLElement>('[role="checkbox"]')!;
  await pageUpdated();

  stopTimers();
  const states = [];
  for (let i = 0; i < 3; i++) {
    row.click();
    // toggle reads the state of the last render, so each click has to be rendered before the next.
    await pageUpdated();
    states.push(row.ariaChecked);
  }
  // The chat starts muted, so the switch is off and the first click turns it on. After three
  // clicks it is on.
  expect(states).toEqual(['true', 'false', 'true']);
  // Ends the send delay. The three clicks lead to a single call, with isMuted false for the final
  // state.
  vi.runAllTimers();
  expect(getCalls('updateChatMutedState')).toMatchObject([[{ isMuted: false }]]);
});
