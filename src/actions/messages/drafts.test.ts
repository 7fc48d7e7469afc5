/*
 * Tests drafts and link previews while answers are late, missing or out of order. Each test starts
 * with an open chat without a draft and an API that accepts drafts; some open a topic or replace
 * the answers instead. Promises that are resolved by hand let a test act while a request is under
 * way. Checks cover the local draft as well as the requests, since some changes must stay local.
 */
import { beforeEach, expect, test, vi } from 'vitest';
import { answerCalls, callsAnswered, getCalls } from '../../../test/actions';
import { makeChat, makeGlobal, makeHistory, makeTab, makeUser } from '../../../test/makers';
import { getActions, getGlobal, setGlobal } from '../../global';
import { selectChat, selectDraft, selectTabRecord } from '../../global/selectors';
import { ExposedPromise } from '../../shared/schedulers';
import type { AppDraft, AppWebPage } from '../../shared/types';
import '.';

vi.mock('../../app/callApi', () => import('../../../test/actions'));
vi.mock('../../app/localization', () => ({ translate: (key: string) => key }));
vi.mock('../../app/notifications', () => ({ showNewMessageNotification: vi.fn() }));

const chatId = '-1001';
const actions = getActions();
const draftNow = (threadId = -1) => selectDraft(getGlobal(), chatId, threadId);

/**
 * Replaces the whole state with a single tab showing this thread. Chat '5' has the same id as a
 * deleted user, which makes it the chat with a deleted account.
 */
function openThread(threadId: number, draft?: AppDraft) {
  const messages = makeHistory(chatId, [], { [threadId]: { draft } });
  const tab = makeTab({ messageLists: [{ chatId, threadId, type: 'thread' }] });
  const chats = [makeChat({ id: chatId }), makeChat({ id: '5' })];
  const users = [makeUser({ id: '5', type: 'userTypeDeleted' })];
  setGlobal({ ...makeGlobal({ chats, users, messages }), byTabId: { [tab.id]: tab } });
}

beforeEach(() => {
  answerCalls({ saveDraft: async () => true });
  openThread(-1);
});

// The function in each row runs after the request has started and before it is answered. The last
// column is the text that must remain.
test.each([
  ['sent', () => actions.clearDraft({ chatId, isLocalOnly: true }), undefined],
  ['changed', () => actions.saveDraft({ chatId, threadId: -1, text: { text: 'Hello, Ada' } }), 'Hello, Ada'],
  ['left alone', () => {}, 'Hello'],
])('a draft that is %s while it is being saved keeps this state', async (_, change, text) => {
  const answer = new ExposedPromise<boolean>();
  // All calls share one promise, so in the row with the changed text a second save is answered at
  // the same moment as the first.
  answerCalls({ saveDraft: () => answer.promise });
  actions.saveDraft({ chatId, threadId: -1, text: { text: 'Hello' } });
  change();
  answer.resolve(true);
  await callsAnswered();
  expect(draftNow()?.text?.text).toBe(text);
  // A draft that the server has accepted is no longer local. Where the draft was removed, the late
  // answer must not bring it back.
  expect(draftNow()?.isLocal).toBe(text ? false : undefined);
  // The date in the chat must follow the draft, and be undefined if there is none.
  expect(selectChat(getGlobal(), chatId)?.draftDate).toBe(draftNow()?.date);
});

test('drafts in topics reply to the topic, and there are no drafts for deleted accounts', () => {
  openThread(77);
  actions.saveDraft({ chatId, threadId: 77, text: { text: 'Hello' } });
  actions.saveDraft({ chatId: '5', threadId: -1, text: { text: 'Hello' } });
  // Two drafts are saved but only one request is expected, as the one for the deleted account is
  // left out. The topic's draft gets a reply to 77 although none was given.
  expect(getCalls('saveDraft').map(([{ draft }]) => draft?.replyInfo)).toEqual([
    { type: 'message', replyToMsgId: 77, replyToTopId: 77 },
  ]);
});

test("removing the draft of a topic doesn't remove that of the whole chat", () => {
  openThread(77);
  actions.resetDraftReplyInfo();
  // The request still holds a draft, with nothing but the reply to the topic, because that is what
  // tells the server which thread is meant. Locally the topic has no draft left.
  expect(getCalls('saveDraft')).toMatchObject([[{ draft: { replyInfo: { replyToMsgId: 77, replyToTopId: 77 } } }]]);
  expect(draftNow(77)).toBeUndefined();
});

test('without a text, only the removal of a reply is saved, and a reply to another message loses the quote', () => {
  // There is no reply to remove yet, so this must not create an empty draft.
  actions.updateDraftReplyInfo({ replyToMsgId: undefined });
  expect(draftNow()).toBeUndefined();

  actions.updateDraftReplyInfo({ replyToMsgId: 5, quoteText: { text: 'of 5' } });
  // The quote belonged to message 5 and would be wrong for message 6, so the reply info is
  // replaced as a whole.
  actions.updateDraftReplyInfo({ replyToMsgId: 6 });
  expect(draftNow()?.replyInfo).toEqual({ type: 'message', replyToMsgId: 6 });
  // Up to here the draft has no text, and its replies were kept locally. Removing the reply below
  // does make a request, with an undefined draft.
  expect(getCalls('saveDraft')).toEqual([]);

  actions.resetDraftReplyInfo();
  expect(draftNow()).toBeUndefined();
  expect(getCalls('saveDraft')).toMatchObject([[{ draft: undefined }]]);
});

test('late link previews are ignored', async () => {
  const pages = new Map<string, ExposedPromise<AppWebPage>>();
  answerCalls({
    fetchWebPagePreview: ({ text }) => {
      const answer = new ExposedPromise<AppWebPage>();
      pages.set(text.text, answer);
      return answer.promise;
    },
  });
  for (const text of ['a.com', 'b.com']) actions.loadWebPagePreview({ text: { text } });
  // The answers come in reverse order: b.com, which was asked for last, and then a.com. The late
  // a.com must not replace the newer preview.
  for (const url of ['b.com', 'a.com']) pages.get(url)?.resolve({ id: 1, url, displayUrl: url });
  await callsAnswered();
  expect(selectTabRecord(getGlobal()).webPagePreview?.url).toBe('b.com');

  actions.loadWebPagePreview({ text: { text: 'c.com' } });
  // Clearing counts as newer than the open request, so the answer for c.com must not show up
  // afterwards.
  actions.clearWebPagePreview();
  pages.get('c.com')?.resolve({ id: 1, url: 'c.com', displayUrl: 'c.com' });
  await callsAnswered();
  expect(selectTabRecord(getGlobal()).webPagePreview).toBeUndefined();
});
