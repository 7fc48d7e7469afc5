/*
 * Renders single messages in a real page and checks what users notice: where presses lead, what
 * can be focused, what screen readers get and how large things are. Most tests follow one pattern.
 * They put a message into a fresh global state with show, act on the elements or the state, and
 * then compare the page or the state of the tab. Changes to the state reach the page later, so
 * tests that look at the page afterwards wait for pageUpdated first.
 */
import '../../../styles/index.scss';
import { beforeAll, expect, test, vi } from 'vitest';
import { makeListContext } from '../../../../test/listContext';
import { makeChat, makeGlobal, makeMessage, makeSticker, makeTab, makeUser } from '../../../../test/makers';
import { pageUpdated, renderInPage } from '../../../../test/page';
import { setUpTexts } from '../../../../test/texts';
import Vexel from '../../../framework';
import { getActions, getGlobal, setGlobal } from '../../../global';
import '../../../actions/chats';
import '../../../actions/messages/focus';
import '../../../actions/messages';
import '../../../actions/ui/confetti';
import '../../../actions/ui/toastsAndDialogs';
import { addMessageTranslations, updateChatEntry, updateRequestedChatTranslation } from '../../../global/reducers';
import { selectChosenReplyInfo, selectTabRecord } from '../../../global/selectors';
import type { AppMessage, AppMessageAction } from '../../../shared/types';
import type { MessageAlbum } from '../messageList/groupMessages';
import { type ListContext, selectListChat } from '../messageList/listContext';
import ActionMessage from './content/action/ActionMessage';
import Message from './Message';
import '../../main/bundles';

const GROUP_ID = '-1001000000001';
/**
 * The user isn't a member of this chat. It exists so that a quote can point to a message out of
 * reach.
 */
const CLOSED_ID = '-1001000000002';

// The tests compare whole phrases, so the texts have to be there before the first one renders.
beforeAll(() => setUpTexts(false));

/**
 * The message stands alone in its group, with a picture and a name, so that tests can press the
 * name.
 */
const entryProps = {
  appearanceOrder: 0,
  isJustAdded: false,
  isLastInList: false,
  withAvatar: true,
  withSenderName: true,
  isFirstInGroup: true,
  isLastInGroup: true,
  isFirstInDocumentGroup: false,
  isLastInDocumentGroup: false,
};

/**
 * Replaces the whole global state on each call, so a test can call it several times without
 * leftovers in the state. The fields are merged into message 9 from user 2, and the context
 * overrides single values of the list. Returns the list's element, in which the tests look for
 * everything else.
 */
function show(fields: Partial<AppMessage>, context: Partial<ListContext> = {}, album?: MessageAlbum) {
  const message = makeMessage({ id: 9, chatId: GROUP_ID, senderId: '2', ...fields });
  const global = makeGlobal({
    users: ['1', '2'].map((id) => makeUser({ id })),
    chats: [makeChat({ id: GROUP_ID }), makeChat({ id: CLOSED_ID, isNotJoined: true })],
    currentUserId: '1',
  });
  // Exactly one list is open. If a test later finds another chat ID or a second list, a press has
  // opened something. The thread ID -1 is the one that tests use to look up the chosen reply.
  const tab = makeTab({ messageLists: [{ chatId: GROUP_ID, threadId: -1, type: 'thread' }] });
  // Message 5 is there to be quoted. Other IDs, such as 4, stand for messages that aren't loaded.
  const byId = { 5: makeMessage({ id: 5, chatId: GROUP_ID }), 9: message };
  setGlobal({
    ...global,
    byTabId: { [tab.id]: tab },
    messages: { ...global.messages, byChatId: { [GROUP_ID]: { byId, threadsById: {} } } },
  });

  const list = makeListContext({ ...selectListChat(getGlobal(), GROUP_ID), ...context });
  // Messages with an action have a component of their own, and both accept the same props.
  const Entry = message.content.action ? ActionMessage : Message;
  return renderInPage(
    <div className="MessageList" style="width: 344px">
      <Entry {...entryProps} message={message} list={list} album={album} />
    </div>,
  ).querySelector<HTMLElement>('.MessageList')!;
}

/**
 * Imitates a press with both events, since handlers may listen to either, and lets them bubble up
 * to the list. The result is read from the state right away, without waiting for the page, so it
 * shows only what the handlers changed synchronously. A missing toast or focus gives undefined.
 */
function press(list: HTMLElement, selector: string) {
  const element = list.querySelector(selector)!;
  for (const type of ['mousedown', 'click']) {
    element.dispatchEvent(new MouseEvent(type, { bubbles: true, cancelable: true }));
  }
  const { notifications, focusedMessage, messageLists } = selectTabRecord(getGlobal());
  return {
    toast: notifications.at(-1)?.message,
    focusedId: focusedMessage?.messageId,
    chatId: messageLists.at(-1)?.chatId,
  };
}

