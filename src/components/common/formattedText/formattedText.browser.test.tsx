/*
 * Renders formatted texts, message summaries and service messages in a real browser page, then
 * checks their HTML, their look and what clicks on them do. The styles are loaded because heights,
 * opacity and running animations are compared. The imported action modules provide the handlers
 * that the links call, and tests about links fill the global state before rendering and read the
 * open chat or the outbox from it afterwards.
 */
import '../../../styles/index.scss';
import { expect, test, vi } from 'vitest';
import { userEvent } from 'vitest/browser';
import { answerCalls, getCalls } from '../../../../test/actions';
import { makeChat, makeGlobal, makeMessage, makeUser } from '../../../../test/makers';
import { makeObserver, pageUpdated, recordCopiedTexts, renderInPage } from '../../../../test/page';
import Vexel from '../../../framework';
import { addActionHandler, getGlobal, setGlobal } from '../../../global';
import '../../../actions/bots';
import '../../../actions/chats';
import '../../../actions/messages/focus';
import '../../../actions/messages';
import '../../../actions/search/chatMessages';
import '../../../actions/ui/toastsAndDialogs';
import { selectCurrentMessageList } from '../../../global/selectors';
import { SERVICE_NOTIFICATIONS_USER_ID } from '../../../shared/constants';
import type { AppFormattedText, AppMessageEntity, AppTopic } from '../../../shared/types';
import MessageSummary from './MessageSummary';
import MessageText from './MessageText';
import { renderActionMessageText } from './renderActionMessageText';
import { renderTextWithEntities } from './renderTextWithEntities';

/**
 * Omit on a union keeps only the properties that its members share, so the address and the
 * language are added again.
 */
type EntityData = Omit<AppMessageEntity, 'offset' | 'length'> & { url?: string; language?: string };

/** Returns a text with an entity that covers all of it. */
const makeText = (text: string, data: EntityData): AppFormattedText => ({
  text,
  entities: [{ ...data, offset: 0, length: text.length } as AppMessageEntity],
});

/**
 * Returns the inner div, so its innerHTML is exactly what the text was rendered to.
 */
const show = (text: AppFormattedText) => renderInPage(<div>{renderTextWithEntities(text)}</div>).firstElementChild!;

const makeSpoiler = (offset: number, length: number): AppMessageEntity => ({
  type: 'MessageEntitySpoiler',
  offset,
  length,
});

test.each<[string, AppFormattedText, string]>([
  ['bold', makeText('a', { type: 'MessageEntityBold' }), '<strong data-entity-type="MessageEntityBold">a</strong>'],
  [
    'a link with another text',
    makeText('here', { type: 'MessageEntityTextUrl', url: 'example.org' }),
    '<a href="https://example.org" title="https://example.org" target="_blank" rel="noopener noreferrer" class="text-entity-link" dir="auto" data-entity-type="MessageEntityUrl">here</a>',
  ],
  [
    'a link to a script',
    makeText('here', { type: 'MessageEntityTextUrl', url: 'javascript:alert(1)' }),
    '<a href="https://javascript:alert(1)" target="_blank" rel="noopener noreferrer" class="text-entity-link" dir="auto" data-entity-type="MessageEntityUrl">here</a>',
  ],
  [
    'a phone number, which opens outside of the page',
    makeText('+447', { type: 'MessageEntityPhone' }),
    '<a href="tel:+447" target="_blank" rel="noopener noreferrer" class="text-entity-link" dir="auto" data-entity-type="MessageEntityPhone">+447</a>',
  ],
  ['text that looks like HTML', { text: '<img src=x onerror="a()">' }, '&lt;img src=x onerror="a()"&gt;'],
])('%s', (_, text, html) => {
  expect(show(text).innerHTML).toBe(html);
});

test('code gets its colours when the grammar has loaded, and a button if lines are wrapped', async () => {
  // The line has 90 characters, too many for the 300 pixels of the container, so it has to wrap.
  // The language is given in capitals to check that their case doesn't matter.
  const code = `let a = '${'b '.repeat(40)}'`;
  const text = makeText(code, { type: 'MessageEntityPre', language: 'JS' });
  const container = renderInPage(<div style="width: 300px">{renderTextWithEntities(text)}</div>);
  const block = container.querySelector('pre')!;
  expect(block.textContent).toBe(code);
  expect(container.querySelector('.code-title')!.textContent).toBe('JavaScript');
  // Measured before the colours arrive. The same height afterwards shows that colouring doesn't
  // move the content below the block.
  const height = block.offsetHeight;

  await vi.waitFor(() => expect(block.querySelector('.hljs-keyword')?.textContent).toBe('let'));
  expect(block.textContent).toBe(code);
  expect(block.offsetHeight).toBe(height);

  const wrapButton = block.querySelector<HTMLElement>('[aria-label="Word Wrap"]')!;
  // The button is tested with mousedown alone, without a click.
  wrapButton.dispatchEvent(new MouseEvent('mousedown', { bubbles: true, cancelable: true }));
  await pageUpdated();
  // Lines are wrapped at first, so the block gets lower when wrapping is turned off.
  expect(block.offsetHeight).toBeLessThan(height);
  // The button has to remain the same element, not a new one made by the update.
  expect(block.querySelector('[aria-label="Word Wrap"]')).toBe(wrapButton);
});

