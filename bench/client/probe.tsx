/** Functions that measure the client from inside its page. The client doesn't know of them. */

const SCROLL_SPEED = 2000;
const TURN_AFTER_FRAMES = 20;
/** Reading positions takes time itself, so it isn't done in every frame. */
const FRAMES_PER_LOOK = 6;
const A_VIEW_OF_MESSAGES = 10;
const SLIDE_MS = 700;

/**
 * Milliseconds from the navigation until the first rows are visible, and until a chat is visible that was clicked then.
 */
export const start = new Promise<{ firstRows: number; openChat: number }>((resolve) => {
  whenPainted('.chat-list .row a, .chat-list .row [role=button]', (row) => {
    const firstRows = performance.now();
    click(row);
    whenPainted('.MessageList .Message', () => resolve({ firstRows, openChat: performance.now() }));
  });
});

function click(element: Element) {
  for (const type of ['mousedown', 'mouseup', 'click']) {
    element.dispatchEvent(new MouseEvent(type, { bubbles: true, cancelable: true }));
  }
}

const nextPaint = () =>
  new Promise<void>((resolve) => {
    requestAnimationFrame(() => setTimeout(resolve));
  });

function whenPainted(selector: string, run: (element: Element) => void) {
  const element = document.querySelector(selector);
  const isCovered = document.querySelector('.UiLoader > .mask.open');
  if (element && !isCovered) requestAnimationFrame(() => setTimeout(() => run(element)));
  else requestAnimationFrame(() => whenPainted(selector, run));
}

/** Milliseconds from a click on a chat until its messages are visible, and for inserting the same HTML. */
export async function openChatBesideMarkup(row: number) {
  const { list, client } = await openChat(row);
  await new Promise((resolve) => setTimeout(resolve, SLIDE_MS));
  const { parentElement, outerHTML } = list;
  const copy = document.createElement('div');
  copy.style.cssText = 'position: absolute; inset: 0';
  await nextPaint();
  const copiedAt = performance.now();
  copy.innerHTML = outerHTML;
  parentElement!.append(copy);
  await nextPaint();
  const markup = performance.now() - copiedAt;
  copy.remove();
  return { client, markup };
}

export async function openChat(row: number) {
  const before = new Set(document.querySelectorAll('.MessageList'));
  const startedAt = performance.now();
  click(document.querySelectorAll('.chat-list .Chat :is(a, [role=button])')[row]);
  let list: Element | undefined;
  do {
    await nextPaint();
    list = Array.from(document.querySelectorAll('.MessageList')).find((one) => !before.has(one));
  } while (!list || list.querySelectorAll('.Message').length < A_VIEW_OF_MESSAGES);
  return { list, client: performance.now() - startedAt };
}

const countMessages = () => document.querySelectorAll('.MessageList .Message').length;

/** Returns the time at which another message has become visible. */
export async function watchArrival() {
  const count = countMessages();
  do await nextPaint();
  while (countMessages() === count);
  return performance.timeOrigin + performance.now();
}

/**
 * Milliseconds from the next press of Enter until another message is visible. With `isPlain`, a plain element is added
 * in its place.
 */
export function watchEnter(isPlain: boolean) {
  return new Promise<number>((resolve) => {
    const count = countMessages();
    const element = document.createElement('p');
    element.className = 'Message';

    async function follow(event: KeyboardEvent) {
      const startedAt = performance.now();
      if (isPlain) {
        event.preventDefault();
        event.stopImmediatePropagation();
        document.querySelector('.MessageList')!.append(element);
      }
      do await nextPaint();
      while (countMessages() === count);
      resolve(performance.now() - startedAt);
      element.remove();
    }
    window.addEventListener('keydown', follow, { capture: true, once: true });
  });
}

/** Finds the visible one of several elements, such as the lists of all folders. */
export function findShown(selector: string) {
  const elements = Array.from(document.querySelectorAll(selector));
  return elements.find((element) => element.checkVisibility({ visibilityProperty: true }))!;
}

/**
 * Scrolls back and forth. Rows in view may only move as far as the list was scrolled, even when messages arrive.
 * `largestJump` is the largest difference.
 */