test('reactions to a service message are marked as unread, too', async () => {
  const action: AppMessageAction = { text: 'ActionPinnedNoText', type: 'other' };
  const list = show({ content: { action } });
  // The selector contains the ID, so marks of other messages wouldn't count.
  const countMarks = () => list.querySelectorAll('[data-unread-reaction-message-id="9"]').length;
  expect(countMarks()).toBe(0);
  // The message is already on the page here. The test covers the update, not just the first
  // rendering.
  setGlobal(updateChatEntry(getGlobal(), GROUP_ID, { unreadReactions: [9] }));
  await pageUpdated();
  expect(countMarks()).toBe(1);
});

test('a reaction to any photo of an album is marked as unread', () => {
  const photo: AppMessage['content']['photo'] = { id: '1', sizes: [{ type: 'x', width: 800, height: 600 }] };
  const reaction = { emoticon: '👍' };
  const reactions = {
    results: [{ reaction, count: 1 }],
    recentReactions: [{ peerId: '2', reaction, addedDate: 0, isUnread: true }],
  };
  // The same fields go to both photos and to the message that show stores, so the reaction is the
  // only thing that differs.
  const fields = { isOutgoing: true, content: { photo } };
  const [first, second] = [9, 10].map((id) => makeMessage({ id, chatId: GROUP_ID, ...fields }));
  // The reaction belongs to the second photo, while the first is the main message. The mark must
  // therefore name 10 and not 9.
  const album = { albumId: '1', messages: [first, { ...second, reactions }], mainMessage: first };
  const marks = show(fields, {}, album).querySelectorAll<HTMLElement>('[data-unread-reaction-message-id]');
  expect(Array.from(marks, ({ dataset }) => dataset.unreadReactionMessageId)).toEqual(['10']);
});

test.each<[string, Partial<AppMessage>, string, object]>([
  ['a press on the name of the sender opens their chat', {}, '.message-title-name', { chatId: '2' }],
  [
    'a press on the name of a person who hides their account tells so',
    { forwardInfo: { date: 0, isChannelPost: false, hiddenUserName: 'Nobody' } },
    '.message-title-name',
    { toast: 'This person has hidden their account', chatId: GROUP_ID },
  ],
  [
    'a press on the quote leads to the answered message',
    { replyInfo: { type: 'message', replyToMsgId: 5 } },
    '.EmbeddedMessage',
    { focusedId: 5 },
  ],
  [
    'a press on the quote of a message in a private chat tells so',
    { replyInfo: { type: 'message', replyToMsgId: 5, replyToPeerId: CLOSED_ID } },
    '.EmbeddedMessage',
    { toast: expect.stringContaining('private'), focusedId: undefined, chatId: GROUP_ID },
  ],
])('%s', (_, fields, selector, expected) => {
  // Only the listed keys are compared. Rows with the ID of the group check that the press hasn't
  // opened another chat, and an undefined focusedId checks that no message was focused.
  expect(press(show(fields), selector)).toMatchObject(expected);
});

test('a double click beside the text answers a message, but not one on its buttons', () => {
  const list = show({ inlineButtons: [[{ type: 'command', text: 'Book' }]] });
  // Read anew each time, because the state is replaced when a reply is chosen.
  const getAnswered = () => selectChosenReplyInfo(getGlobal(), GROUP_ID, -1)?.replyToMsgId;
  const doubleClick = (selector: string) =>
    list.querySelector(selector)!.dispatchEvent(new MouseEvent('dblclick', { bubbles: true }));
  // The button comes first, while nothing is chosen yet. In the reverse order, the answer to
  // message 9 would already be there, and the check for undefined would fail.
  doubleClick('.InlineButtons button');
  expect(getAnswered()).toBeUndefined();
  doubleClick('.Message');
  expect(getAnswered()).toBe(9);
});

test('the Tab key stops at the name of the sender, but not at their picture', () => {
  const stops = show({}).querySelectorAll('[tabindex="0"]');
  // Compares the whole list, so an additional stop would fail the test just like a missing one.
  expect(Array.from(stops, ({ ariaLabel, textContent }) => ariaLabel ?? textContent)).toEqual(['User 2']);
});

test('selecting the text of a name or a contact opens no chat', () => {
  // The contact has the ID of a user who exists in the state, so there is a chat that a press
  // could open.
  const contact = { firstName: 'Ada', lastName: '', phoneNumber: '447700900001', userId: '2' };
  const list = show({ content: { contact } });
  for (const selector of ['.message-title-name', '.Contact']) {
    // Marks the text first, as someone would who wants to copy it. The press that follows must
    // leave the current chat as it is.
    getSelection()!.selectAllChildren(list.querySelector(selector)!);
    expect(press(list, selector).chatId).toBe(GROUP_ID);
  }
});

