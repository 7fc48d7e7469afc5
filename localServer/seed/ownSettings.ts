/*
 * Completes the account of one sample user with signed-in devices, more usernames, connected
 * websites, blocked peers and a privacy rule. It writes straight into the rows of the world, and
 * works on what was seeded before: the people and bots come from the setting, and one group is
 * looked up by its title. All dates are counted back from `now`, so the data looks equally recent
 * whenever it is seeded.
 */
import { Api } from '../schema';
import { userKey } from '../world/peers';
import type { AuthorizationRow } from '../world/types';
import { DAY, HOUR, MINUTE, makeGroup, type Setting } from './setting';

/**
 * `age` is the time in seconds since the device was last active. The omitted fields are filled in
 * when the rows are made.
 */
const DEVICES: (Omit<AuthorizationRow, 'id' | 'userId' | 'hash' | 'dateCreated' | 'dateActive'> & { age: number })[] = [
  {
    device: { model: 'Pixel 8', platform: 'Android', systemVersion: '14', appVersion: '10.4.1' },
    place: { ip: '203.0.113.18', country: 'Portugal', region: 'Porto' },
    age: 20 * MINUTE,
  },
  {
    device: { model: 'Work Laptop', platform: 'Desktop', systemVersion: 'Ubuntu 24.04', appVersion: '4.14' },
    place: { ip: '198.51.100.7', country: 'Portugal', region: '' },
    refusesCalls: true,
    age: 3 * DAY,
  },
  {
    device: { model: 'iPad Air', platform: 'iOS', systemVersion: '17.2', appVersion: '10.3' },
    place: { ip: '192.0.2.140', country: 'Iceland', region: 'Reykjavik' },
    age: 40 * DAY,
  },
];

/** Adds what Ada finds in her settings: folders, signed-in devices, blocked people, and the like. */
export function seedOwnSettings({ server, people, now }: Setting): void {
  const { world } = server;
  const { ada, bots, neighbours } = people;
  const [otto, petra, quinn] = neighbours;

  for (const { age, ...device } of DEVICES) {
    const id = world.nextNumber('authorization');
    // A device counts as signed in 30 days before its last activity: with an age of 3 days, it was
    // created 33 days ago. `age` is split off above, so it doesn't end up in the stored row.
    const dates = { dateCreated: now - age - 30 * DAY, dateActive: now - age };
    world.authorizations.set(id, { id, userId: ada.id, hash: world.randomLong(), ...dates, ...device });
  }

  // Added behind the name from `seedPeople`, which stays first and is the one that the server
  // prints at its start.
  ada.usernames.push(
    { name: 'northwind', isActive: true, isEditable: false },
    { name: 'ada_at_sea', isActive: true, isEditable: false },
  );

  const account = world.account(ada.id);
  const visit = { dateCreated: now - 20 * DAY, browser: 'Firefox', platform: 'Linux', ip: '198.51.100.7' };
  account.websites = [
    {
      ...visit,
      hash: world.randomLong(),
      botId: bots.shelf.id,
      domain: 'books.example.org',
      region: 'Porto, Portugal',
      dateActive: now - 2 * HOUR,
    },
    {
      ...visit,
      hash: world.randomLong(),
      botId: bots.weather.id,
      domain: 'weather.example.org',
      region: 'Lisbon, Portugal',
      dateActive: now - 9 * DAY,
    },
  ];

  // This group must have been seeded by now, or reading its key throws. Groups and users are
  // blocked in the same map, told apart by their keys.
  const market = [...world.groups.values()].find(({ title }) => title === 'Market Square')!;
  account.blocked.set(market.key, now - 3 * DAY);
  account.blocked.set(userKey(quinn.id), now - 2 * DAY);

  // Ada is no longer a member of this group, but her phone number stays hidden from its members.
  const flat = makeGroup(
    server,
    { title: 'Flat on Mill Lane', creatorId: otto.id, isChannel: true },
    [otto, petra],
    33,
  );
  // The rule takes the plain id of the group, not its key as the map of blocked peers does.
  account.privacy.set('PhoneNumber', [
    new Api.PrivacyValueDisallowChatParticipants({ chats: [flat.id] }),
    new Api.PrivacyValueAllowContacts(),
  ]);
}
