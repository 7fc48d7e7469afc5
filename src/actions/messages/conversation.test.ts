/*
 * Runs the message actions against a local server, with a real account and real connections, to
 * see whether the page ends up with the same history as the server. The setup goes from the server
 * to the account and then to the page, as each needs the one before. Calls of the page go to the
 * methods of the account, and a short interval feeds the account's updates back into the page. The
 * test lets two people write while connections are cut, then edits, deletes and replies, and
 * compares both sides.
 */
import { afterAll, beforeAll, expect, test, vi } from 'vitest';
import { WebSocket } from 'ws';
import { type LocalServer, startLocalServer } from '../../../localServer';
import { openWorkerAccount } from '../../../test/workerAccount';
import { sleep } from '../../shared/schedulers';
import type { AppChat, AppMessage } from '../../shared/types';

// The page gets the test module in place of the real `callApi`. `openPage` later connects that
// module to the methods of the account, so the calls still reach the server.
vi.mock('../../app/callApi', () => import('../../../test/actions'));
vi.mock('../../app/localization', () => ({ translate: (key: string) => key }));
vi.mock('../../app/notifications', () => ({
  showNewMessageNotification: vi.fn(),
  closeMessageNotifications: vi.fn(),
}));

type Account = Awaited<ReturnType<typeof openWorkerAccount>>;

const MAIN = -1;
const ADA = '12025550101';
const BEN = '12025550102';
let server: LocalServer;
let ada: Account;
let page: Awaited<ReturnType<typeof openPage>>;

/** Opens Ada's page with a real worker. */
async function openPage(account: Account) {
  // These modules are imported for their effect of registering action handlers. They load only
  // now, when `beforeAll` has already set the globals.
  await Promise.all([import('.'), import('../chats'), import('./focus'), import('../ui/toastsAndDialogs')]);
  const [store, selectors, { makeGlobal, makeTab }, worker] = await Promise.all([
    import('../../global'),
    import('../../global/selectors'),
    import('../../../test/makers'),
    import('../../app/callApi') as unknown as Promise<typeof import('../../../test/actions')>,
  ]);
  worker.answerCalls(account.methods);

  const chat = await account.findChat('ben_harbor');
  const messageLists = [{ chatId: chat.id, threadId: MAIN, type: 'thread' as const }];
  const tab = makeTab({ isMasterTab: true, messageLists });
  const global = makeGlobal({
    authState: 'authorizationStateReady',
    connectionState: 'connectionStateReady',
    currentUserId: account.currentUser.id,
    chats: [chat],
    users: [account.currentUser],
  });
  store.setGlobal({ ...global, byTabId: { [tab.id]: tab } });

  const actions = store.getActions();
  // `splice(0)` empties the list while reading it, so each update is applied once and in the order
  // of arrival.
  const timer = setInterval(() => {
    for (const update of account.updates.splice(0)) actions.apiUpdate(update);
  }, 5);
  const messages = () => {
    const ids = selectors.selectListedIds(store.getGlobal(), chat.id, MAIN) ?? [];
    return ids.map((id) => selectors.selectChatMessage(store.getGlobal(), chat.id, id)!);
  };
  return {
    ...selectors,
    actions,
    chatId: chat.id,
    messages,
    getGlobal: store.getGlobal,
    close: () => clearInterval(timer),
  };
}

beforeAll(async () => {
  server = await startLocalServer({ log: () => undefined });
  // Both globals are set before the account is opened and the page modules are loaded, so that
  // these find them.
  vi.stubGlobal('WebSocket', WebSocket);
  vi.stubGlobal('__SERVER_PROFILE__', server.profile);
  ada = await openWorkerAccount(server, ADA);
  page = await openPage(ada);
});
afterAll(async () => {
  page.close();
  await ada.close();
  await server.stop();
  vi.unstubAllGlobals();
});

/** Returns all texts of the chat from the server. */
async function fetchTexts(chat: AppChat) {
  const texts: (string | undefined)[] = [];
  // Goes back through the history in pages of up to 100, each starting from the last id of the
  // page before. The first empty page ends the loop, and the texts, gathered from newest to
  // oldest, are turned round.
  for (let offsetId = 0; ; ) {
    const result = await ada.methods.fetchMessages({ chat, threadId: MAIN, offsetId, limit: 100 });
    if (!result?.messages.length) return texts.reverse();
    texts.push(...result.messages.map(textOf));
    offsetId = result.messages.at(-1)!.id;
  }
}

const textOf = ({ content }: AppMessage) => content.text?.text;

test('two people chat over an unstable connection, without lost, repeated or misplaced messages', async () => {
  const { actions, chatId, messages } = page;
  const messageList = { chatId, threadId: MAIN, type: 'thread' } as const;
  const chat = () => page.selectChat(page.getGlobal(), chatId)!;
  const texts = () => messages().map(textOf);
  actions.loadViewportMessages();
  await vi.waitFor(() => expect(messages().length).toBeGreaterThan(0));

  // Each round sends one message from either side. The connections are cut in rounds 5, 15 and 25,
  // while messages are still on their way.
  for (let count = 0; count < 30; count++) {
    actions.sendMessage({ messageList, text: `Ada ${count}` });
    server.control.sendAs({ phone: BEN, to: ADA, text: `Ben ${count}` });
    await sleep(5);
    if (count % 10 === 5) server.control.cutConnections();
  }
  // A message that the server hasn't confirmed yet has an id with a fraction, so whole ids
  // everywhere mean that all of Ada's messages were accepted.
  const unsent = () => messages().filter(({ id }) => !Number.isInteger(id));
  await vi.waitFor(() => expect([unsent(), texts()]).toEqual([[], expect.arrayContaining(['Ben 29'])]));

  const ownId = messages().findLast((message) => message.isOutgoing)!.id;
  // `editMessage` takes no message id, so the message to edit has to be set first.
  actions.setEditingId({ messageId: ownId });
  actions.editMessage({ messageList, text: 'Ada at last' });
  const messageIds = messages().flatMap((message) => (textOf(message) === 'Ben 7' ? [message.id] : []));
  actions.deleteMessages({ messageIds, shouldDeleteForAll: true });
  // `sendMessage` gets no reply of its own either; it comes from the draft, which must therefore
  // be changed before sending.
  actions.updateDraftReplyInfo({ replyToMsgId: ownId });
  actions.sendMessage({ messageList, text: 'To myself' });

  await vi.waitFor(() => expect(texts()).toEqual(expect.arrayContaining(['Ada at last', 'To myself'])));
  // The page may hold only the end of the history, so it is compared with as many of the latest
  // texts from the server. Comparing whole lists in order reveals a lost, repeated or misplaced
  // message alike.
  await vi.waitFor(async () => expect(texts()).toEqual((await fetchTexts(chat())).slice(-texts().length)));
  expect(texts()).not.toContain('Ben 7');
  // The last message must be the reply, and the chat must name the same message as its latest.
  expect(messages().at(-1)).toMatchObject({ id: chat().lastMessage?.id, replyInfo: { replyToMsgId: ownId } });
});
