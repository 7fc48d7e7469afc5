/*
 * Runs the theme code against the real stylesheet and checks the computed colours of the page. The
 * tests share the root element and the current theme of the module, so each starts from the light
 * theme that the hooks set and restore. Changes reach the page in queued tasks, which is why the
 * tests wait before they read.
 */
import '../../styles/index.scss';
import { afterEach, beforeAll, expect, test, vi } from 'vitest';
import { pageUpdated } from '../../../test/page';
import { applyPeerColors } from './peerColors';
import { switchTheme } from './theme';
import { extractCurrentThemeParams } from './themeParams';

const root = document.documentElement;
const readRoot = (name: string) => getComputedStyle(root).getPropertyValue(name);

// Uses up the first call, which sets colours at once even if a fade is asked for.
beforeAll(async () => {
  switchTheme('light', true);
  await pageUpdated();
});

afterEach(async () => {
  switchTheme('light', false);
  // The exact class name also shows that the pause of transitions is over, so it can't leak into
  // the next test.
  await vi.waitFor(() => expect(root.className).toBe('theme-light'));
});

test('the first theme is set at once, later ones fade and end with their exact colours', async () => {
  expect(root.className).toBe('theme-light');
  expect(readRoot('--color-primary')).toBe('rgb(51,144,236)');

  // The clock has to be faked before the switch, because the fade notes its start time in that
  // call.
  vi.useFakeTimers({ toFake: ['performance', 'setTimeout', 'clearTimeout'] });
  switchTheme('dark', true);
  await pageUpdated();
  expect(root.className).toBe('no-animations theme-dark');
  // The fake clock stands still so far, so the fade hasn't reached its final colour.
  expect(readRoot('--color-background')).not.toBe('rgb(33,33,33)');

  // With fake timers, waitFor moves the clock forward at each check, which drives both the fade
  // and the end of the pause.
  await vi.waitFor(() => expect(readRoot('--color-background')).toBe('rgb(33,33,33)'));
  expect(readRoot('--color-code-bg')).toBe('rgb(0,0,0,0.502)');
  expect(readRoot('--color-text-rgb')).toBe('255,255,255');
  await vi.waitFor(() => expect(root.className).toBe('theme-dark'));
  vi.useRealTimers();
});

test('the last of two quick changes is used', async () => {
  switchTheme('dark', true);
  switchTheme('light', true);
  await pageUpdated();
  await vi.waitFor(() => expect(root.className).toBe('theme-light'));
  expect(readRoot('--color-background')).toBe('rgb(255,255,255)');
});

test('a dark component keeps its colours in the light theme', () => {
  const component = document.body.appendChild(document.createElement('div'));
  component.className = 'component-theme-dark';
  const style = getComputedStyle(component);
  // The browser normalises color and adds spaces, while custom properties keep their text as
  // written.
  expect([style.color, style.getPropertyValue('--color-background'), style.getPropertyValue('--color-error')]).toEqual([
    'rgb(255, 255, 255)',
    'rgb(33,33,33)',
    '#ff7b72',
  ]);
  component.remove();
});

test('web apps get every colour as hexadecimal digits', () => {
  const params = extractCurrentThemeParams();
  // Colours that can't be read are left out, so the full count shows that each one was found.
  expect(Object.keys(params)).toHaveLength(13);
  expect(params).toMatchObject({
    bg_color: '#ffffff',
    button_color: '#3390ec',
    button_text_color: '#ffffff',
    destructive_text_color: '#d32f2f',
  });
});

test('peers have colours of their own in each theme', async () => {
  const bar = document.body.appendChild(document.createElement('div'));
  const readBar = (name: string) => getComputedStyle(bar).getPropertyValue(name);

  // Peer 7 has its own dark colour and two stripes, peer 8 has one colour for both themes.
  applyPeerColors({ 7: { colors: ['#111111', '#222222'], darkColors: ['#eeeeee'] }, 8: { colors: ['#333333'] } });
  bar.className = 'peer-color-7';
  await pageUpdated();
  expect(readBar('--accent-color')).toBe('#111111');
  expect(readBar('--bar-gradient')).toBe(
    'repeating-linear-gradient(-45deg, #111111 0px, #111111 5px, #222222 5px, #222222 10px)',
  );

  switchTheme('dark', false);
  await pageUpdated();
  expect(readBar('--accent-background-color')).toBe('#eeeeee1a');

  // The new set has no dark colours. The page is still dark, so this fails if the old dark value
  // survives.
  applyPeerColors({ 7: { colors: ['#444444'] } });
  await pageUpdated();
  expect(readBar('--accent-color')).toBe('#444444');
  bar.className = 'peer-color-0';
  expect(readBar('--accent-color')).toBe('#e17076');
  bar.remove();
});
