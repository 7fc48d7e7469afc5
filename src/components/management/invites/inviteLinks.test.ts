/*
 * Checks how invite links are described, coloured and sorted, and how a link becomes an editor
 * draft and then server settings again. The functions for the link state get the current time as
 * an argument, whereas those for the draft read the clock. For the latter, the hooks further down
 * fix the local time and the server offset around each test in the file, including those written
 * above them.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { storeServerTimeOffset } from '../../../shared/serverTime';
import type { TranslateFunction } from '../../../shared/translateFunction';
import type { AppInviteLink } from '../../../shared/types';
import { getLinkChanges, getLinkSettings, makeLinkDraft, parseUsageLimit } from './linkDraft';
import { compareLinks, getLinkColor, getLinkState } from './linkState';

const NOW = 1_000_000;
const [HOUR, DAY] = [3600, 86_400];
/**
 * Returns the key, followed by the value if there is one, so the expected texts show which key was
 * chosen and which number was passed.
 */
const translate = ((key: string, value?: string | number) =>
  value === undefined ? key : `${key} ${value}`) as TranslateFunction;
const makeLink = (fields: Partial<AppInviteLink>): AppInviteLink => ({ link: 'a', date: 1, adminId: '1', ...fields });

// Several rows pin down precedence and limits. The full link ends in a day, yet its reached limit
// is shown instead of the time. An `expireDate` equal to `NOW` already counts as expired.
// Remaining time is rounded down, so 3.5 days give 3 and 20 days give 2 weeks. A revoked link
// hides both its free places and its requests.
test.each<[string, Partial<AppInviteLink>, string, string]>([
  ['unused', {}, 'blue', 'NoOneJoined'],
  ['main', { isPermanent: true, usage: 3 }, 'blue', 'PeopleJoined 3 • Permanent'],
  ['with room left', { usage: 1, usageLimit: 3 }, 'green', 'CanJoin 2'],
  ['full', { usage: 3, usageLimit: 3, expireDate: NOW + DAY }, 'blue', 'PeopleJoined 3 • LinkLimitReached'],
  ['ending today', { expireDate: NOW + 2 * HOUR }, 'blue', 'NoOneJoined • InviteLink.ExpiresIn 02:00:00'],
  ['ending in days', { expireDate: NOW + 3.5 * DAY }, 'blue', 'NoOneJoined • InviteLink.ExpiresIn Days 3'],
  ['ending in weeks', { expireDate: NOW + 20 * DAY }, 'blue', 'NoOneJoined • InviteLink.ExpiresIn Weeks 2'],
  ['ending in months', { expireDate: NOW + 70 * DAY }, 'blue', 'NoOneJoined • InviteLink.ExpiresIn Months 2'],
  ['ending in years', { expireDate: NOW + 800 * DAY }, 'blue', 'NoOneJoined • InviteLink.ExpiresIn Years 2'],
  ['expired', { usage: 1, expireDate: NOW }, 'red', 'PeopleJoined 1 • InviteLink.Expired'],
  ['requested by people', { isRequestNeeded: true, requested: 4 }, 'blue', 'NoOneJoined • JoinRequests 4'],
  ['revoked', { isRevoked: true, usage: 1, usageLimit: 3, requested: 4 }, 'gray', 'PeopleJoined 1 • Revoked'],
])('a link that is %s', (_title, fields, color, state) => {
  const link = makeLink(fields);
  expect([getLinkColor(link, NOW), getLinkState(translate, link, NOW)]).toEqual([color, state]);
});

test('the most used links come first, then the newest, and main links last', () => {
  // The main link has the highest usage, 9, to prove that usage can't lift it from the end. "old"
  // and "new" are both unused, so their dates 1 and 2 decide.
  const links = [
    makeLink({ link: 'main', isPermanent: true, usage: 9 }),
    makeLink({ link: 'old' }),
    makeLink({ link: 'new', date: 2 }),
    makeLink({ link: 'used', usage: 1 }),
    makeLink({ link: 'popular', usage: 5 }),
  ];
  expect(links.sort(compareLinks).map(({ link }) => link)).toEqual(['popular', 'used', 'new', 'old', 'main']);
});

// "1e5" is read as 100,000 and cut to the maximum, while "0" and "-3" are raised to 1. Empty text
// must keep the previous limit of 10, although `Number('')` is 0 and would otherwise end up as 1.
test.each([
  ['25', 25],
  ['1e5', 99_999],
  ['0', 1],
  ['-3', 1],
  ['2.6', 3],
  ['', 10],
])('the typed limit "%s" is read as %i', (text, limit) => {
  expect(parseUsageLimit(text, 10)).toBe(limit);
});

// The server's clock is a day ahead of the local one.
beforeEach(() => {
  // The local clock takes milliseconds and the offset seconds. Together they put the server's time
  // at exactly `NOW`, so code that forgets the offset misses the expected values by a day.
  vi.useFakeTimers({ now: (NOW - DAY) * 1000 });
  storeServerTimeOffset(DAY);
});
afterEach(() => {
  vi.useRealTimers();
  // The offset outlives a single test, so it is reset together with the timers.
  storeServerTimeOffset(0);
});

test.each<[string, Partial<AppInviteLink> | undefined, object]>([
  ['a new link', undefined, { title: '', isRequestNeeded: false, expireDate: 0, usageLimit: 0 }],
  ['a link with limits', { expireDate: NOW + 2 * DAY, usageLimit: 25 }, { expireDate: NOW + 2 * DAY, usageLimit: 25 }],
  ['a link that ends soon', { expireDate: NOW + 5 }, { expireDate: NOW + HOUR }],
  [
    'a link with join requests',
    { title: 'Fair', isRequestNeeded: true, usageLimit: 10 },
    { title: 'Fair', isRequestNeeded: true, usageLimit: 10 },
  ],
])('the right settings are saved for %s', (_title, fields, settings) => {
  // `toMatchObject` ignores fields that a row leaves out. The link ending in 5 seconds comes back
  // with an end at `NOW + HOUR`, the minimum that the draft sets.
  expect(getLinkSettings(makeLinkDraft(fields && makeLink(fields)))).toMatchObject(settings);
});

test('only what was changed in a link is saved', () => {
  // The end is two days away, so the draft doesn't raise it. It must survive the way to local
  // milliseconds and back unchanged, or it would show up as an edit beside the title.
  const link = makeLink({ title: 'Fair', expireDate: NOW + 2 * DAY, usageLimit: 25 });
  const draft = makeLinkDraft(link);
  expect(getLinkChanges(link, { ...draft, title: 'Market ' })).toEqual({ title: 'Market' });
  expect(getLinkChanges(link, { ...draft, expireOption: 'unlimited' })).toEqual({ expireDate: 0 });
});

test('the chosen period starts when the link is saved', () => {
  // The draft holds just the option "week". The end is worked out when the settings are read:
  // 1,000,000 + 604,800 = 1,604,800.
  expect(getLinkSettings({ ...makeLinkDraft(), expireOption: 'week' }).expireDate).toBe(NOW + 7 * DAY);
});