test('in a translated chat, quotes are translated, and the translation icon opens the list of languages', async () => {
  const list = show({ replyInfo: { type: 'message', replyToMsgId: 5 } });
  // The texts belong to the IDs by position: the first is for message 5, the quoted one, and the
  // second for message 9.
  const texts = ['Piąta', 'Dziewiąta'].map((text) => ({ text }));
  const translated = addMessageTranslations(getGlobal(), GROUP_ID, [5, 9], 'pl', texts);
  // Storing the translations isn't enough: the chat must also be set to the language, or the
  // original texts would stay.
  setGlobal(updateRequestedChatTranslation(translated, GROUP_ID, 'pl'));
  await pageUpdated();
  expect(list.querySelector('.EmbeddedMessage')!.textContent).toContain('Piąta');

  press(list, '.message-translated');
  const { chatLanguageModal } = selectTabRecord(getGlobal());
  expect(chatLanguageModal).toEqual({ chatId: GROUP_ID, activeLanguage: 'pl' });
});

test.each(['ltr', 'rtl'])('a long word stays in its bubble, and the bubble at its side (%s)', async (dir) => {
  document.documentElement.dir = dir;
  // 21 letters, repeated 9 times, give 189 letters without a space, far more than fit into a list
  // 344px wide.
  const content = { text: { text: 'Donaudampfschifffahrt'.repeat(9) } };
  const isOnSide = (isOutgoing: boolean) => {
    const list = show({ isOutgoing, senderId: isOutgoing ? '1' : '2', content });
    // The range measures the text itself. The box of its element could have the right size while
    // the letters stick out of it.
    const text = document.createRange();
    text.selectNodeContents(list.querySelector('.text-content')!);
    const [inner, bubble, outer] = [text, list.querySelector('.message-content')!, list].map((element) =>
      element.getBoundingClientRect(),
    );
    // From left to right, the edges must be in the order list, bubble, text, text, bubble, list.
    // One pixel of tolerance is allowed between bubble and list, but none for the text.
    expect(outer.left < bubble.left + 1 && bubble.left < inner.left).toBe(true);
    expect(inner.right < bubble.right && bubble.right < outer.right + 1).toBe(true);
    // Outgoing bubbles end exactly at the right edge, and incoming ones leave a gap there. Both
    // directions of writing expect the same, so the sides don't swap in right-to-left languages.
    return isOutgoing ? bubble.right === outer.right : bubble.right < outer.right;
  };

  try {
    expect([isOnSide(true), isOnSide(false)]).toEqual([true, true]);
  } finally {
    // The direction belongs to the whole document, so it is reset even after a failure, or later
    // tests would run with it.
    document.documentElement.dir = 'ltr';
  }
});

test('screen readers only read the text of a spoiler when it has been revealed', async () => {
  // "It was " has 7 characters, so offset 7 and length 3 cover exactly "Ivo". The exclamation mark
  // stays outside and is read in both states.
  const list = show({
    content: { text: { text: 'It was Ivo!', entities: [{ type: 'MessageEntitySpoiler', offset: 7, length: 3 }] } },
  });
  const entry = list.querySelector('[role="article"]')!;
  expect(entry.ariaLabel).toContain('It was Spoiler!');

  // The press reveals the spoiler, and the label of the same element has to follow after the
  // update.
  press(list, '.Spoiler');
  await pageUpdated();
  expect(entry.ariaLabel).toContain('It was Ivo!');
});

test('text of a protected chat can be selected, but not copied', () => {
  const list = show({ isProtected: true });
  // The event must be cancelable, or defaultPrevented would stay false even if a handler prevented
  // it.
  const event = new ClipboardEvent('copy', { bubbles: true, cancelable: true });
  list.querySelector('.text-content')!.dispatchEvent(event);
  expect(event.defaultPrevented).toBe(true);
  // Copying mustn't be stopped by making the text unselectable, which would also pass the check
  // above.
  expect(getComputedStyle(list.querySelector('.text-content')!).userSelect).not.toBe('none');
});

