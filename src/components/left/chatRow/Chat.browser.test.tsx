import { beforeAll, expect, test } from 'vitest';
import { makeChat, makeGlobal, makeHistory, makeMessage, makeUser } from '../../../../test/makers';
import { renderInPage } from '../../../../test/page';
import { setUpTexts } from '../../../../test/texts';
import Vexel from '../../../framework';
import { getGlobal, setGlobal } from '../../../global';
import { updateUserEntry } from '../../../global/reducers';
import { CHAT_MAIN_THREAD_ID } from '../../../shared/constants';
import type { AppMessageAction } from '../../../shared/types';
import Chat from './Chat';

beforeAll(() => setUpTexts(false));

const START = 1_700_000_000;
const message = makeMessage({ chatId: '-1', senderId: '2', date: START });
const draft = { text: { text: 'Well' }, date: START + 60 };
const typing = { action: 'lng_user_typing', userId: '2' };

test.each([
  ['the last message and who wrote it', {}, 'Ben: Message 1'],
  ['an own message', { senderId: '1' }, 'You: Message 1'],
  ['a draft before the last message', { thread: { draft } }, 'Draft: Well'],
  [
    'no draft that only answers a message',
    { thread: { draft: { replyInfo: { type: 'message', replyToMsgId: 1 } } } },
    'Ben: Message 1',
  ],
  [
    'who is writing before all else',
    { thread: { draft, typingStatus: { ...typing, timestamp: (START + 1) * 1000 } } },
    'Bentyping',
  ],
  [
    'nobody writing who has sent the message since',
    { thread: { typingStatus: { ...typing, timestamp: (START - 1) * 1000 } } },
    'Ben: Message 1',
  ],
] as const)(
  'a row tells %s',
  (_what, { senderId = '2', thread = {} }: { senderId?: string; thread?: object }, text) => {
    const global = makeGlobal({
      chats: [makeChat({ id: '-1', lastMessage: { ...message, senderId } })],
      users: [makeUser({ id: '1', isSelf: true }), makeUser({ id: '2', firstName: 'Ben' })],
      messages: makeHistory('-1', [], { [CHAT_MAIN_THREAD_ID]: thread }),
    });
    setGlobal(global);
    expect(renderInPage(<Chat chatId="-1" />).querySelector('.subtitle')!.textContent).toBe(text);
  },
);

test('a row names those of whom a service message speaks as soon as they are known', async () => {
  const action: AppMessageAction = {
    type: 'other',
    text: '%action_origin% added %target_user%',
    targetUserIds: ['3'],
  };
  const lastMessage = { ...message, content: { action } };
  setGlobal(
    makeGlobal({ chats: [makeChat({ id: '-1', lastMessage })], users: [makeUser({ id: '2', firstName: 'Ben' })] }),
  );
  const row = renderInPage(<Chat chatId="-1" />);
  setGlobal(updateUserEntry(getGlobal(), '3', makeUser({ id: '3', firstName: 'Clara' })));
  await expect.poll(() => row.querySelector('.subtitle')!.textContent).toBe('Ben added Clara');
});
