/*
 * Tests the story viewer in a real browser page with real styles, focus, keys and animations.
 * Media comes from memory, and watch fills the global state with stories, renders the viewer and
 * opens it. The tests follow the animation of the progress bar: its play state tells whether a
 * story is playing, and finishing it by hand ends the story. Most checks are polled, because the
 * viewer reacts to state and animation events with a delay.
 */
import '../../styles/index.scss';
import { beforeAll, beforeEach, expect, onTestFinished, test } from 'vitest';
import { page, userEvent } from 'vitest/browser';
import eveningUrl from '../../../localServer/seed/media/stories/evening.mp4?url';
import { answerCalls } from '../../../test/actions';
import { makeChat, makeGlobal, makeStory, makeUser } from '../../../test/makers';
import { pageUpdated, renderInPage, resizePage } from '../../../test/page';
import { setUpTexts } from '../../../test/texts';
import Vexel, { configureFramework } from '../../framework';
import { getActions, getGlobal, setGlobal } from '../../global';
import { addStories, endStories } from '../../global/reducers';
import {
  selectCurrentMessageList,
  selectCurrentTextSearch,
  selectIsStoryViewerOpen,
  selectTabRecord,
} from '../../global/selectors';
import { indexByKey } from '../../shared/collections';
import { EDITABLE_INPUT_ID, EDITABLE_STORY_INPUT_ID } from '../../shared/constants';
import type { AppChat, AppStory, AppVideo } from '../../shared/types';
import '../../actions/chats';
import '../../actions/messages/loading';
import '../../actions/search/chatMessages';
import '../../actions/stories';
import '../../actions/ui/toastsAndDialogs';
import '../../actions/users';
import Composer from '../composer';
import { DropAreaState } from '../composer/attachments/dropAreaState';
import { StoryViewer } from './room';

const PICTURE = 'data:image/gif;base64,R0lGODlhAQABAAAAACwAAAAAAQABAAA=';
/**
 * The id matters: getMediaFromMemory has a playable file for "v", and a broken one for "damaged",
 * which a test below uses instead.
 */
const video: AppVideo = { id: 'v', mimeType: 'video/mp4', duration: 2, fileName: 'a.mp4', size: 1 };

/** All media counts as loaded. */
const getMediaFromMemory = (hash: string) =>
  ({ documentv: eveningUrl, documentdamaged: 'data:video/mp4,damaged' })[hash] ?? PICTURE;

/**
 * Becomes undefined when the viewer is closed.
 */
const getShownId = () => selectTabRecord(getGlobal()).storyViewer.storyId;
/**
 * Finds the animation of the bar that is filling now. Between two stories there may be none, hence
 * the optional chaining wherever the result is polled.
 */
const findFill = () =>
  document.getAnimations().find(({ effect }) => (effect as KeyframeEffect).target?.matches('.StoryProgress .fill'));
/**
 * Without an animation the state is undefined, which fits neither case. So expecting false means
 * that a paused bar exists, not just that nothing is running.
 */
const expectToPlay = (isPlaying: boolean) =>
  expect.poll(() => findFill()?.playState).toBe(isPlaying ? 'running' : 'paused');

/**
 * Creates a contact for each peer that occurs in the stories, in the order of their first
 * appearance, and keeps the order of the stories within each peer. The viewer opens with peer "1",
 * so at least one story must belong to that peer.
 */
function watch(stories: AppStory[], chats: AppChat[] = []) {
  const peerIds = [...new Set(stories.map(({ peerId }) => peerId))];
  const users = peerIds.map((id) => makeUser({ id, isContact: true, firstName: 'Ben' }));
  const entries = peerIds.map((peerId) => {
    const own = stories.filter((story) => story.peerId === peerId);
    return [peerId, { byId: indexByKey(own, 'id'), orderedIds: own.map(({ id }) => id), pinnedIds: [] }];
  });
  setGlobal(addStories(makeGlobal({ users, chats }), Object.fromEntries(entries)));
  renderInPage(<StoryViewer />);
  getActions().openStoryViewer({ peerId: '1' });
}

beforeAll(async () => {
  configureFramework({ getMediaFromMemory, fetchMedia: async () => undefined });
  await resizePage(1200, 800);
  await setUpTexts(false);

  // Photos only end when a test finishes their animation, so a slow machine makes no difference.
  const { animate } = Element.prototype;
  // At this rate, the 6000 ms of a photo would take 6,000,000,000 ms, about 69 days. The wrapper
  // is a normal function, because it needs the element as `this`. Other animations keep their
  // speed.
  Element.prototype.animate = function (...args) {
    const animation = animate.apply(this, args);
    if (this.matches('.StoryProgress .fill')) animation.playbackRate = 1e-6;
    return animation;
  };
});
beforeEach(() => answerCalls());

