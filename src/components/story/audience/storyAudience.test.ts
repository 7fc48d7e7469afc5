/*
 * Checks the rules that result from a choice after leftover exceptions are removed, and the
 * rounding of a story's lifetime.
 */
import { expect, test } from 'vitest';
import type { AppPrivacyRules } from '../../../shared/types';
import { chooseAudience, getStoryLifetime, keepShownExceptions } from './storyAudience';

const rules = (fields: Partial<AppPrivacyRules>): AppPrivacyRules => ({
  visibility: 'everybody',
  allowUserIds: [],
  allowChatIds: [],
  blockUserIds: [],
  blockChatIds: [],
  ...fields,
});
const forTwo = rules({ visibility: 'nobody', isUnspecified: true, allowUserIds: ['1', '2'] });
const withoutBen = rules({ blockUserIds: ['2'] });

// Each row gives the stored rules, the user's change and the fields that differ from the defaults
// in the result. `toEqual` ignores keys that are undefined, so the cleared `isUnspecified` doesn't
// count as a difference.
test.each<[string, AppPrivacyRules, Partial<AppPrivacyRules>, Partial<AppPrivacyRules>]>([
  ['selected people become everybody', forTwo, { visibility: 'everybody' }, {}],
  ['selected people are no close friends', forTwo, { visibility: 'closeFriends' }, { visibility: 'closeFriends' }],
  ['more are selected', forTwo, { allowUserIds: ['1', '3'] }, { visibility: 'nobody', allowUserIds: ['1', '3'] }],
  [
    'excluded people stay excluded when only contacts can see the story',
    withoutBen,
    { visibility: 'contacts' },
    { visibility: 'contacts', blockUserIds: ['2'] },
  ],
  ['nobody needs to be excluded from a selection', withoutBen, { visibility: 'nobody' }, { visibility: 'nobody' }],
])('%s', (_, stored, choice, sent) => {
  expect(keepShownExceptions(chooseAudience(stored, choice))).toEqual(rules(sent));
});

// The lifetime is rounded to the nearest hour: 5400 / 3600 is 1.5 and becomes 2, while 5399
// seconds fall just below and become 1.
test.each([
  [86_340, 24],
  [5_400, 2],
  [5_399, 1],
])('a story of %d seconds lasts %d hours', (lifetime, hours) => {
  expect(getStoryLifetime({ date: 1_700_000_000, expireDate: 1_700_000_000 + lifetime })).toBe(hours);
});
