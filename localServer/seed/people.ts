/*
 * Creates the sample people, the service account, the bots and the neighbours, and returns them
 * under names that other seeding code can use. The order matters: accounts are added first, then
 * contacts are filled in for each pair, and one account gets a password. Much is derived from the
 * position in `NAMES`, such as id, phone number, picture, color and last visit, so moving an entry
 * changes all of these.
 */
import { storePhoto } from '../files/media';
import type { Messenger } from '../messenger';
import { createVerifier } from '../protocol/passwordProof';
import { SERVICE_USER_ID } from '../world/peers';
import type { UserRow } from '../world/types';
import { addUser, FIRST_ID } from './accounts';
import { type Bots, seedBots } from './bots';
import { emblem } from './pictures';

/**
 * The position in `NAMES` is added to this, so the third person has 12025550103. The tests sign in
 * with the first two numbers.
 */
const FIRST_PHONE = 12025550101;
/** Clara's two-step password. */
export const SAMPLE_PASSWORD = { text: 'lantern', hint: 'It hangs by the door' };

/** The first ones are meant for signing in. The server prints their numbers and codes when it starts. */
const NAMES = [
  ['Ada', 'Winter', 'ada_winter'],
  ['Ben', 'Harbor', 'ben_harbor'],
  ['Clara', 'Moss', 'clara_moss'],
  ['Dev', 'Okafor', 'dev_okafor'],
  ['Echo', 'Bell', 'echo_bell'],
  ['Farah', 'Lindqvist', 'farah_l'],
  ['Gus', 'Pereira', ''],
  ['Hana', 'Sato', 'hana_sato'],
  ['Ivo', 'Kral', ''],
  ['June', 'Abbott', 'june_abbott'],
  ['Kofi', 'Mensah', ''],
  ['Lena', 'Brandt', 'lena_brandt'],
  ['Milo', 'Costa', ''],
  ['Nora', 'Fjeld', 'nora_fjeld'],
] as const;

/** People who read and watch, but never write. */
const NEIGHBOURS = ['Otto', 'Petra', 'Quinn', 'Rosa', 'Sven', 'Tara', 'Umar', 'Vera', 'Wim', 'Xenia', 'Yuri', 'Zita'];

/** The descriptions of the people in `NAMES`, in the same order. */
const ABOUTS = [
  'One drawing a day, whatever the weather.',
  'Mostly on the water, sometimes in it.',
  'Reads the last page last.',
  'Ask me about bridges.',
  'I always answer.',
  'Sings in the kitchen, and on Thursdays in the mill.',
  'If it drips, call me.',
  'Mostly outdoors. Quietly.',
  'Awake when the stars are.',
  'Harbour News. Bring me stories!',
  'Captain of the 8:10.',
  'Tea first.',
  'Missed my stop, found a bakery.',
  '',
];

/**
 * The keys are the first names from `NAMES` in lower case. A new person has to be added in both
 * places.
 */
export type People = Record<
  | 'ada'
  | 'ben'
  | 'clara'
  | 'dev'
  | 'echo'
  | 'farah'
  | 'gus'
  | 'hana'
  | 'ivo'
  | 'june'
  | 'kofi'
  | 'lena'
  | 'milo'
  | 'nora',
  UserRow
> & { bots: Bots; neighbours: UserRow[] };

export function seedPeople(server: Messenger): People {
  const { world } = server;
  const people = NAMES.map(([firstName, lastName, username], i) => {
    const photo = storePhoto(server, emblem(i).variants, { stripped: emblem(i).stripped, id: 500_000n + BigInt(i) });
    // Positions 5 and 11 show no photo, though one is stored for them as well. The last visit
    // moves back with the square of the position: 4 minutes ago for the first person, 1 hour and 4
    // minutes for the second, 4 hours and 4 minutes for the third.
    return addUser(server, {
      id: FIRST_ID + BigInt(i),
      // One account belongs to another data centre, so that its sign-in has to move there.
      dcId: firstName === 'Dev' ? 4 : 2,
      phone: String(FIRST_PHONE + i),
      firstName,
      lastName,
      about: ABOUTS[i],
      usernames: username ? [{ name: username, isActive: true, isEditable: true }] : [],
      photoIds: i % 6 === 5 ? [] : [photo.id],
      isPremium: i === 1 || i === 7 || undefined,
      isChatty: firstName === 'Echo' || undefined,
      color: i % 7,
      // Clara speaks in a voice chat.
      isAlwaysOnline: firstName === 'Echo' || firstName === 'Clara' || undefined,
      lastSeen: world.now() - i * i * 3600 - 240,
    });
  });

  const sign = storePhoto(server, emblem('service').variants, emblem('service'));
  const service = { firstName: 'Parlevox', isVerified: true, isSupport: true, phone: '42777', photoIds: [sign.id] };
  addUser(server, { id: SERVICE_USER_ID, ...service });
  const bots = seedBots(server);

  // Needs all accounts to exist, hence a second pass. Everyone in `NAMES` knows all the others but
  // not themselves. Bots and neighbours are in nobody's contacts here.
  for (const user of people) {
    const { contacts } = world.account(user.id);
    for (const { id, firstName, lastName } of people) if (id !== user.id) contacts.set(id, { firstName, lastName });
  }
  // Found by position, so the third entry of `NAMES` has to stay the third.
  const clara = people[2];
  // The verifier is computed with these salts, and the same ones are stored beside it. With
  // different ones, the right password would no longer match.
  const salts = {
    salt1: server.options.surroundings.randomBytes(16),
    salt2: server.options.surroundings.randomBytes(16),
  };
  world.account(clara.id).password = {
    ...salts,
    verifier: createVerifier(SAMPLE_PASSWORD.text, salts),
    hint: SAMPLE_PASSWORD.hint,
  };

  // These ids start 20 after the first one. `NAMES` takes up 14, so it has room for six more
  // before the two ranges collide.
  const neighbours = NEIGHBOURS.map((firstName, i) =>
    addUser(server, { id: FIRST_ID + 20n + BigInt(i), firstName, color: i % 7 }),
  );
  // The cast below keeps the compiler from noticing a name that is missing here, which would be
  // undefined at run time.
  const byName = Object.fromEntries(people.map((user) => [user.firstName.toLowerCase(), user]));
  return { ...byName, bots, neighbours } as People;
}
