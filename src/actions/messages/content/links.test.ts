/*
 * Tests where a link leads: to a new browser window, to an action inside the app, or to a question
 * for the user. `window.open` and the actions that links can start are replaced by the spies
 * `open` and `followed`, and the question is read from `safeLinkModalUrl` in the tab state. The
 * last test follows the same links from several origins, since the origin decides whether a
 * noticeable action needs a confirmation.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { makeGlobal } from '../../../../test/makers';
import { followLink, followPageLink } from '../../../app/links/processDeepLink';
import { addActionHandler, getActions, getGlobal, setGlobal } from '../../../global';
import { selectTabRecord } from '../../../global/selectors';
import type { GlobalState } from '../../../global/types';
import { PUBLIC_LINK_PREFIX } from '../../../shared/constants';
import '../../bots/buttons';
import './links';

const open = vi.fn();
const followed = vi.fn();
// All these actions share one spy, so the tests see that a link was followed, but not which action
// it started.
for (const name of [
  'checkChatlistInvite',
  'openChatByInvite',
  'openChatByPhoneNumber',
  'openChatByUsername',
  'openStickerSet',
  'openStoryViewerByUsername',
  'joinVoiceChatByLink',
  'processAttachBotParameters',
] as const) {
  addActionHandler(name, followed);
}

beforeEach(() => {
  vi.stubGlobal('window', { open });
  // The spy outlives each test, so earlier calls would break the checks for exactly one call.
  open.mockClear();
  // With no domains for URL authorization, `openUrl` can't take its `requestLinkUrlAuth` branch
  // here. The `&` in the token shows that it is encoded, as `%26`, when added to an address.
  const appConfig = { autologinDomains: ['mine.example'], urlAuthDomains: [] as string[] } as GlobalState['appConfig'];
  setGlobal(makeGlobal({ appConfig, config: { expiresAt: 0, maxGroupSize: 1, autologinToken: 'a&b' } }));
});
afterEach(() => void vi.unstubAllGlobals());

test.each([
  [
    'a site with the token for signing in, only by HTTPS',
    'http://mine.example/x?y=1',
    'https://mine.example/x?y=1&autologin_token=a%26b',
  ],
  ['links without a screen in this app', 'vx.example/login/12345', 'https://vx.example/login/12345'],
  ["the messenger's own site", 'parlevox.example/faq', 'https://parlevox.example/faq'],
] as const)('opens %s', (_, url, expected) => {
  getActions().openUrl({ url });
  expect(open).toHaveBeenCalledExactlyOnceWith(expected, '_blank', 'noopener');
});

test("ignores unknown links of the app's own scheme", () => {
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
])('asks before opening %s, unless the address was visible', (url, target) => {
  getActions().openUrl({ url });
  expect(open).not.toHaveBeenCalled();
  expect(selectTabRecord(getGlobal()).safeLinkModalUrl).toBe(target);

  getActions().openUrl({ url, shouldSkipModal: true });
  expect(open).toHaveBeenCalledExactlyOnceWith(target, '_blank', 'noopener');
});

const openUrl = (url: string, shouldSkipModal?: boolean) => getActions().openUrl({ url, shouldSkipModal });
const pressButton = (url: string) =>
  getActions().clickBotInlineButton({ messageId: 1, button: { type: 'url', text: 'Go', url } });

// Actions that others can notice, such as writing to a bot or joining a voice chat,
// need a confirmation, because the author of the link could find out who the user is.
test.each<[opener: string, follow: (url: string) => void, isAsked: boolean]>([
  ['another program', followLink, true],
  ['a page in a frame', (url) => followPageLink(url.replace(PUBLIC_LINK_PREFIX, '/')), true],
  ['a text that hides the address', openUrl, true],
  ['the address in a message', (url) => openUrl(url, true), false],
  ['a button of a bot', pressButton, false],
])('%s needs a confirmation for actions that others can notice: %s', (_, follow, isAsked) => {
  // The flag tells whether others can notice the action. A parameter can change it for the same
  // place: `+15550100` alone is unnoticed, but with `attach=robot` it is not.
  const links: [path: string, isNoticed: boolean][] = [
    ['news', false],
    ['news/12?comment=9&from=site', false],
    ['+15550100', false],
    ['+Ab12', false],
    ['addlist/abc', false],
    ['addstickers/Cats', false],
    ['robot?start=spy', true],
    ['robot?start', true],
    ['robot/game', true],
    ['robot?startapp', true],
    ['robot?startattach', true],
    ['robot?startattach&choose=users', true],
    ['news?attach=robot', true],
    ['+15550100?attach=robot', true],
    ['news?voicechat=abc', true],
    ['news?livestream', true],
    ['news/s/4', true],
  ];
  for (const [path, isNoticed] of links) {
    const url = PUBLIC_LINK_PREFIX + path;
    // A new state for each link removes the question that the previous one may have left open.
    setGlobal({ ...makeGlobal(), isSynced: true });
    followed.mockClear();
    follow(url);
    const { safeLinkModalUrl } = selectTabRecord(getGlobal());
    // Exactly one of the two happens. From another program, `robot?start` is asked about and not
    // followed; from a bot's button, it is followed at once.
    const expected = isNoticed && isAsked ? { asked: url, followed: 0 } : { asked: undefined, followed: 1 };
    // The path is the message of a failed check, which tells the links of this loop apart.
    expect({ asked: safeLinkModalUrl, followed: followed.mock.calls.length }, path).toEqual(expected);
  }
});