export function scroll(listSelector: string, rowSelector: string, direction: 1 | -1, duration: number) {
  const list = findShown(listSelector);
  const { left, top, width, height } = list.getBoundingClientRect();
  // Looks near the lower end of the list, since new messages change the order of the rows at the top.
  const findRow = () => {
    const elements = document.elementsFromPoint(left + width / 2, top + height * 0.9);
    // The list of a forum's topics may cover the chats.
    return elements.find((element) => list.contains(element) && element.closest(rowSelector))?.closest(rowSelector);
  };
  const readTop = (row: Element | null | undefined) => (row?.isConnected ? row.getBoundingClientRect().top : undefined);

  return new Promise<{ slowFrame: number; largestJump: number }>((resolve) => {
    const startedAt = performance.now();
    const pauses: number[] = [];
    let largestJump = 0;
    let speed = direction * SCROLL_SPEED;
    let restingFrames = 0;
    let lastTime = startedAt;
    let row = findRow();
    let expectedTop = readTop(row);

    requestAnimationFrame(function step(time) {
      pauses.push(time - lastTime);
      const { scrollTop } = list;
      list.scrollTop += (speed * (time - lastTime)) / 1000;
      const scrolledBy = list.scrollTop - scrollTop;
      lastTime = time;

      restingFrames = scrolledBy ? 0 : restingFrames + 1;
      if (restingFrames === TURN_AFTER_FRAMES) speed = -speed;

      if (expectedTop !== undefined) expectedTop -= scrolledBy;
      if (pauses.length % FRAMES_PER_LOOK === 0) {
        const newTop = readTop(row);
        if (newTop !== undefined && expectedTop !== undefined) {
          largestJump = Math.max(largestJump, Math.abs(newTop - expectedTop));
        }
        row = findRow();
        expectedTop = readTop(row);
      }

      if (time - startedAt < duration) {
        requestAnimationFrame(step);
      } else {
        pauses.sort((a, b) => a - b);
        resolve({ slowFrame: pauses[Math.floor(pauses.length * 0.99)], largestJump });
      }
    });
  });
}

/** Returns the frame time in milliseconds that 99 of 100 frames don't exceed. */
export function watchFrames(duration: number) {
  return new Promise<number>((resolve) => {
    const pauses: number[] = [];
    const startedAt = performance.now();
    let lastTime = startedAt;
    requestAnimationFrame(function step(time) {
      pauses.push(time - lastTime);
      lastTime = time;
      if (time - startedAt < duration) requestAnimationFrame(step);
      else resolve(pauses.sort((a, b) => a - b)[Math.floor(pauses.length * 0.99)]);
    });
  });
}

/** Types into a field. Returns for each letter the milliseconds until its effect is visible. */
export async function type(fieldSelector: string, text: string, pause: number) {
  const field = document.querySelector<HTMLInputElement>(fieldSelector)!;
  const { set: setValue } = Object.getOwnPropertyDescriptor(HTMLInputElement.prototype, 'value')!;
  const times: number[] = [];
  for (const letter of text) {
    await new Promise((resolve) => setTimeout(resolve, pause));
    await new Promise(requestAnimationFrame);
    const startedAt = performance.now();
    setValue!.call(field, field.value + letter);
    field.dispatchEvent(new InputEvent('input', { data: letter, bubbles: true }));
    await new Promise<void>((resolve) => {
      requestAnimationFrame(() => setTimeout(resolve));
    });
    times.push(performance.now() - startedAt);
  }
  return times;
}

/** Milliseconds for copying a map by id, which happens with every change of the state. */
export function measureCopy(size: number) {
  const ids = Array.from({ length: size }, (_, i) => (i % 2 ? `-100${5_000_000 + i}` : `${200_000_000 + i}`));
  const map = Object.fromEntries(ids.map((id) => [id, { id }]));
  const copies: object[] = [];
  const startedAt = performance.now();
  while (copies.length < 100) copies.push({ ...map });
  return (performance.now() - startedAt) / copies.length;
}
