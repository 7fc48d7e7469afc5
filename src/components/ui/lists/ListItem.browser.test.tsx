/*
 * Mounts one row at a time in a shared container and sends it synthetic mouse and keyboard events,
 * then checks the calls of `onClick`, whether the browser's default action survives, and the
 * context menu. `showRow` renders the row and returns the helpers that fire events on it. Menus
 * are looked up in the whole document, because they are rendered through a portal. The real styles
 * are loaded, since some tests measure what is visible and how high it is.
 */
import '../../../styles/index.scss';
import { afterEach, expect, test, vi } from 'vitest';
import { pageUpdated, resizePage } from '../../../../test/page';
import Vexel, { render } from '../../../framework';
import ListItem, { type ListItemProps } from './ListItem';

const container = document.body.appendChild(document.createElement('div'));
// `ListItem` names `.custom-scroll` as the root selector of its menu, so this container, not the
// page body, is the root for placing it.
container.className = 'custom-scroll';

afterEach(async () => {
  render(undefined, container);
  // Waits for pending steps back in the browser's history, which would disturb the next test.
  await pageUpdated();
});

/**
 * Passing `onClick: undefined` makes a row without an action, while leaving it out connects the
 * returned mock. That is why the code below looks for the key and not for the value.
 */
function showRow(props: ListItemProps) {
  const onClick = vi.fn();
  render(<ListItem {...props} onClick={'onClick' in props ? props.onClick : onClick} />, container);
  const button = container.querySelector<HTMLElement>('.ListItem-button')!;

  function fire(event: Event, target: Element = button) {
    return target.dispatchEvent(event);
  }

  return {
    onClick,
    button,
    // With a mouse the row acts on `mousedown`, so `press` and `click` are separate helpers and
    // `press` alone activates a row.
    press: (init?: MouseEventInit, target?: Element) =>
      fire(new MouseEvent('mousedown', { bubbles: true, cancelable: true, ...init }), target),
    click: (init?: MouseEventInit) => fire(new MouseEvent('click', { bubbles: true, cancelable: true, ...init })),
    pressKey: (key: string) => fire(new KeyboardEvent('keydown', { key, bubbles: true, cancelable: true })),
  };
}

const getMenuText = async () => {
  await pageUpdated();
  return document.querySelector('.ListItem-context-menu')?.textContent;
};

test('a row acts once for each press, by mouse or keyboard', () => {
  const { press, click, pressKey, onClick } = showRow({ clickArg: 7 });
  press();
  click();
  expect(onClick).toHaveBeenCalledExactlyOnceWith(expect.anything(), 7);
  pressKey('Enter');
  expect(onClick).toHaveBeenCalledTimes(2);
});

test('a double click on a row does not press the next one that appears in its place', () => {
  const found = showRow({});
  found.press({ detail: 1 });
  // Unmounting first makes the second row a new component instance, not an update of the first.
  render(undefined, container);
  const listed = showRow({});
  // `detail` is the browser's count of quick successive clicks, so 2 stands for the second half of
  // a double click.
  listed.press({ detail: 2 });
  expect([found.onClick.mock.calls.length, listed.onClick.mock.calls.length]).toEqual([1, 0]);

  listed.press({ detail: 1 });
  listed.press({ detail: 2 });
  expect(listed.onClick).toHaveBeenCalledTimes(2);
});

test('a press with Ctrl leaves the link of a row to the browser', () => {
  const { press, click, onClick } = showRow({ href: 'about:blank' });
  press({ ctrlKey: true });
  expect(onClick).not.toHaveBeenCalled();

  const isLeftToBrowser: boolean[] = [];
  const keepPage = (e: Event) => {
    isLeftToBrowser.push(!e.defaultPrevented);
    // If the browser opened another page in front of this one, all later tests would run slowly.
    e.preventDefault();
  };
  // The listener sits on the window, so it runs after the row's own handlers and sees whether they
  // cancelled the click.
  window.addEventListener('click', keepPage);
  click({ ctrlKey: true });
  click();
  window.removeEventListener('click', keepPage);
  expect(isLeftToBrowser).toEqual([true, false]);
});

test('a press on a control inside a row does not open the link of the row', () => {
  const stop = (event: Event) => event.stopPropagation();
  showRow({ href: '#row', children: <span onClick={stop}>Seeds</span> });
  // The row cancels the click in the capture phase, before the span's handler stops the event. If
  // it waited for the bubbling phase, the link would be followed and the hash would become `#row`.
  container.querySelector('span')!.click();
  expect(window.location.hash).toBe('');
});

test('a row that has only a menu opens it on any press, and its small button does so on every row', async () => {
  const contextActions = [{ title: 'Pin', icon: 'pin' as const }];
  const menuOnly = showRow({ contextActions, onClick: undefined });
  menuOnly.press();
  expect(await getMenuText()).toBe('Pin');
  // Takes the first row and its menu away, so that the text found next comes from the second row.
  render(undefined, container);

  const { press, onClick } = showRow({ contextActions, secondaryIcon: 'more' });
  press({}, container.querySelector('.secondary-icon')!);
  expect(await getMenuText()).toBe('Pin');
  expect(onClick).not.toHaveBeenCalled();
});

test('nothing beside a list covers the menus of its rows', async () => {
  const neighbour = document.body.appendChild(document.createElement('div'));
  neighbour.style.cssText = 'position: fixed; inset: 0; z-index: 1';
  // The z-index makes the container a stacking context below the neighbour. A menu rendered inside
  // it would stay covered, whatever its own z-index.
  container.style.cssText = 'position: relative; z-index: 0';
  showRow({ contextActions: [{ title: 'Pin', icon: 'pin' }], onClick: undefined }).press();
  await pageUpdated();

  const item = document.querySelector('.ListItem-context-menu [role="menuitem"]')!;
  const { x, y } = item.getBoundingClientRect();
  expect(item.contains(document.elementFromPoint(x + 5, y + 5))).toBe(true);
  neighbour.remove();
  container.style.cssText = '';
});

test('a long menu is never higher than the window, and scrolls', async () => {
  await resizePage(740, 340);
  const contextActions = Array.from({ length: 12 }, (_, index) => ({ title: `Entry ${index}`, icon: 'pin' as const }));
  showRow({ contextActions, onClick: undefined }).press();
  await pageUpdated();

  const menu = document.querySelector<HTMLElement>('.ListItem-context-menu > .bubble')!;
  expect(menu.offsetHeight).toBeLessThan(window.innerHeight);
  menu.scrollTo(0, menu.scrollHeight);
  // `scrollTop` stays 0 on an element that cannot scroll, so a positive value proves that the
  // entries overflow inside the menu.
  expect(menu.scrollTop).toBeGreaterThan(0);
});

test('a disabled row does nothing', () => {
  const { press, pressKey, onClick } = showRow({ disabled: true, ripple: true });
  press();
  pressKey('Enter');
  expect(onClick).not.toHaveBeenCalled();
  expect(container.querySelector('.ripple-container')).toBeNull();
});
