/*
 * Checks which layer of key handlers answers a key, and that copying text keeps the selection. In
 * the first two tests the handlers write names to a log that each press empties, so an expected
 * value shows who got that one key and in which order. Attached handlers are shared by the whole
 * module, so both tests release theirs at the end, or they would answer in later tests too.
 */
import { expect, test } from 'vitest';
import { userEvent } from 'vitest/browser';
import { writeTextToClipboard } from './clipboard';
import { attachEscHandler, attachKeyHandlers } from './keyHandlers';

test('the newest layer answers a key unless it passes it on', () => {
  const log: string[] = [];
  const press = (key: string, isComposing = false) => {
    document.body.dispatchEvent(new KeyboardEvent('keydown', { key, isComposing, bubbles: true }));
    return log.splice(0);
  };
  const logOnPage = () => log.push('page');
  // The layers listen on the document in the capture phase and stop the event once one answers, so
  // "page" is logged only for keys that no layer took.
  document.body.addEventListener('keydown', logOnPage);

  const closeViewer = attachKeyHandlers({ onEsc: () => void log.push('viewer'), onLeft: () => void log.push('left') });
  const closeMenu = attachEscHandler(() => void log.push('menu'));
  expect(press('Escape')).toEqual(['menu']);
  expect(press('ArrowLeft')).toEqual(['left']);
  // While an input method is composing, Escape only rejects its suggestion.
  expect(press('Escape', true)).toEqual(['page']);

  const closeTooltip = attachEscHandler(() => {
    log.push('tooltip');
    return false;
  });
  expect(press('Escape')).toEqual(['tooltip', 'menu']);

  closeMenu();
  // A second release must do nothing. If it searched the list again, the missing entry's index of
  // -1 would remove the newest layer, here the tooltip.
  closeMenu();
  expect(press('Escape')).toEqual(['tooltip', 'viewer']);
  closeViewer();
  expect(press('Escape')).toEqual(['tooltip', 'page']);
  closeTooltip();
  document.body.removeEventListener('keydown', logOnPage);
});

test('in an area of the page, its layers get the key before those of other areas', async () => {
  const log: string[] = [];
  const areas = ['list', 'chat'].map((id) => Object.assign(document.createElement('textarea'), { id }));
  document.body.append(...areas);
  const pressAt = async (place: HTMLElement) => {
    place.focus();
    await userEvent.keyboard('{Escape}');
    return log.splice(0).join();
  };
  const passOn = (name: string) => () => {
    log.push(name);
    return false;
  };
  const release = [
    attachEscHandler(passOn('archive'), '#list'),
    attachEscHandler(passOn('chat'), '#chat'),
    attachEscHandler(passOn('menu')),
  ];

  // Newest first, the order is menu, chat, archive. Focus in the list moves only the chat layer to
  // the end, since the menu has no area.
  expect(await pressAt(areas[0])).toBe('menu,archive,chat');
  expect(await pressAt(areas[1])).toBe('menu,chat,archive');
  // Focusing the body doesn't take the focus from a field, so the field gives it up here.
  areas[1].blur();
  expect(await pressAt(document.body)).toBe('menu,chat,archive');
  for (const end of [...release, ...areas.map((area) => () => area.remove())]) end();
});

test('copying keeps what the user has selected', async () => {
  const paragraph = document.body.appendChild(document.createElement('p'));
  paragraph.textContent = 'some text';
  const button = document.body.appendChild(document.createElement('button'));
  button.textContent = 'Copy';

  let copied: string | undefined;
  const handleCopy = () => {
    copied = (document.activeElement as HTMLTextAreaElement).value;
  };
  document.addEventListener('copy', handleCopy);
  button.addEventListener('click', () => {
    // Selected within the click, since pressing the button could clear an earlier selection.
    document.getSelection()!.selectAllChildren(paragraph);
    writeTextToClipboard('a link');
  });
  // Browsers let a page copy only while they handle a real click.
  await userEvent.click(button);

  expect(copied).toBe('a link');
  expect(document.getSelection()!.toString()).toBe('some text');
  expect(document.querySelector('textarea')).toBe(null);
  document.removeEventListener('copy', handleCopy);
  paragraph.remove();
  button.remove();
});
