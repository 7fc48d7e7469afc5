import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { makeGlobal } from '../../../../test/makers';
import { getActions, getGlobal, setGlobal } from '../../../global';
import { selectTabRecord } from '../../../global/selectors';
import type { GlobalState } from '../../../global/types';
import './links';

const open = vi.fn();

beforeEach(() => {
  vi.stubGlobal('window', { open });
  open.mockClear();
  const appConfig = { autologinDomains: ['mine.example'], urlAuthDomains: [] as string[] } as GlobalState['appConfig'];
  setGlobal(makeGlobal({ appConfig, config: { expiresAt: 0, maxGroupSize: 1, autologinToken: 'a&b' } }));
});
afterEach(() => void vi.unstubAllGlobals());

test.each([
  [
    'a site where the account is known, never in the clear',
    'http://mine.example/x?y=1',
    'https://mine.example/x?y=1&autologin_token=a%26b',
  ],
  ['what has no screen here', 'vx.example/login/12345', 'https://vx.example/login/12345'],
  ['the own site', 'parlevox.example/faq', 'https://parlevox.example/faq'],
] as const)('opens %s', (_, url, expected) => {
  getActions().openUrl({ url });
  expect(open).toHaveBeenCalledExactlyOnceWith(expected, '_blank', 'noopener');
});

test('drops links of the app that no screen follows', () => {
  getActions().openUrl({ url: 'vx://unheard?of=this' });
  expect(open).not.toHaveBeenCalled();
  expect(selectTabRecord(getGlobal()).safeLinkModalUrl).toBeUndefined();
});

test.each([
  ['example.org', 'https://example.org'],
  ['https://mine.example.evil.example', 'https://mine.example.evil.example'],
  ['https://parlevox.example.evil.example', 'https://parlevox.example.evil.example'],
  ['mailto:ann@example.org', 'mailto:ann@example.org'],
  ['ton://mine.example/x', 'ton://mine.example/x'],
  ['javascript:alert(1)', 'https://javascript:alert(1)'],
])('asks before it opens %s, unless the user has read the address', (url, target) => {
  getActions().openUrl({ url });
  expect(open).not.toHaveBeenCalled();
  expect(selectTabRecord(getGlobal()).safeLinkModalUrl).toBe(target);

  getActions().openUrl({ url, shouldSkipModal: true });
  expect(open).toHaveBeenCalledExactlyOnceWith(target, '_blank', 'noopener');
});
