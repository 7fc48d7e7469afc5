/*
 * Mounts menus in a real browser page and checks which of them close, where the focus goes and
 * which presses get through. Each test renders through `show` into one shared container, sends
 * dispatched events or real input, and reads callbacks, attributes and the focus. State that
 * depends on a new render is read only after `pageUpdated`.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { userEvent } from 'vitest/browser';
import { pageUpdated } from '../../../../test/page';
import Vexel, { render, type VexelNode } from '../../../framework';
import DropdownMenu from './DropdownMenu';
import Menu from './Menu';
import MenuItem from './MenuItem';

const container = document.body.appendChild(document.createElement('div'));
const portals = document.getElementById('portals')!;

// The portal test takes this element out of the document. `appendChild` puts it back, and merely
// moves it if it is still there.
beforeEach(() => document.body.appendChild(portals));
afterEach(async () => {
  // This also runs after a failed test, so fake timers don't leak into the next one.
  vi.useRealTimers();
  render(undefined, container);
  // Waits for pending steps back in the browser's history, which would disturb the next test.
  await pageUpdated();
});

/**
 * Every call renders into the same container, so a second call can change the props of a menu that
 * is already mounted.
 */
async function show(node: VexelNode) {
  render(<div>{node}</div>, container);
  await pageUpdated();
}

/**
 * A dispatched key runs the page's handlers but not the browser's own action. Tests that need the
 * browser to move the focus use `userEvent` instead.
 */
function pressKey(target: Element | null, key: string) {
  target!.dispatchEvent(new KeyboardEvent('keydown', { key, bubbles: true, cancelable: true }));
}

/**
 * `detail` is the browser's click count: 2 stands for the second press of a double click.
 */
function pressMouse(target: Element | null, detail = 1) {
  target!.dispatchEvent(new MouseEvent('mousedown', { detail, bubbles: true, cancelable: true }));
}

/**
 * Searches the whole document, since a menu in the portal lies outside of `container`. Despite the
 * `!`, the result is undefined if no item has exactly this text.
 */
const findItem = (text: string) =>
  Array.from(document.querySelectorAll<HTMLElement>('.MenuItem')).find((item) => item.textContent === text)!;

test('Escape closes only the menu that opened last', async () => {
  const closeFirst = vi.fn();
  const closeSecond = vi.fn();
  await show(<Menu isOpen onClose={closeFirst} />);
  // The second menu comes with a later render, so its key handlers are attached last and must get
  // Escape alone.
  await show([<Menu isOpen onClose={closeFirst} />, <Menu isOpen onClose={closeSecond} />]);

  pressKey(document.body, 'Escape');
  expect([closeFirst.mock.calls.length, closeSecond.mock.calls.length]).toEqual([0, 1]);
});

test('a chosen item acts once and closes the menu, and a disabled one leaves the menu open', async () => {
  const onClose = vi.fn();
  const onClick = vi.fn();
  const onDisabledClick = vi.fn();
  await show(
    <Menu isOpen autoClose onClose={onClose}>
      <MenuItem clickArg="copy" onClick={onClick}>
        Copy
      </MenuItem>
      <MenuItem disabled onClick={onDisabledClick}>
        Pin
      </MenuItem>
    </Menu>,
  );

  // A click that reached the bubble would close the menu because of `autoClose`, so the item has
  // to cancel it.
  findItem('Pin').click();
  pressKey(findItem('Pin'), 'Enter');
  expect(onDisabledClick).not.toHaveBeenCalled();
  expect(onClose).not.toHaveBeenCalled();

  // No click is involved here. The item acts on the key itself, and the same event then bubbles to
  // the menu, whose arrow key handling was given `close`.
  pressKey(findItem('Copy'), 'Enter');
  expect(onClick).toHaveBeenCalledExactlyOnceWith(expect.anything(), 'copy');
  expect(onClose).toHaveBeenCalledOnce();
});

test('a right click beside a menu closes it and opens no other', async () => {
  const onClose = vi.fn();
  await show(<Menu isOpen onClose={onClose} />);
  const backdrop = container.querySelector('.backdrop')!;
  backdrop.dispatchEvent(new MouseEvent('mousedown', { button: 2, bubbles: true, cancelable: true }));
  expect(onClose).toHaveBeenCalledOnce();
  // `isOpen` is still true, so the backdrop is still there. `dispatchEvent` returns false if a
  // handler has prevented the default action.
  expect(backdrop.dispatchEvent(new MouseEvent('contextmenu', { bubbles: true, cancelable: true }))).toBe(false);
});

test('links to other sites open in a window of their own', async () => {
  await show(
    <Menu isOpen>
      <MenuItem href="https://elsewhere.example/">Elsewhere</MenuItem>
      <MenuItem href={`${window.location.origin}/#1`}>Here</MenuItem>
    </Menu>,
  );
  expect((findItem('Elsewhere') as HTMLAnchorElement).target).toBe('_blank');
  expect((findItem('Here') as HTMLAnchorElement).target).toBe('_self');
});

