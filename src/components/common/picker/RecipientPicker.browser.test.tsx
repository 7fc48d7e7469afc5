/*
 * Runs the recipient picker in a real page against a made-up global state and made-up server
 * answers. Before each test the state is rebuilt from the chats and users below; a test may then
 * change it or the answers, but has to do so before it calls `open`. `open` renders the picker,
 * waits for the first rows and returns the mocked callbacks. The tests then read the row titles
 * from the page and check which id, or which forum and topic, reaches `onSelectRecipient`.
 */
import '../../../styles/index.scss';
import { beforeAll, beforeEach, expect, test, vi } from 'vitest';
import { userEvent } from 'vitest/browser';
import { answerCalls, getCalls } from '../../../../test/actions';
import { makeChat, makeGlobal, makeMessage, makeUser } from '../../../../test/makers';
import { pageUpdated, renderInPage } from '../../../../test/page';
import { setUpTexts } from '../../../../test/texts';
import Vexel from '../../../framework';
import { getGlobal, setGlobal } from '../../../global';
import '../../../actions/chats';
import type { AppTopic } from '../../../shared/types';
import RecipientPicker from './RecipientPicker';

const OWN_ID = '1';
/**
 * The dates are small numbers because only their order matters: a higher one is a later message.
 */
const at = (date: number) => makeMessage({ date });
const forum = makeChat({ id: '-1003', title: 'Garden', isForum: true, lastMessage: at(30) });
/**
 * The channel and the deleted user have the latest messages, 60 and 50, so they would head the
 * list if they weren't left out. "Pinned" has the earliest one, 5, so only its pin can lift it
 * above the others.
 */
const chats = [
  makeChat({ id: '1', title: 'Me' }),
  makeChat({ id: '2', title: 'Ben', lastMessage: at(10) }),
  makeChat({ id: '3', title: 'Bot', lastMessage: at(40) }),
  makeChat({ id: '4', title: 'Gone', lastMessage: at(50) }),
  makeChat({ id: '-1001', title: 'News', type: 'chatTypeChannel', lastMessage: at(60) }),
  makeChat({ id: '-1002', title: 'Pinned', lastMessage: at(5) }),
  forum,
  makeChat({ id: '-1004', title: 'Old Garage' }),
];
/**
 * The ids match those of the private chats above. The group and channel ids have no user.
 */
const users = [
  makeUser({ id: '1', firstName: 'Me', isSelf: true }),
  makeUser({ id: '2', firstName: 'Ben' }),
  makeUser({ id: '3', firstName: 'Bot', type: 'userTypeBot' }),
  makeUser({ id: '4', firstName: 'Gone', type: 'userTypeDeleted' }),
];

beforeAll(() => setUpTexts(false));

beforeEach(() => {
  answerCalls();
  const global = makeGlobal({ users, chats, currentUserId: '1' });
  // The order differs from the expected one, with the own chat last, so a picker that kept the
  // order of the list would fail.
  const active = ['-1001', '4', '3', '-1003', '2', '-1002', '1'];
  const listIds = { active, archived: ['-1004'] };
  setGlobal({ ...global, chats: { ...global.chats, listIds, orderedPinnedIds: { active: ['-1002'] } } });
});

/**
 * The rows are queried anew on each call, so polling sees the current page. The topics of a forum
 * match the same selector.
 */
const getRows = () => Array.from(document.querySelectorAll<HTMLElement>('.ChatOrUserPicker .ListItem-button'));
const getNames = () => getRows().map((row) => row.querySelector('h3')!.textContent);
const getSearch = () => document.querySelector<HTMLInputElement>('.ChatOrUserPicker input')!;

/**
 * Resolves once at least one row is rendered, which doesn't mean that the list is final or that
 * the search field has the focus. Tests that depend on either wait for it themselves. `props` are
 * spread last, so they can override the defaults.
 */
async function open(props: Partial<Parameters<typeof RecipientPicker>[0]> = {}) {
  const onSelectRecipient = vi.fn();
  const onClose = vi.fn();
  renderInPage(
    <RecipientPicker
      isOpen
      searchPlaceholder="Forward to..."
      onSelectRecipient={onSelectRecipient}
      onClose={onClose}
      {...props}
    />,
  );
  await vi.waitFor(() => expect(getRows()).not.toHaveLength(0));
  return { onSelectRecipient, onClose };
}

test('Saved Messages comes first, then pinned and latest chats, and archived ones only in a search', async () => {
  const { onSelectRecipient } = await open();
  // "Pinned" comes before Bot (40), Garden (30) and Ben (10) in spite of its date of 5. "Old
  // Garage" is archived and therefore missing.
  expect(getNames()).toEqual(['Saved Messages', 'Pinned', 'Bot', 'Garden', 'Ben']);

  // "gar" is found in both "Garden" and "Old Garage", which shows that a match may start at a
  // later word and that archived chats are searched.
  await userEvent.fill(getSearch(), 'gar');
  await vi.waitFor(() => expect(getNames()).toEqual(['Garden', 'Old Garage']));
  await userEvent.fill(getSearch(), 'old');
  await vi.waitFor(() => expect(getNames()).toEqual(['Old Garage']));
  await expect.poll(() => document.querySelector('[role="log"]')!.textContent).toContain('Results: 1');
  await userEvent.keyboard('{Enter}');
  expect(onSelectRecipient).toHaveBeenCalledExactlyOnceWith('-1004');
});