test('a video and the photos after it are shown one after the other', async () => {
  const stories = [makeStory({ id: 1, content: { video } }), makeStory({ id: 2 }), makeStory({ id: 3 })];
  watch(stories);
  // Repeated rounds show that the viewer also works after it has been closed and opened again.
  for (let round = 0; round < 3; round++) {
    await expectToPlay(true);
    const player = document.querySelector<HTMLVideoElement>('.Story video')!;
    // The duration is NaN until the browser has read the metadata, and no position near the end
    // could be calculated from that.
    await expect.poll(() => player.duration).toBeGreaterThan(0);
    // Leaves a tenth of a second, so the video reaches its end by actually playing.
    player.currentTime = player.duration - 0.1;

    for (const id of [2, 3]) {
      await expect.poll(getShownId).toBe(id);
      await expect
        .poll(() => [findFill()?.playState, findFill()?.effect?.getTiming().duration])
        .toEqual(['running', 6000]);
      // The slow playback rate doesn't change the duration of 6000 that was checked above; only
      // this call brings the photo to its end.
      findFill()!.finish();
    }
    // After the last story of the only person, the viewer closes.
    await expect.poll(getShownId).toBeUndefined();
    getActions().openStoryViewer({ peerId: '1', storyId: 1 });
  }
});

test('a video that cannot be played is followed by the next story, like a photo', async () => {
  watch([makeStory({ id: 1, content: { video: { ...video, id: 'damaged' } } }), makeStory({ id: 2 })]);
  await expectToPlay(true);
  findFill()!.finish();
  await expect.poll(getShownId).toBe(2);
});

test('a hashtag closes the story and starts a search in the chat', async () => {
  // The entity covers all six characters of the text, including the number sign, which also
  // remains part of the search query.
  const text = { text: '#boats', entities: [{ type: 'MessageEntityHashtag', offset: 0, length: 6 } as const] };
  watch([makeStory({ content: { ...makeStory().content, text } })]);
  await page.getByText('#boats').click();
  expect(selectIsStoryViewerOpen(getGlobal())).toBe(false);
  expect(selectCurrentMessageList(getGlobal())?.chatId).toBe('1');
  expect(selectCurrentTextSearch(getGlobal())?.query).toBe('#boats');
});

test('on phones, the next person’s story plays even if it has the same id', async () => {
  await resizePage(390, 800);
  // Restores the wide page even if the test fails, as the page size would otherwise carry over to
  // the tests that follow.
  onTestFinished(() => resizePage(1200, 800));
  watch([makeStory({ id: 1 }), makeStory({ id: 1, peerId: '2' })]);
  await expectToPlay(true);
  findFill()!.finish();
  // The story id is 1 before and after the change, so only the peer id can show that the viewer
  // has moved on.
  await expect.poll(() => selectTabRecord(getGlobal()).storyViewer.peerId).toBe('2');
  // The bar of the first story was finished, so a running one must be new.
  await expectToPlay(true);
});

test('a story pauses while it is pressed, and the click at the end is ignored', async () => {
  watch([makeStory({ id: 1 }), makeStory({ id: 2 })]);
  await expectToPlay(true);
  const half = document.querySelector('.story-step.next')!;
  // Dispatched pointer events don't make the browser produce a click. The test can therefore hold
  // the press as long as it needs, and send the click itself.
  const send = (type: string) => half.dispatchEvent(new PointerEvent(type, { bubbles: true, button: 0 }));

  send('pointerdown');
  await expectToPlay(false);
  send('pointerup');
  half.dispatchEvent(new MouseEvent('click', { bubbles: true }));
  await expectToPlay(true);
  // The click landed on the half that leads to the next story, yet the first one is still shown.
  // The ordinary click below does move on.
  expect(getShownId()).toBe(1);

  await page.getByRole('button', { name: 'Next' }).click();
  expect(getShownId()).toBe(2);
});

test('keys change or pause the story, unless a dialog covers it', async () => {
  watch([makeStory({ id: 1 }), makeStory({ id: 2 })]);
  await expectToPlay(true);
  await userEvent.keyboard(' ');
  await expectToPlay(false);
  await userEvent.keyboard(' ');
  await expectToPlay(true);
  await userEvent.keyboard('{ArrowRight}');
  expect(getShownId()).toBe(2);

  // A bare element with these classes is enough to count as an open dialog for the viewer.
  const dialog = document.body.appendChild(document.createElement('div'));
  dialog.className = 'Modal open';
  await userEvent.keyboard('{ArrowLeft}');
  expect(getShownId()).toBe(2);
  dialog.remove();
  // The same key works once the element is gone, which shows that the dialog had blocked it.
  await userEvent.keyboard('{ArrowLeft}');
  expect(getShownId()).toBe(1);
  await userEvent.keyboard('{Escape}');
  expect(getShownId()).toBeUndefined();
});

test('the Tab key begins in the story, which waits for keyboard users, and the next one is announced', async () => {
  watch([makeStory({ id: 1 }), makeStory({ id: 2 }), makeStory({ id: 1, peerId: '2' })]);
  await expectToPlay(true);
  await userEvent.keyboard('{Tab}');
  expect(document.activeElement!.closest('.Story')).not.toBeNull();
  await expectToPlay(false);
  await userEvent.keyboard('{Shift>}{Tab}{/Shift}');
  expect(document.activeElement!.closest('.Story')).toBeNull();
  // Leaving the story with the keyboard must not resume it. This wait gives a wrong restart time
  // to happen before the check.
  await pageUpdated();
  await expectToPlay(false);

  // The element itself is kept for comparison and not its text, because both stories are by a
  // "Ben" and the announcements may read the same.
  const announced = document.querySelector('#StoryViewer [role="status"] > p')!;
  await userEvent.keyboard('{Tab}{Enter}');
  await expectToPlay(true);
  findFill()!.finish();
  await expect.poll(() => document.querySelector('#StoryViewer [role="status"] > p')).not.toBe(announced);
});

