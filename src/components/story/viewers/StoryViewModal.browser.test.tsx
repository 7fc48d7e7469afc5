/*
 * Runs the dialog with its real actions against a faked server call. A search for "zoe" is
 * answered at once, while other requests stay pending until the test resolves them. This lets an
 * outdated answer arrive after a newer search, and another one after the dialog has closed.
 */
import '../../../styles/index.scss';
import { beforeAll, expect, test } from 'vitest';
import { page } from 'vitest/browser';
import { answerCalls, getCalls } from '../../../../test/actions';
import { makeGlobal, makeTab, makeUser } from '../../../../test/makers';
import { pageUpdated, renderInPage } from '../../../../test/page';
import { setUpTexts } from '../../../../test/texts';
import Vexel from '../../../framework';
import { getActions, getGlobal, setGlobal } from '../../../global';
import { addStoriesForPeer } from '../../../global/reducers';
import { selectTabRecord } from '../../../global/selectors';
import '../../../actions/stories/viewers';
import StoryViewModal from './StoryViewModal';

const [SELF, ANN, ZOE] = ['1', '2', '3'];
const views = { viewsCount: 30, reactionsCount: 0 };
const story = { id: 9, peerId: SELF, date: 1000, expireDate: 9e9, content: {}, views };

beforeAll(() => setUpTexts(false));

test('a late answer neither replaces newer search results nor opens the closed list again', async () => {
  // Filled in the order of the requests: 0 is the load on opening, 1 the one after the search is
  // cleared.
  const lateAnswers: (() => void)[] = [];
  const answerWith = (peerId: string) => ({
    views: [{ type: 'user', peerId, date: 1000, areStoriesBlocked: false, isUserBlocked: false }],
    users: [],
    chats: [],
    ...views,
  });
  answerCalls({
    fetchStoryViewList: ({ query }) =>
      (query === 'zoe'
        ? answerWith(ZOE)
        : new Promise((resolve) => lateAnswers.push(() => resolve(answerWith(ANN))))) as never,
  });
  const tab = makeTab();
  const users = [
    makeUser({ id: SELF }),
    makeUser({ id: ANN, firstName: 'Ann' }),
    makeUser({ id: ZOE, firstName: 'Zoe' }),
  ];
  setGlobal(
    addStoriesForPeer(makeGlobal({ users, currentUserId: SELF, byTabId: { [tab.id]: tab } }), SELF, { 9: story }),
  );
  renderInPage(<StoryViewModal />);

  getActions().openStoryViewModal({ storyId: 9 });
  // The first request must be pending before the search starts, or there would be no older answer
  // to arrive late.
  await expect.poll(() => lateAnswers).toHaveLength(1);
  await page.getByPlaceholder('Search').fill('zoe');
  await expect.element(page.getByText('Zoe')).toBeInTheDocument();
  lateAnswers[0]();
  // Without this wait, the next check would pass simply because the late answer hasn't been
  // rendered yet.
  await pageUpdated();
  expect(page.getByText('Ann').elements()).toHaveLength(0);
  await page.getByPlaceholder('Search').fill('');
  await expect.poll(() => lateAnswers).toHaveLength(2);
  // One request each for opening, "zoe" and the cleared search.
  expect(getCalls('fetchStoryViewList')).toHaveLength(3);

  await page.getByRole('button', { name: 'Close' }).click();
  lateAnswers[1]();
  await expect.element(page.getByRole('dialog')).not.toBeInTheDocument();
  // The dialog is open only while this state exists, so an answer that recreated it would open the
  // list again.
  expect(selectTabRecord(getGlobal()).storyViewer.viewModal).toBeUndefined();
});