test('text that copies itself on a click can also be selected', async () => {
  const copied = recordCopiedTexts();
  const text = makeText('npm run build', { type: 'MessageEntityCode' });
  const container = renderInPage(<div className="allow-selection">{renderTextWithEntities(text)}</div>);
  const code = container.querySelector('code')!;
  // Pressing and releasing the mouse on the same element also causes a click, so the code must
  // tell a selection from a click that copies.
  await userEvent.dragAndDrop(code, code, { sourcePosition: { x: 10, y: 8 }, targetPosition: { x: 60, y: 8 } });
  // How many letters lie between the two positions depends on the font, so the selection only has
  // to be some part of the text.
  expect(text.text).toContain(String(getSelection()));
  expect([getSelection()!.isCollapsed, copied]).toEqual([false, []]);

  // Removes the selection from the drag, so that the next click is a plain one.
  getSelection()!.removeAllRanges();
  await userEvent.click(code);
  expect(copied).toEqual([text.text]);
});

test('selecting a block of code leaves out the name of its language', () => {
  const text = makeText('let a', { type: 'MessageEntityPre', language: 'js' });
  const container = renderInPage(<div className="allow-selection">{renderTextWithEntities(text)}</div>);
  // The selection covers the whole element with its title, yet its text may contain only the code.
  // Line breaks around it are trimmed.
  getSelection()!.selectAllChildren(container.querySelector('.CodeBlock')!);
  expect(String(getSelection()).trim()).toBe('let a');
});

test('all spoilers of a text open together, but not those of other texts', async () => {
  const makeTexts = (entities: AppMessageEntity[]) => (
    <div>
      <p>
        <MessageText messageOrStory={makeMessage({ content: { text: { text: 'one two three', entities } } })} />
      </p>
      <p>
        <MessageText messageOrStory={makeMessage({ content: { text: makeText('x', makeSpoiler(0, 1)) } })} />
      </p>
    </div>
  );
  const container = renderInPage(makeTexts([makeSpoiler(0, 3), makeSpoiler(4, 3), makeSpoiler(8, 5)]));
  await pageUpdated();
  // Renders into the same container with one spoiler less. 'three' becomes normal text, and the
  // remaining two still have to belong together after this update.
  renderInPage(makeTexts([makeSpoiler(0, 3), makeSpoiler(4, 3)]), container);
  await pageUpdated();

  const getConcealed = () => Array.from(container.querySelectorAll('.Spoiler--concealed'), (node) => node.textContent);
  expect(getConcealed()).toEqual(['one', 'two', 'x']);

  // Clicks 'one', the first spoiler. 'two' opens with it, while 'x' is in another message and
  // stays hidden.
  container.querySelector<HTMLElement>('.Spoiler')!.click();
  await pageUpdated();
  expect(getConcealed()).toEqual(['x']);
});

test('in a text with many spoilers, only some are animated', async () => {
  // Covers every second character, so the 100 spoilers lie at the offsets 0, 2, 4 up to 198 and
  // don't touch.
  const spoilers = Array.from({ length: 100 }, (_, index) => makeSpoiler(index * 2, 1));
  const text = { text: 'x '.repeat(100), entities: spoilers };
  const container = renderInPage(<MessageText messageOrStory={makeMessage({ content: { text } })} />);
  await vi.waitFor(() => expect(container.getAnimations({ subtree: true })).toHaveLength(20));
  // The 80 spoilers without an animation still hide their text.
  expect(container.querySelectorAll('.Spoiler--concealed')).toHaveLength(100);
});

test('a spoiler is only animated while it is visible', async () => {
  const message = makeMessage({ content: { text: { text: 'secret', entities: [makeSpoiler(0, 6)] } } });
  const { observe, tell } = makeObserver();
  const container = renderInPage(<MessageText messageOrStory={message} observeIntersectionForPlaying={observe} />);
  // Visible comes first, so the second step checks that a running animation is stopped and not
  // just that none was started.
  for (const isIntersecting of [true, false]) {
    await tell(isIntersecting);
    await vi.waitFor(() => expect(container.getAnimations({ subtree: true })).toHaveLength(isIntersecting ? 1 : 0));
  }
});