test('a closed story returns the focus to where the keyboard opened it, also beside an open chat', async () => {
  watch([makeStory()], [makeChat({ id: '1' })]);
  getActions().openChat({ id: '1' });
  const chat = { chatId: '1', threadId: -1, messageListType: 'thread', dropAreaState: DropAreaState.None } as const;
  renderInPage(
    <>
      <button type="button">Ben’s stories</button>
      <Composer {...chat} isReady onDropHide={() => {}} />
    </>,
  );
  // The composer takes the focus by itself. The test waits for that, as it would otherwise
  // interfere with the tabbing below, and it makes the composer a rival for the focus when the
  // story closes.
  await expect.poll(() => document.activeElement!.id).toBe(EDITABLE_INPUT_ID);
  const opener = page.getByRole('button', { name: 'Ben’s stories' }).element();
  // Goes back step by step until the button is reached, so the number of controls in between
  // doesn't matter.
  while (document.activeElement !== opener) await userEvent.keyboard('{Shift>}{Tab}{/Shift}');

  getActions().openStoryViewer({ peerId: '1' });
  await expect.poll(() => document.activeElement!.role).toBe('dialog');
  await userEvent.keyboard('{Escape}');
  await expect.poll(() => document.activeElement!.role).not.toBe('dialog');
  // The dialog has lost the focus by now, but another element could still take it in the next
  // update.
  await pageUpdated();
  expect(document.activeElement).toBe(opener);
});

test('a story that is deleted while it is open shows a notice, and the user can move on', async () => {
  watch([makeStory({ id: 1 }), makeStory({ id: 2 })]);
  await expectToPlay(true);
  // Stands for the update that arrives when the author deletes the story.
  getActions().apiUpdate({ '@type': 'deleteStory', peerId: '1', storyId: 1 });
  await expect
    .poll(() => selectTabRecord(getGlobal()).notifications)
    .toMatchObject([{ message: 'This story is no longer available' }]);
  // The viewer must find the next story although the shown one has been removed from the data.
  await page.getByRole('button', { name: 'Next' }).click();
  expect(getShownId()).toBe(2);
});

test('a story that expires while it is shown plays to its end', async () => {
  watch([makeStory({ id: 1, isPinned: true }), makeStory({ id: 2 })]);
  await expectToPlay(true);
  setGlobal(endStories(getGlobal(), '1', [1]));
  // The bar count falls from two to one. Waiting for this ensures that the viewer has processed
  // the expiry before the story ends.
  await expect.poll(() => document.querySelectorAll('.story-progress-bar').length).toBe(1);
  findFill()!.finish();
  await expect.poll(getShownId).toBe(2);
});

test('a story stays if the user starts to reply at the moment when it ends', async () => {
  watch([makeStory({ id: 1 }), makeStory({ id: 2 })], [makeChat({ id: '1' })]);
  await expectToPlay(true);
  const field = document.getElementById(EDITABLE_STORY_INPUT_ID)!;
  // The browser reports the end of an animation only after the running code has returned. As
  // nothing is awaited in between, the field already has the focus when the viewer learns of the
  // end.
  findFill()!.finish();
  field.focus();
  await expectToPlay(false);
  // Waits until the viewer has handled the end of the photo.
  await pageUpdated();
  expect(getShownId()).toBe(1);
  field.blur();
  await expectToPlay(true);

  // A text in the composer would be lost if the next person's story appeared, so the story waits.
  field.focus();
  await userEvent.keyboard('Nice');
  field.blur();
  await expect.element(page.getByRole('button', { name: 'Next' })).toBeInTheDocument();
  // Gives the viewer time to resume wrongly before the pause is checked.
  await pageUpdated();
  await expectToPlay(false);
  // Moving on by hand is still possible with a text in the composer.
  await page.getByRole('button', { name: 'Next' }).click();
  await expectToPlay(true);
});

test('the opened menu of attachments does not move its button, and does not focus an item', async () => {
  watch([makeStory({ id: 1 })], [makeChat({ id: '1' })]);
  const button = page.getByRole('button', { name: 'Add an attachment' });
  await button.hover();
  // Only the horizontal position is compared, before and after the menu appears, and it must be
  // exactly equal.
  const { x } = button.element().getBoundingClientRect();
  await expect.element(page.getByRole('menuitem', { name: 'File' })).toBeVisible();
  await pageUpdated();
  expect(button.element().getBoundingClientRect().x).toBe(x);
  // The focus is still on the viewer itself and not on a menu item.
  expect(document.activeElement!.role).toBe('dialog');
});
