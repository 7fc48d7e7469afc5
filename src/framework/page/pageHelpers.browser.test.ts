/*
 * Checks with synthetic events what a scroll lock lets through, and with a small drawn image how
 * the average colour is computed.
 */
import { expect, test } from 'vitest';
import { getAverageColor, lockPageScroll, unlockPageScroll } from '../index';

test('a locked page scrolls only where it may', () => {
  document.body.innerHTML = '<div id="list"><input /></div><div class="free"></div><textarea></textarea><p></p>';
  // `dispatchEvent` returns false once a listener has prevented the event, which works only for
  // cancelable events.
  const isAllowed = (selector: string, event: Event) => document.querySelector(selector)!.dispatchEvent(event);
  const wheel = () => new WheelEvent('wheel', { bubbles: true, cancelable: true });
  const press = (key: string) => new KeyboardEvent('keydown', { key, bubbles: true, cancelable: true });

  lockPageScroll(document.getElementById('list')!, '.free');
  expect(['p', '#list', '.free'].map((selector) => isAllowed(selector, wheel()))).toEqual([false, true, true]);
  // A space would scroll the page, but in the textarea it is text.
  expect([isAllowed('p', press('PageDown')), isAllowed('p', press('a')), isAllowed('textarea', press(' '))]).toEqual([
    false,
    true,
    true,
  ]);

  unlockPageScroll();
  expect(isAllowed('p', wheel())).toBe(true);
});

test('the average colour of an image leaves out what is transparent', async () => {
  // Red and blue fill four columns each and the other eight stay transparent. So red is 255 * 4 /
  // 8 = 127.5, rounded to 128; counting all columns would give 64.
  const svg = `<svg xmlns="http://www.w3.org/2000/svg" width="16" height="16">
    <rect width="4" height="16" fill="#f00"/><rect x="4" width="4" height="16" fill="#00f"/></svg>`;
  expect(await getAverageColor(`data:image/svg+xml,${encodeURIComponent(svg)}`)).toEqual({ r: 128, g: 0, b: 128 });
});