test('a login code is hidden by a spoiler in the chat list', () => {
  // The message has no entities, so the spoiler around the digits is added while the summary is
  // made.
  const message = makeMessage({
    chatId: SERVICE_NOTIFICATIONS_USER_ID,
    content: { text: { text: 'Login code: 12345. Keep it.' } },
  });
  const container = renderInPage(<MessageSummary message={message} inChatList />);
  expect(container.querySelector('.Spoiler--concealed')?.textContent).toBe('12345');
});

test('a summary of a message keeps spoilers and removes other formats', async () => {
  const entities: AppMessageEntity[] = [{ type: 'MessageEntityBold', offset: 0, length: 3 }, makeSpoiler(4, 3)];
  const message = makeMessage({ content: { text: { text: 'one two', entities } } });
  const container = renderInPage(<MessageSummary message={message} />);
  // A click on a spoiler in a summary must not open it, so 'two' is still concealed below.
  container.querySelector<HTMLElement>('.Spoiler')!.click();
  await pageUpdated();
  expect(container.querySelector('strong')).toBeNull();
  expect(container.querySelector('.Spoiler--concealed')!.textContent).toBe('two');
});

// In the first row the emoji starts at offset 80, right where the text is cut, so the dots follow
// the letters directly. In the second row the line break at offset 5 lies between the two entities
// and belongs to neither.
test.each<[string, AppFormattedText, string]>([
  [
    'the dots after a shortened text, even before an emoji',
    {
      text: `${'a'.repeat(80)}🙂`,
      entities: [{ type: 'MessageEntityCustomEmoji', offset: 80, length: 2, documentId: '1' }],
    },
    `${'a'.repeat(80)}...`,
  ],
  [
    'a line break between a block of code and the next text',
    { text: 'let a\none', entities: [{ type: 'MessageEntityPre', offset: 0, length: 5 }, makeSpoiler(6, 3)] },
    'let a\none',
  ],
])('a summary of a message shows %s', (_, text, shownText) => {
  const container = renderInPage(<MessageSummary message={makeMessage({ content: { text } })} />);
  expect(container.textContent).toBe(shownText);
});

test('an emoji only fades in the first time, and the one of the system replaces a missing image', async () => {
  // Each call creates a new image of the same emoji.
  const showEmoji = () => show({ text: '😀' }).querySelector('img')!;
  const missing = showEmoji();
  expect(getComputedStyle(missing).opacity).toBe('0');
  // Simulates an image that can't be loaded. The image then becomes visible with a source that
  // contains the emoji as text.
  missing.dispatchEvent(new Event('error'));
  await vi.waitFor(() => expect(getComputedStyle(missing).opacity).toBe('1'));
  expect(decodeURIComponent(missing.src)).toContain('>😀</text>');

  // After one image has loaded, the next one has only its normal classes and doesn't fade in
  // again.
  showEmoji().dispatchEvent(new Event('load'));
  expect(showEmoji().className).toBe('emoji emoji-small');
});

