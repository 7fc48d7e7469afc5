/*
 * Renders the right column in a real browser and checks how the profile reacts to tabs, Escape and
 * the browser's history. A helper fills the store with one chat and its members, renders the
 * column and waits until the profile has its own step in history. The tests then act through the
 * page and read the outcome from the page or the store. They share one history, so a test can only
 * start once the step of the previous one is gone.
 */
import { beforeEach, expect, test } from 'vitest';
import { page, userEvent } from 'vitest/browser';
import { answerCalls } from '../../../../test/actions';
import { makeChat, makeGlobal, makeTab, makeUser } from '../../../../test/makers';
import { getStepsBack, pageUpdated, renderInPage, resizePage } from '../../../../test/page';
import { setUpTexts } from '../../../../test/texts';
import Vexel from '../../../framework';
import { getGlobal, setGlobal } from '../../../global';
import { updateChatEntry } from '../../../global/reducers';
import { selectTabRecord } from '../../../global/selectors';
import type { AppChat } from '../../../shared/types';
import '../../../actions/signedIn';
import { RightColumn } from '../room';
import '../../../styles/index.scss';

const CHAT_ID = '-1001';
const getScroller = () => document.querySelector<HTMLElement>('.Profile')!;
/**
 * Reads the store, not the page, so the answer doesn't depend on what is still rendered.
 */
const isOpen = () => selectTabRecord(getGlobal()).isChatInfoShown;

async function openProfile(type: AppChat['type'], membersCount = 1) {
  // The browser needs a moment to step back in history after the previous test has closed the profile.
  await expect.poll(getStepsBack).toBe(0);
  const tab = makeTab({ messageLists: [{ chatId: CHAT_ID, threadId: -1, type: 'thread' }], isChatInfoShown: true });
  // Ids start at 1 but names at 0. With 1000 members, the last one has the id 1000 and the name
  // "Member 999".
  const users = Array.from({ length: membersCount }, (_, i) => makeUser({ id: `${i + 1}`, firstName: `Member ${i}` }));
  const chats = [makeChat({ id: CHAT_ID, type, title: 'Harbour', membersCount })];
  const global = makeGlobal({ users, chats, byTabId: { [tab.id]: tab } });
  const members = users.map(({ id }) => ({ userId: id }));
  setGlobal({ ...global, chats: { ...global.chats, fullInfoById: { [CHAT_ID]: { members } } } });
  renderInPage(<RightColumn isMobile={false} />);
  // Without this wait, a test could go back before the profile has its step, and would leave the
  // page itself.
  await expect.poll(getStepsBack).toBe(1);
}

beforeEach(async () => {
  await setUpTexts(false);
  await resizePage(1400, 800);
  answerCalls();
});

test('the chosen tab stays selected when another tab appears before it', async () => {
  await openProfile('chatTypeChannel');
  await page.getByRole('tab', { name: 'Files' }).click();
  // The new rights add a tab in front of the others, so "Files" moves up by one position. A
  // selection stored as an index would now point to the tab before it.
  setGlobal(updateChatEntry(getGlobal(), CHAT_ID, { adminRights: { postMessages: true } }));
  await expect.element(page.getByRole('tab', { name: 'Subscribers' })).toBeVisible();
  await expect.element(page.getByRole('tab', { selected: true })).toHaveTextContent('Files');
});

test('Escape scrolls to the top first, and then closes the profile', async () => {
  await openProfile('chatTypeSuperGroup', 1000);
  await expect.element(page.getByText('Member 0', { exact: true })).toBeInTheDocument();
  // The full height is there although few rows are rendered, because blocks out of sight keep an
  // estimated height. One jump therefore reaches the last member.
  getScroller().scrollTo(0, getScroller().scrollHeight);
  await expect.element(page.getByText('Member 999', { exact: true })).toBeVisible();
  // Rows far outside of the visible area have been removed.
  await expect.poll(() => getScroller().querySelectorAll('.ListItem').length).toBeLessThan(80);
  await expect.element(page.getByRole('button', { name: 'Back' })).toBeVisible();

  await userEvent.keyboard('{Escape}');
  await expect.poll(() => getScroller().scrollTop).toBe(0);
  await expect.element(page.getByRole('button', { name: 'Close' })).toBeVisible();
  expect(isOpen()).toBe(true);
  // Escape scrolls to the top until a moment after the header has changed. Only then does it close the profile.
  await pageUpdated();
  await userEvent.keyboard('{Escape}');
  await expect.poll(isOpen).toBe(false);
});

test("the browser's button closes the profile from anywhere", async () => {
  await openProfile('chatTypeSuperGroup', 100);
  await page.getByRole('tab', { name: 'Links' }).click();
  await expect.element(page.getByRole('button', { name: 'Back' })).toBeVisible();
  // Unlike Escape, a single step back closes the profile even when it is scrolled down to the
  // tabs.
  history.back();
  await expect.poll(isOpen).toBe(false);
});