test('Enter waits for the results of the typed text, and does nothing without a text', async () => {
  const { onSelectRecipient } = await open();
  await pageUpdated();
  const search = getSearch();
  expect(document.activeElement).toBe(search);
  // The event is dispatched synchronously. `userEvent` is awaited, which could let a render happen
  // between typing and Enter.
  const pressEnter = () => search.dispatchEvent(new KeyboardEvent('keydown', { key: 'Enter', bubbles: true }));
  // The field and the rendered search text are both empty here, so Enter neither selects a row nor
  // stays pending.
  pressEnter();
  await pageUpdated();
  expect(onSelectRecipient).not.toHaveBeenCalled();

  // Both keys are pressed before the next render.
  search.value = 'old';
  search.dispatchEvent(new InputEvent('input', { bubbles: true }));
  // At this point the field holds "old" while the picker still has the results for an empty text.
  // Choosing at once would select the own chat, so Enter has to stay pending until the results for
  // "old" are there.
  pressEnter();
  await vi.waitFor(() => expect(onSelectRecipient).toHaveBeenCalledExactlyOnceWith('-1004'));
});

test('the list of chats is a single stop of the Tab key', async () => {
  await open();
  await vi.waitFor(() => expect(document.activeElement).toBe(getSearch()));
  // Tab enters the list at its first row and the arrow moves to the second, index 1. The next Tab
  // has to leave the list instead of going on to the third row.
  await userEvent.keyboard('{Tab}{ArrowDown}');
  expect(document.activeElement).toBe(getRows()[1]);
  await userEvent.keyboard('{Tab}');
  expect(document.activeElement?.ariaLabel).toBe('Close');
});

test('Saved Messages is offered even if it has never been used', async () => {
  // The own chat is taken out of the state and kept in `own`, so that the mocked request can put
  // it back.
  const { [OWN_ID]: own, ...byId } = getGlobal().chats.byId;
  setGlobal({ ...getGlobal(), chats: { ...getGlobal().chats, byId, listIds: { active: ['2'] } } });
  answerCalls({
    fetchChat: async () => {
      // Storing the chat is what makes the picker list it: `hasOwnChat` turns true and the ids are
      // computed again.
      setGlobal({ ...getGlobal(), chats: { ...getGlobal().chats, byId: { ...byId, [OWN_ID]: own } } });
      return { chat: own, user: getGlobal().users.byId[OWN_ID] };
    },
  });
  await open();
  // `open` may already resolve with Ben as the only row, so the full list is awaited.
  await vi.waitFor(() => expect(getNames()).toEqual(['Saved Messages', 'Ben']));
});

test('only the types of chats in the filter are offered', async () => {
  // Bot is left out too, although its chat is a private one: the filter doesn't count bots as
  // users.
  await open({ filter: ['users'] });
  expect(getNames()).toEqual(['Saved Messages', 'Ben']);
});

test('in a forum, the user chooses one of the topics in which they can write', async () => {
  // The ids follow the positions: General 1, Tools 2, Seeds 3, Sheds 4. Tools is closed, so it
  // must not be offered.
  const [general, tools, seeds, sheds] = ['General', 'Tools', 'Seeds', 'Sheds'].map(
    (title, index) => ({ id: index + 1, title, isClosed: title === 'Tools', lastMessageId: 1 }) as AppTopic,
  );
  // The count of 4 exceeds the three topics of the first page, which tells the client that there
  // is more to load.
  const answer = {
    count: 4,
    users: [],
    chats: [],
    messages: [],
    draftsById: {},
    readInboxMessageIdByTopicId: {},
    shouldOrderByCreateDate: undefined,
  };
  answerCalls({
    // A request without an offset gets the first page, and one with an offset gets the remaining
    // topic.
    fetchTopics: async ({ offsetTopicId }) => ({
      ...answer,
      topics: offsetTopicId ? [seeds] : [general, tools, sheds],
    }),
  });
  const { onSelectRecipient } = await open();

  // Index 3 is Garden, after Saved Messages, Pinned and Bot.
  await userEvent.click(getRows()[3]);
  // Seeds arrives with the second page but is listed before Sheds, since topics are ordered by id.
  await vi.waitFor(() => expect(getNames()).toEqual(['General', 'Seeds', 'Sheds']));
  // Two pages hold all four topics, so a third request would be superfluous.
  expect(getCalls('fetchTopics')).toHaveLength(2);
  // The capitals check that the search ignores case.
  await userEvent.fill(getSearch(), 'SEE');
  await vi.waitFor(() => expect(getNames()).toEqual(['Seeds']));
  // Here the arrow moves the focus to the row, so Enter presses the row itself rather than
  // choosing from the search field.
  await userEvent.keyboard('{ArrowDown}{Enter}');
  expect(onSelectRecipient).toHaveBeenCalledExactlyOnceWith(forum.id, 3);
});
