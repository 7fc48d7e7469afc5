/*
 * Checks how protocol users become records, statuses and full profiles for the page. The table
 * covers single fields of `toAppUser`, and the tests after it cover what happens when records are
 * merged, when one answer holds several copies of a user, and when a profile is converted.
 */
import { describe, expect, test } from 'vitest';
import { Api } from '../../kordex';
import { toAppUser, toAppUserFullInfo, toAppUserStatus, toAppUsersAndStatuses } from './users';

describe('a user record', () => {
  const photo = new Api.UserProfilePhoto({ photoId: 77n, hasVideo: true, dcId: 2 });

  // Each row holds a name, the fields added to user 42 and the part of the record that they must
  // produce. Two rows fix a precedence: scam wins over fake, and a bot that was deleted is still a
  // bot.
  test.each([
    [
      'a stranger of whom little is known',
      { min: true },
      { isMin: true, type: 'userTypeRegular', phoneNumber: '', noStatus: true, hasStories: false },
    ],
    ['marked as scam and as fake', { scam: true, fake: true }, { fakeType: 'scam' }],
    [
      'a deleted bot that refuses groups',
      { bot: true, deleted: true, botNochats: true, botInlinePlaceholder: 'Search' },
      { type: 'userTypeBot', canBeInvitedToGroup: false, botPlaceholder: 'Search' },
    ],
    ['known on both sides', { mutualContact: true, phone: '15550100' }, { isContact: true, phoneNumber: '15550100' }],
    ['with a moving photo', { photo, accessHash: -5n }, { avatarHash: '77', hasVideoAvatar: true, accessHash: '-5' }],
    ['with stories', { maxStoryId: 3 }, { maxStoryId: 3, hasStories: true }],
    ['with stories out of reach', { maxStoryId: 3, storiesUnavailable: true }, { hasStories: false }],
  ])('%s', (_, fields, expected) => {
    // Only the listed keys are compared, so a row needs to name just the fields it is about.
    expect(toAppUser(new Api.User({ id: 42n, ...fields }))).toMatchObject({ id: '42', ...expected });
  });

  test('takes back what the user has removed', () => {
    const known = toAppUser(new Api.User({ id: 42n, photo, contact: true, username: 'drake', verified: true }));
    // Spreading copies keys whose value is `undefined` too, and so the second record wipes the
    // photo, the contact, the name and the badge. If `toAppUser` left these keys out, the old
    // values would survive.
    expect({ ...known, ...toAppUser(new Api.User({ id: 42n })) }).toMatchObject({
      avatarHash: undefined,
      isContact: undefined,
      usernames: undefined,
      isVerified: undefined,
    });
  });

  test('an empty object gives none', () => {
    expect(toAppUser(new Api.UserEmpty({ id: 42n }))).toBeUndefined();
  });
});

test('statuses carry their moments, and an unknown one is long ago', () => {
  // The first entry stands for a user that came without a status. It gives the same result as an
  // explicit empty one.
  const statuses = [
    undefined,
    new Api.UserStatusOnline({ expires: 10 }),
    new Api.UserStatusOffline({ wasOnline: 5 }),
    new Api.UserStatusRecently(),
    new Api.UserStatusLastWeek(),
    new Api.UserStatusLastMonth(),
  ];
  expect(statuses.map(toAppUserStatus)).toEqual([
    { type: 'userStatusEmpty' },
    { type: 'userStatusOnline', expires: 10 },
    { type: 'userStatusOffline', wasOnline: 5 },
    { type: 'userStatusRecently' },
    { type: 'userStatusLastWeek' },
    { type: 'userStatusLastMonth' },
  ]);
});

test('of several objects of one user, the first full one and the last status stay', () => {
  // User 5 comes four times. Ann replaces the reduced copy, Eve comes too late because a full copy
  // is already there, and the last reduced copy changes nothing but the status. User 6 is empty
  // and appears in neither result.
  const { users, userStatusesById } = toAppUsersAndStatuses([
    new Api.User({ id: 5n, min: true }),
    new Api.UserEmpty({ id: 6n }),
    new Api.User({ id: 7n }),
    new Api.User({ id: 5n, firstName: 'Ann' }),
    new Api.User({ id: 5n, firstName: 'Eve' }),
    new Api.User({ id: 5n, min: true, status: new Api.UserStatusRecently() }),
  ]);
  // User 5 stays first although its record was replaced, since a `Map` keeps the position of a key
  // that is set again.
  expect(users.map(({ id, firstName }) => [id, firstName])).toEqual([
    ['5', 'Ann'],
    ['7', undefined],
  ]);
  expect(userStatusesById).toEqual({ 5: { type: 'userStatusRecently' }, 7: { type: 'userStatusEmpty' } });
});

test('a profile names its bot and counts gift prices in plain numbers', () => {
  const fullUser = new Api.UserFull({
    id: 42n,
    settings: new Api.PeerSettings(),
    about: 'Quack',
    commonChatsCount: 2,
    fallbackPhoto: new Api.PhotoEmpty({ id: 1n }),
    botInfo: new Api.BotInfo({ description: 'Ducks' }),
    premiumGifts: [
      new Api.PremiumGiftOption({ months: 3, currency: 'EUR', amount: 999n, botUrl: 'https://a.example' }),
    ],
  });
  // The bot info itself carries no ID here, so '42' has to come from the user. The price 999n
  // arrives as the number 999, and an empty photo as none.
  expect(toAppUserFullInfo(new Api.users.UserFull({ fullUser, chats: [], users: [] }))).toMatchObject({
    bio: 'Quack',
    fallbackPhoto: undefined,
    botInfo: { botId: '42', description: 'Ducks' },
    premiumGifts: [{ months: 3, currency: 'EUR', amount: 999, botUrl: 'https://a.example' }],
  });
});