test('a menu in the portal keeps its items while it closes, and does not appear without the portal', async () => {
  const onCloseAnimationEnd = vi.fn();
  // Without `text` the menu gets no items, like a parent that drops its content at the moment it
  // closes the menu.
  const renderMenu = (isOpen: boolean, text?: string) => (
    <Menu isOpen={isOpen} withPortal onCloseAnimationEnd={onCloseAnimationEnd}>
      {text && <MenuItem>{text}</MenuItem>}
    </Menu>
  );

  await show(renderMenu(true, 'Old'));
  expect(portals.querySelector('.bubble')!.className).toContain('open');

  vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout'] });
  await show(renderMenu(false));
  expect(portals.querySelector('.bubble')!.className).toContain('closing');
  // The closing render passed no children, so this text can only come from the content kept from
  // the open state.
  expect(portals.textContent).toBe('Old');

  // With fake timers, `vi.waitFor` advances them at each check, so pending timeouts do fire.
  await vi.waitFor(() => expect(onCloseAnimationEnd).toHaveBeenCalledOnce());
  await show(undefined);
  expect(portals.childElementCount).toBe(0);

  portals.remove();
  await show(renderMenu(true, 'Lost'));
  expect(findItem('Lost')).toBeUndefined();
});

test('the button of a menu opens and closes it, and the keyboard walks through its items', async () => {
  const onOpen = vi.fn();
  const onClose = vi.fn();
  await show(
    <div>
      <DropdownMenu onOpen={onOpen} onClose={onClose}>
        <MenuItem>First</MenuItem>
        <hr />
        <MenuItem>Second</MenuItem>
        <MenuItem>Third</MenuItem>
        <MenuItem>Settings</MenuItem>
      </DropdownMenu>
      <input />
    </div>,
  );
  const trigger = container.querySelector<HTMLElement>('button')!;
  const isOpen = () => trigger.getAttribute('aria-expanded') === 'true';

  pressMouse(trigger);
  await pageUpdated();
  expect(isOpen()).toBe(true);
  pressMouse(trigger);
  await pageUpdated();
  expect(isOpen()).toBe(false);
  expect([onOpen.mock.calls.length, onClose.mock.calls.length]).toEqual([1, 1]);

  // From here on the menu is opened by key, and the arrow key pressed on the button leads to the
  // first item.
  pressKey(trigger, 'Enter');
  await pageUpdated();
  pressKey(trigger, 'ArrowDown');
  expect(document.activeElement?.textContent).toBe('First');
  // The `hr` doesn't match `MENU_ITEM_SELECTOR`, so the arrow passes over it.
  pressKey(document.activeElement, 'ArrowDown');
  expect(document.activeElement?.textContent).toBe('Second');
  // The search starts after the focused item and wraps around. From Second, "s" skips Third and
  // finds Settings; from Settings, it begins again at First and finds Second.
  for (const [key, text] of [
    ['s', 'Settings'],
    ['s', 'Second'],
    ['End', 'Settings'],
    ['Home', 'First'],
  ]) {
    await userEvent.keyboard(`{${key}}`);
    expect(document.activeElement?.textContent).toBe(text);
  }

  // This takes a real Tab: the bubble is inert while the browser moves the focus, which therefore
  // skips the other items and lands in the field after the menu.
  await userEvent.keyboard('{Tab}');
  await pageUpdated();
  expect(isOpen()).toBe(false);
  expect(document.activeElement?.tagName).toBe('INPUT');
});

test('the second press of a double click neither closes the opened menu nor reaches the page below', async () => {
  const onPressBelow = vi.fn();
  await show([
    <button type="button" onMouseDown={onPressBelow}>
      Below
    </button>,
    <DropdownMenu>
      <MenuItem onClick={() => {}}>Copy</MenuItem>
    </DropdownMenu>,
  ]);
  // The button below comes first in the container, so the plain selector finds it and not the
  // trigger.
  const below = container.querySelector('button')!;
  const trigger = container.querySelector('[aria-expanded]')!;
  const isOpen = () => trigger.getAttribute('aria-expanded') === 'true';

  pressMouse(trigger);
  await pageUpdated();
  // The open menu's backdrop now covers the page, so the second press of a double click on the
  // trigger lands there.
  pressMouse(container.querySelector('.backdrop'), 2);
  await pageUpdated();
  expect(isOpen()).toBe(true);

  pressMouse(findItem('Copy'));
  findItem('Copy').click();
  await pageUpdated();
  expect(isOpen()).toBe(false);
  // The click on the item has closed the menu, so the second press of that double click hits what
  // was beneath it.
  pressMouse(below, 2);
  expect(onPressBelow).not.toHaveBeenCalled();

  // After a press has closed the menu, the next one acts on the content below.
  pressMouse(trigger);
  await pageUpdated();
  pressMouse(container.querySelector('.backdrop'));
  await pageUpdated();
  expect(isOpen()).toBe(false);
  // The same kind of press was swallowed above. It counts here because a press on the backdrop
  // closed the menu, not a click on an item.
  pressMouse(below, 2);
  expect(onPressBelow).toHaveBeenCalledOnce();
});

test('a menu receives the keys even if a page in a frame had the focus', async () => {
  const onClose = vi.fn();
  await show(<iframe title="Shop" src="data:text/html,A shop" />);
  // While a frame has the focus, keys go to its document and no handler of this page sees them.
  document.querySelector('iframe')!.focus();
  await show([
    <iframe title="Shop" src="data:text/html,A shop" />,
    <Menu isOpen onClose={onClose}>
      <MenuItem>Reload</MenuItem>
    </Menu>,
  ]);
  // A dispatched event would reach its target wherever the focus is. Only real input shows that
  // the focus has left the frame.
  await userEvent.keyboard('{Escape}');
  expect(onClose).toHaveBeenCalledOnce();
});
