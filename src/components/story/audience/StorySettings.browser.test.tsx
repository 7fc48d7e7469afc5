/*
 * Runs the settings dialog in a real browser page with the real story actions, and checks which
 * calls are made in the end. One story of the user's own is put in the global state, then the
 * dialog is opened twice: the first round is cancelled, the second is saved.
 */
import '../../../styles/index.scss';
import { beforeAll, expect, test } from 'vitest';
import { page } from 'vitest/browser';
import { answerCalls, getCalls } from '../../../../test/actions';
import { makeGlobal, makeTab, makeUser } from '../../../../test/makers';
import { renderInPage } from '../../../../test/page';
import { setUpTexts } from '../../../../test/texts';
import Vexel from '../../../framework';
import { getActions, setGlobal } from '../../../global';
import { addStoriesForPeer } from '../../../global/reducers';
import type { AppPrivacyRules } from '../../../shared/types';
import '../../../actions/stories';
import '../../../actions/stories/audience';
import StorySettings from './StorySettings';

const [SELF, ANN, BEN, CAT] = ['1', '2', '3', '4'];
/**
 * These are the stored rules: only Ann and Ben are selected, so the form must start on 'Selected
 * Contacts' with '2 people'.
 */
const visibility: AppPrivacyRules = {
  visibility: 'nobody',
  isUnspecified: true,
  allowUserIds: [ANN, BEN],
  allowChatIds: [],
  blockUserIds: [],
  blockChatIds: [],
};
/**
 * The story starts out pinned, so the click on the switch in the first round would unpin it if it
 * were saved.
 */
const story = {
  id: 9,
  peerId: SELF,
  date: 1000,
  expireDate: 9e9,
  content: {},
  isOut: true,
  isPinned: true,
  visibility,
};

beforeAll(() => setUpTexts(false));

test('only the last choice is saved, and a cancelled one is forgotten', async () => {
  answerCalls();
  const storyViewer = { peerId: SELF, storyId: 9, isMuted: true, isRibbonShown: false };
  const tab = makeTab({ storyViewer });
  const users = [SELF, ANN, BEN, CAT].map((id) => makeUser({ id }));
  const contactList = { userIds: [ANN, BEN, CAT] };
  const global = makeGlobal({ users, currentUserId: SELF, contactList, byTabId: { [tab.id]: tab } });
  setGlobal(addStoriesForPeer(global, SELF, { 9: story }));
  renderInPage(<StorySettings />);
  const selected = page.getByRole('radio', { name: 'Selected Contacts' });

  // The first round changes both the option and the switch, then leaves with the close button
  // instead of saving.
  getActions().openStoryPrivacyEditor();
  await expect.element(selected).toBeChecked();
  await page.getByText('Close Friends').click();
  await page.getByRole('checkbox', { name: 'Keep on Profile' }).click();
  await page.getByRole('button', { name: 'Close' }).click();
  await expect.element(page.getByRole('dialog')).not.toBeInTheDocument();

  // The same story is opened again. The stored option must be checked, not 'Close Friends' from
  // the round before.
  getActions().openStoryPrivacyEditor();
  await expect.element(selected).toBeChecked();
  // Ann and Ben are already selected, so adding user '4' makes three. Going back keeps this list
  // as an unsaved choice.
  await page.getByRole('button', { name: '2 people' }).click();
  await page.getByRole('checkbox', { name: 'User 4' }).click();
  await page.getByRole('button', { name: 'Back' }).click();
  await expect.element(page.getByRole('button', { name: '3 people' })).toBeInTheDocument();
  // Choosing another option leaves the three selected people in the unsaved rules, so saving has
  // to remove them.
  await page.getByText('Everyone').click();
  await expect.element(page.getByRole('radio', { name: 'Everyone' })).toBeChecked();
  // Somebody reacts to the story, which replaces its record.
  const views = { viewsCount: 1, reactionsCount: 1 };
  // The clone carries equal rules in a new object. A comparison by reference would take this for a
  // changed audience and drop the choice of 'Everyone'.
  getActions().apiUpdate({ '@type': 'updateStory', peerId: SELF, story: { ...structuredClone(story), views } });
  await page.getByRole('button', { name: 'Save Settings' }).click();

  await expect.poll(() => getCalls('editStoryPrivacy')).toHaveLength(1);
  const nobody = { allowedUsers: [], allowedChats: [], blockedUsers: [], blockedChats: [] };
  // The list of allowed people must be empty, although three were selected shortly before.
  expect(getCalls('editStoryPrivacy')[0][0].privacy).toEqual({ ...nobody, visibility: 'everybody' });
  // The switch was only touched in the cancelled round, so no call may be made for it.
  expect(getCalls('toggleStoryPinned')).toHaveLength(0);
});
