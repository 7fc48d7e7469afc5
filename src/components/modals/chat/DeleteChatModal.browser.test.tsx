/*
 * Renders the dialog for each kind of chat, clicks each of its buttons in turn and compares the
 * API requests with the expected ones. The real actions are loaded, so a case covers the way from
 * the label to the request. Every button gets a newly filled state and a new rendering, because a
 * click may change the chat that the next one needs.
 */
import { beforeAll, expect, test, vi } from 'vitest';
import { answerCalls, callApi } from '../../../../test/actions';
import { makeChat, makeGlobal, makeUser } from '../../../../test/makers';
import { pageUpdated, renderInPage } from '../../../../test/page';
import { setUpTexts } from '../../../../test/texts';
import Vexel, { render } from '../../../framework';
import { setGlobal } from '../../../global';
import '../../../actions';
import '../../../actions/signedIn';
import type { AppChat, AppUser } from '../../../shared/types';
import DeleteChatModal from './DeleteChatModal';

beforeAll(() => setUpTexts(false));

/**
 * The name of the case, fields of the chat, fields of the user with id 2, and the requests by
 * button label. The labels stand in the order in which the dialog shows them.
 */
type Row = [string, Partial<AppChat>, Partial<AppUser>, Record<string, string[]>];

const LEAVE_GROUP = ['deleteChatUser', 'deleteHistory'];

/** Requests that don't depend on the user's choice. */
const BESIDES = ['abortChatRequests', 'fetchLangPack'];

/** For each button, the requests that it sends. */
test.each<Row>([
  [
    'a friend',
    { id: '2' },
    {},
    { 'Delete for Me and Ben': ['deleteHistory!'], 'Delete Just for Me': ['deleteHistory'] },
  ],
  ['oneself', { id: '2' }, { isSelf: true }, { Delete: ['deleteHistory'] }],
  [
    'a bot',
    { id: '2' },
    { type: 'userTypeBot' },
    { 'Delete and Stop': ['deleteHistory!', 'blockUser'], Delete: ['deleteHistory'] },
  ],
  ['a group', { id: '-7', type: 'chatTypeBasicGroup' }, {}, { 'Leave Group': LEAVE_GROUP }],
  [
    'an own group',
    { id: '-7', type: 'chatTypeBasicGroup', isCreator: true },
    {},
    { 'Delete for Everyone': ['deleteChat'], 'Leave Group': LEAVE_GROUP },
  ],
  ['a channel', { type: 'chatTypeChannel' }, {}, { 'Leave Channel': ['leaveChannel'] }],
  [
    'an own channel',
    { type: 'chatTypeChannel', isCreator: true },
    {},
    { 'Delete for Everyone': ['deleteChannel'], Delete: ['leaveChannel'] },
  ],
])('each button sends the right requests for %s', async (_what, chatFields, userFields, buttons) => {
  const chat = makeChat({ accessHash: '1', ...chatFields });
  const onClose = vi.fn();
  // A private chat has the id of its user, so chat 2 finds Ben, while the group with id -7 finds
  // no user.
  const users = [makeUser({ id: '1', isSelf: true }), makeUser({ id: '2', firstName: 'Ben', ...userFields })];

  for (const [name, requests] of Object.entries(buttons)) {
    answerCalls();
    setGlobal({ ...makeGlobal({ chats: [chat], users }), currentUserId: '1' });
    const page = renderInPage(<DeleteChatModal isOpen chatId={chat.id} onClose={onClose} />);
    await pageUpdated();

    const offered = Array.from(document.querySelectorAll<HTMLElement>('[role="dialog"] button'));
    // This compares the whole list, so a surplus, absent or misplaced button fails too.
    expect(offered.map(({ textContent }) => textContent)).toEqual([...Object.keys(buttons), 'Cancel']);
    offered.find(({ textContent }) => textContent === name)!.click();
    expect(onClose).toHaveBeenCalled();

    // An exclamation mark is added to requests that delete for all sides, so "deleteHistory!" and
    // "deleteHistory" are told apart.
    const asked = callApi.mock.calls.map(([method, payload]) =>
      (payload as { shouldDeleteForAll?: boolean } | undefined)?.shouldDeleteForAll ? `${method}!` : method,
    );
    expect(asked.filter((method) => !BESIDES.includes(method))).toEqual(requests);
    // The dialog is removed before the next round, as the buttons are looked up in the whole
    // document.
    render(undefined, page);
    await pageUpdated();
  }
});