test('during a selection, a click anywhere in a message selects it, and its controls can not be focused', async () => {
  const list = show({ replyInfo: { type: 'message', replyToMsgId: 5 } });
  const reply = list.querySelector<HTMLElement>('.EmbeddedMessage')!;
  // Shows that the quote can normally take the focus. Without this, the check during the selection
  // would prove little.
  reply.focus();
  expect(document.activeElement).toBe(reply);
  getActions().enterMessageSelectMode();
  await pageUpdated();
  // Tries again after the mode has changed. The focus must end up on the body, so the quote has
  // neither kept it nor got it back.
  reply.focus();
  expect(document.activeElement).toBe(document.body);

  const { left, top } = list.querySelector('.message-title-name')!.getBoundingClientRect();
  // Clicks whatever lies on top at this point, as a real pointer would, instead of the name
  // itself. During a selection, something else may cover it.
  document.elementFromPoint(left + 5, top + 5)!.dispatchEvent(new MouseEvent('click', { bubbles: true }));
  await pageUpdated();
  const { selectedMessages, messageLists } = selectTabRecord(getGlobal());
  // Message 9 is selected and there is still one list, so the click hasn't opened the chat of the
  // sender.
  expect([selectedMessages?.messageIds, messageLists.length]).toEqual([[9], 1]);
  expect(list.querySelector('[role="checkbox"]')!.getAttribute('aria-checked')).toBe('true');
});

test('service messages describe the event, and that of a new topic is invisible inside the topic', () => {
  const pin: AppMessageAction = {
    type: 'other',
    text: 'Chat.Service.Group.UpdatedPinnedMessage1',
    translationValues: ['%action_origin%', '%message%'],
  };
  // The quoted text in the sentence comes from the message that is answered, so the action needs
  // this reply to message 5.
  const replyInfo = { type: 'message', replyToMsgId: 5 } as const;
  expect(show({ content: { action: pin }, replyInfo }).textContent).toBe('User 2 pinned "Message 5"');

  const creation = { type: 'topicCreate', text: 'TopicWasCreatedAction' } as const;
  expect(show({ content: { action: creation } }).offsetHeight).toBeGreaterThan(0);
  // A thread ID of 9 equals the ID of the message, so the list is the very topic that this message
  // has created. Elsewhere it must take up space.
  expect(show({ content: { action: creation } }, { threadId: 9 }).offsetHeight).toBe(0);
});

test('messages of a topic do not quote its first message, even if that is not loaded', () => {
  const topic = { type: 'message', isForumTopic: true } as const;
  const countQuotes = (replyToMsgId: number, replyToTopId?: number) =>
    show({ replyInfo: { ...topic, replyToMsgId, replyToTopId } }).querySelectorAll('.EmbeddedMessage').length;
  // Message 4 isn't loaded. It is the first message of the topic, either because no top ID is
  // given or because both IDs are equal, so no quote appears. An answer to 5 in the same topic has
  // one.
  expect([countQuotes(4), countQuotes(4, 4), countQuotes(5, 4)]).toEqual([0, 0, 1]);
});

// The message has ID 9. If the first unread ID is 9, it counts as new; without an unread ID, it
// has been seen.
test.each([
  ['new', 9, true],
  ['known', undefined, false],
])('a gift shows confetti only if the user has not seen it before (%s)', async (_, firstUnreadId, isCelebrated) => {
  const action: AppMessageAction = {
    text: 'ActionGiftInbound',
    type: 'other',
    months: 3,
    amount: 1,
    currency: 'USD',
  };
  show(
    { content: { action } },
    {
      memoFirstUnreadIdRef: { current: firstUnreadId },
      // Stands in for the observer of the list: it reports the target as visible at once, so the
      // test needn't scroll, and returns an empty function for the cleanup.
      observeIntersectionForPlaying: (target, onChange) => {
        onChange?.({ target, isIntersecting: true } as unknown as IntersectionObserverEntry, []);
        return () => {};
      },
    },
  );
  await pageUpdated();
  expect(Boolean(selectTabRecord(getGlobal()).confetti)).toBe(isCelebrated);
});

test.each<[string, AppMessage['content']]>([
  ['a giveaway', { giveaway: { quantity: 5, months: 3, untilDate: 0, channelIds: [] } }],
  [
    'the winners of a giveaway',
    {
      giveawayResults: {
        launchMessageId: 1,
        channelId: GROUP_ID,
        winnersCount: 1,
        winnerIds: [],
        unclaimedCount: 0,
        months: 3,
        untilDate: 0,
      },
    },
  ],
  ['a gift', { action: { text: 'ActionGiftInbound', type: 'other', months: 3 } }],
])('%s: the height stays the same when the picture has loaded', async (_, content) => {
  const list = show({ content });
  // Measured while the state holds no gift stickers yet, so this is the height with the place for
  // the picture still empty.
  const height = list.offsetHeight;
  const gifts = { id: '1', accessHash: '', title: '', shortName: '', count: 1, stickers: [makeSticker()] };
  // Only now is there a sticker to show, which makes the picture appear in a message that is
  // already rendered.
  setGlobal({ ...getGlobal(), premiumGifts: gifts });
  // Waits until the sticker really takes up space. Comparing earlier could pass without any
  // picture.
  await vi.waitFor(() => expect(list.querySelector<HTMLElement>('.AnimatedSticker')?.offsetHeight).toBeGreaterThan(0));
  expect(list.offsetHeight).toBe(height);
});