test('links in texts and service messages open chats, send bot commands or show the message', async () => {
  // A private chat has the same id as its user, so '1' and '2' are used for both users and chats.
  const [ann, bob] = [makeUser({ id: '1', firstName: 'Ann' }), makeUser({ id: '2', firstName: 'Bob' })];
  const group = makeChat();
  setGlobal(makeGlobal({ users: [ann, bob], chats: [makeChat({ id: '1' }), makeChat({ id: '2' }), group] }));
  answerCalls();

  const action = {
    type: 'other',
    text: '%action_origin% asked %target_user% about %message% in %action_topic%',
  } as const;
  // Bob comes before Ann here, which would reveal links that are matched to the wrong names.
  const context = {
    message: makeMessage({ id: 8, content: { action } }),
    actionOriginUser: ann,
    targetUsers: [bob, ann],
    targetMessage: makeMessage({ id: 7 }),
    topic: { id: 3, title: 'Travel' } as AppTopic,
  };
  // The translate function returns its key, so the text of the action serves as the template.
  const sentence = renderInPage(<p>{renderActionMessageText((key) => key, context)}</p>);
  expect(sentence.textContent).toBe('Ann asked Bob and Ann about Message 7 in Travel');

  const mention = show(makeText('Ann', { type: 'MessageEntityMentionName', userId: '1' } as EntityData));
  // The topic is plain text, so the sentence has four links: Ann, Bob, Ann and the message. The
  // mention is the fifth.
  const links = [...sentence.querySelectorAll('a'), mention.querySelector('a')!];
  // The open chat is read right after each click, before the next link replaces it.
  const openedIds = links.map((link) => {
    link.click();
    return selectCurrentMessageList(getGlobal())?.chatId;
  });
  expect(openedIds).toEqual(['1', '2', '1', group.id, '1']);

  show(makeText('/help', { type: 'MessageEntityBotCommand' }))
    .querySelector('a')!
    .click();
  // The mention clicked last has opened chat '1', so the command is sent there.
  expect(Object.values(getGlobal().outbox)).toMatchObject([{ chatId: '1', message: { text: '/help' } }]);

  show(makeText('@club', { type: 'MessageEntityMention' }))
    .querySelector('a')!
    .click();
  // The name is looked up without its @ sign.
  await vi.waitFor(() => expect(getCalls('getChatByUsername')).toEqual([['club']]));

  // A text in search results can belong to a chat that is not open.
  for (const [chatId, text] of [
    ['2', makeText('#tips', { type: 'MessageEntityHashtag' })],
    [group.id, makeText('/stop', { type: 'MessageEntityBotCommand' })],
  ] as const) {
    // A different chat is open at this point, so the click has to switch to the chat of the
    // message.
    const page = renderInPage(<MessageText messageOrStory={makeMessage({ chatId, content: { text } })} />);
    page.querySelector('a')!.click();
    expect(selectCurrentMessageList(getGlobal())?.chatId).toBe(chatId);
  }
  // The command goes to the group of its message and not to the chat that was open before.
  expect(Object.values(getGlobal().outbox).at(-1)).toMatchObject({ chatId: group.id, message: { text: '/stop' } });

  const embedded = renderInPage(<p>{renderActionMessageText((key) => key, { ...context, isEmbedded: true })}</p>);
  expect(embedded.querySelector('a')).toBeNull();
});

test('a name in a service message about a voice chat opens the chat without joining the call', () => {
  const ann = makeUser({ id: '1', firstName: 'Ann' });
  setGlobal(makeGlobal({ users: [ann], chats: [makeChat({ id: '1' })] }));
  const join = vi.fn();
  addActionHandler('requestMasterAndJoinGroupCall', join);

  const call = { id: '1', accessHash: '2' };
  const action = { type: 'other', text: '%action_origin% invited you to a voice chat', call } as const;
  const context = { message: makeMessage({ content: { action } }), actionOriginUser: ann };
  const sentence = renderInPage(<p>{renderActionMessageText((key) => key, context)}</p>);
  // This link lies inside the one that joins the call, so its click must not reach the outer link.
  sentence.querySelector<HTMLElement>('.ChatLink')!.click();
  expect(selectCurrentMessageList(getGlobal())?.chatId).toBe('1');
  expect(join).not.toHaveBeenCalled();

  sentence.querySelector<HTMLElement>('.GroupCallLink')!.click();
  // Handlers receive the data of the action as their third argument.
  expect(join.mock.calls[0][2]).toEqual(call);
});

test('a text with very many emoji does not create images', () => {
  // An emoji takes two units, so each bold part holds 5 of them. The limit therefore has to count
  // the whole text: counted by part, the long text would still get images.
  const parts = Array.from(
    { length: 50 },
    (_, index): AppMessageEntity => ({
      type: 'MessageEntityBold',
      offset: index * 20,
      length: 10,
    }),
  );
  // Exactly 200 images show that no emoji is lost or doubled where the text is split. The bold
  // parts after offset 400 lie beyond the end of this text.
  expect(show({ text: '🙂'.repeat(200), entities: parts }).querySelectorAll('img')).toHaveLength(200);
  expect(show({ text: '🙂'.repeat(2000), entities: parts }).querySelector('img')).toBeNull();
});

test('code that can not be highlighted has no colours, and does not affect other code', async () => {
  // This block comes first on the page, so trouble with it could hold up the short one after it.
  const hostile = makeText('$'.repeat(200_000), { type: 'MessageEntityPre', language: 'java' });
  const code = makeText('let a', { type: 'MessageEntityPre', language: 'js' });
  const page = renderInPage(
    <div>
      {renderTextWithEntities(hostile)}
      {renderTextWithEntities(code)}
    </div>,
  );
  await vi.waitFor(() => expect(page.querySelector('.hljs-keyword')?.textContent).toBe('let'));
  // The one coloured block is the short one, so the long row of signs is shown without colours.
  expect(page.querySelectorAll('.hljs')).toHaveLength(1);
});
