/*
 * Types, formats, pastes, edits and sends in the message input, and checks that its history can be
 * undone and redone without a gap. Two tests cover fixed cases; the third draws random steps from
 * a seed and compares the input with its own earlier states. Before some steps it walks through
 * the whole history, because those steps begin a new one. What the input showed is also compared
 * with the server's messages, with both brought into the same form: the text, then the letters of
 * each format. All tests use one page and one chat.
 */
import { env } from 'node:process';
import { expect, test } from 'vitest';
import { Api, type TlRequest } from '../../localServer/schema';
import { SeededRandom } from '../simulation/simulatedTime';
import { findInput, openChat, waitForFrames } from './chats';
import { signInByLink } from './client';
import { startSharedClient } from './sharedClient';

const client = await startSharedClient();
const ada = await signInByLink(client, '+12025550101');
const { keyboard } = ada;
await openChat(ada, 'Clara Moss');

const UNDO = 'ControlOrMeta+Z';
const REDO = 'ControlOrMeta+Shift+Z';
/**
 * An empty input may still hold a line break. It is read as an empty text, so that two empty
 * states compare as equal.
 */
const EMPTY = /^(<br>|\n)$/;

const read = async () => (await findInput(ada).innerHTML()).replace(EMPTY, '');

async function press(key: string, count = 1) {
  for (let i = 0; i < count; i++) await keyboard.press(key);
}

async function clear() {
  await findInput(ada).click();
  await press('ControlOrMeta+A');
  await press('Delete');
}

async function send(text: string) {
  await keyboard.type(text);
  await press('Enter');
  // Waits until the message is in the chat, since pressing the up arrow later is meant to edit
  // that very message.
  await ada.locator('.Message.own', { hasText: text }).waitFor();
}

test('each format that was added and removed again can be undone', async () => {
  for (const format of ['S', 'P', 'M']) {
    await clear();
    await keyboard.type('under the third stone');
    // Collects three states: plain, formatted, and with the format removed.
    const seen = [await read()];
    await press('Shift+ArrowLeft', 'stone'.length);
    for (let i = 0; i < 2; i++) {
      await press(`ControlOrMeta+${format}`);
      seen.push(await read());
      await press('Shift+ArrowLeft', 'stone '.length);
    }
    // The input is in the third state now, so the first undo has to give the second one and the
    // next undo the first.
    for (const html of [seen[1], seen[0]]) {
      await press(UNDO);
      expect(await read()).toBe(html);
    }
  }
});

test('what was deleted before an edit does not return to the edited message', async () => {
  await clear();
  await send('Meet me at seven');
  await keyboard.type('rude words');
  await clear();
  // In an empty input, the up arrow opens the last message of one's own for editing.
  await press('ArrowUp');
  await expect.poll(read).toBe('Meet me at seven');
  await keyboard.type(' please');
  // More undos than there were edits. The surplus ones must stop at the message's own text and not
  // reach the words that were deleted before.
  await press(UNDO, 4);
  expect(await read()).toBe('Meet me at seven');
  await press('Escape');
  // Leaving the edit empties the input, and this too must not open a way back to older texts.
  await expect.poll(read).toBe('');
  await press(UNDO, 4);
  expect(await read()).toBe('');
});

const STEPS = Number(env.WRITING_STEPS ?? 60);
/**
 * The same seed gives the same steps, so a failed run can be repeated. Both numbers can be set
 * from outside for longer or different runs.
 */
const random = new SeededRandom(Number(env.WRITING_SEED ?? 1));
/**
 * Each pair holds the plain text and the HTML of one paste.
 */
const CONTENTS = [
  ['one', '<b>bold</b> and <i>leaning</i>'],
  ['two lines', 'two<br>lines'],
  ['a link', 'a <a href="https://a.org/">link</a>'],
];

test(`after ${STEPS} random steps, all of them can be undone and redone, and what was seen is sent`, async () => {
  // Code that writes into the input begins the history anew by taking it out of the page for a moment.
  await ada.evaluate(() => {
    new MutationObserver((changes) => {
      const input = document.querySelector('#MiddleColumn [contenteditable="true"]');
      // Typing adds nodes inside the input, and those don't contain it. Only when the input
      // itself, or something around it, is put into the page does a new history begin.
      const isNew = changes.some(({ addedNodes }) => Array.from(addedNodes).some((node) => node.contains(input)));
      if (input && isNew) Object.assign(window, { firstHtml: input.innerHTML });
    }).observe(document, { childList: true, subtree: true });
  });
  const readFirst = async () => String(await ada.evaluate('window.firstHtml')).replace(EMPTY, '');
  const isEditing = () => ada.locator('.ComposerBar', { hasText: 'Edit Message' }).isVisible();
  const readSelected = () => ada.evaluate(() => String(getSelection()).trim());

  async function repeat(key: string) {
    // Some steps only move the caret.
    for (let html = await read(), sameCount = 0; sameCount < 3; ) {
      await press(key);
      const next = await read();
      // Stops after three presses in a row that changed nothing; a press that changes something
      // starts the count at 0 again.
      sameCount = next === html ? sameCount + 1 : 0;
      html = next;
    }
    return read();
  }

  async function checkHistory() {
    // Random undo steps may have left the input in the middle of its history, so it is first
    // brought to the newest state.
    const last = await repeat(REDO);
    expect(await repeat(UNDO), done.join()).toBe(await readFirst());
    // Coming back to the same state shows that undoing everything lost none of the later steps.
    expect(await repeat(REDO), done.join()).toBe(last);
  }

  const steps = {
    type: () => keyboard.type(random.pick(['lamp ', 'room', ' under', 'stone '])),
    breakLine: () => press('Shift+Enter'),
    delete: () => press('Backspace', 1 + random.below(3)),
    select: () => press('Shift+ArrowLeft', 1 + random.below(6)),
    selectAll: () => press('ControlOrMeta+A'),
    move: () => press('ArrowRight'),
    async format() {
      // Without a selection there is nothing to format, so the step does nothing.
      if (await readSelected()) await press(`ControlOrMeta+${random.pick([...'BIUSMP'])}`);
    },
    // The event is made by hand and needs no access to the real clipboard. A browser inserts
    // nothing for such an event, so what appears comes from the client's own handling.
    paste: () =>
      findInput(ada).evaluate((input, [text, html]) => {
        const clipboardData = new DataTransfer();
        clipboardData.setData('text/plain', text);
        clipboardData.setData('text/html', html);
        input.dispatchEvent(new ClipboardEvent('paste', { clipboardData, bubbles: true, cancelable: true }));
      }, random.pick(CONTENTS)),
    undo: () => press(UNDO),
    redo: () => press(REDO),
    async edit() {
      // Clearing the input during an edit would leave the edit open, and the up arrow wouldn't
      // start another one.
      if (await isEditing()) return;
      await clear();
      await press('ArrowUp');
      await ada.locator('.ComposerBar', { hasText: 'Edit Message' }).waitFor();
    },
    async answer() {
      if (!(await read())) await press('ControlOrMeta+ArrowUp');
    },
    async send() {
      // Read before the key is pressed, because sending empties the input.
      const seen = await readSeen();
      if (!seen[0]) return;
      await press('Enter');
      // Looks through all recent messages and not just at the newest, since an edited one keeps
      // its old place.
      await expect.poll(readSent, { message: done.join() }).toContainEqual(seen);
    },
    async changeChat() {
      await openChat(ada, 'Dev Okafor');
      await openChat(ada, 'Clara Moss');
      await findInput(ada).click();
    },
  };

  const done: string[] = [];
  await clear();
  await send('The first one');
  for (let i = 0; i < STEPS; i++) {
    const name = random.pick(Object.keys(steps) as (keyof typeof steps)[]);
    // These steps replace what is in the input and begin a new history, so the old one is checked
    // while it can still be reached.
    const isLast = ['edit', 'send', 'changeChat'].includes(name);
    if (isLast) await checkHistory();
    // Noted before the step runs, so the message of a failure includes the step that caused it.
    done.push(name);
    await steps[name]();
    await waitForFrames(ada);
  }
  await checkHistory();
});

/**
 * Pairs what a format looks like in the input with its type on the server. Both readers go through
 * this list in the same order, which is what makes their results comparable.
 */
const FORMATS = [
  ['b, strong', Api.MessageEntityBold],
  ['i, em', Api.MessageEntityItalic],
  ['u', Api.MessageEntityUnderline],
  ['del, strike', Api.MessageEntityStrike],
  ['code', Api.MessageEntityCode],
  ['.spoiler', Api.MessageEntitySpoiler],
  ['a', Api.MessageEntityTextUrl],
] as const;

/**
 * Blanks at the edge of a format may belong to it on one side and not on the other, so they don't
 * count in the comparison.
 */
const withoutBlanks = (text: string) => text.replace(/[\s\u200B]/g, '');

/** Returns the text of the input, followed by the letters that have each format. */
async function readSeen() {
  const selectors = FORMATS.map(([selector]) => selector);
  // The function runs in the page, where the server's types don't exist, so only the selectors are
  // passed.
  const letters = await findInput(ada).evaluate((input, formats) => {
    const texts: Text[] = [];
    const nodes = document.createTreeWalker(input, NodeFilter.SHOW_TEXT);
    while (nodes.nextNode()) texts.push(nodes.currentNode as Text);
    // Looks at all ancestors of a text, so a letter that is both bold and italic counts for both
    // formats.
    return formats.map((format) =>
      texts.map((text) => (text.parentElement!.closest(format) ? text.data : '')).join(''),
    );
  }, selectors);
  // This text comes from the layout, which turns line breaks in the markup into real ones, as they
  // are in a sent message.
  const text = await findInput(ada).innerText();
  return [
    text
      .replace(/\u200B/g, '')
      .replace(/\u00A0/g, ' ')
      .trim(),
    ...letters.map(withoutBlanks),
  ];
}

/** Returns the same of the latest messages in the chat, as the server has them. */
function readSent() {
  const run = <Request extends TlRequest>(request: Request) =>
    client.messenger.control.runAs({ phone: '+12025550101', request });
  const [user] = run(new Api.contacts.ResolveUsername({ username: 'clara_moss' })).users as Api.User[];
  const peer = new Api.InputPeerUser({ userId: user.id, accessHash: user.accessHash });
  const answer = run(new Api.messages.GetHistory({ peer, limit: 100 }));
  // One form of the answer has no messages, and service messages have no text to compare, so both
  // are left out.
  const messages = 'messages' in answer ? answer.messages.filter((one) => one instanceof Api.Message) : [];
  return messages.map(({ message, entities = [] }) => {
    const letters = FORMATS.map(([, type]) => {
      const formatted = entities.filter((entity) => entity instanceof type);
      // For "bold and leaning", an italic entity with offset 9 and length 7 gives "leaning".
      // Several entities of one type are joined, as the reader of the input joins its texts.
      return formatted.map(({ offset, length }) => message.slice(offset, offset + length)).join('');
    });
    return [message, ...letters.map(withoutBlanks)];
  });
}
