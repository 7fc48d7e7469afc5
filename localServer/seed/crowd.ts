import type { Messenger } from '../messenger';
import { createGroup } from '../methods/chats/creation';
import { channelKey, userKey } from '../world/peers';
import { place } from '../world/posting';
import type { PeerKey, UserRow } from '../world/types';
import { PHRASES } from './smallTalk';

export type CrowdSize = {
  chats: number;
  messages: number;
  /** The number of contacts among the people. Every second chat is with a person. */
  contacts?: number;
};

/** An account with many more chats than fit on a screen. */
export const LARGE_CROWD: CrowdSize = { chats: 10_000, messages: 100_000 };

const LONGEST_CHAT_SHARE = 0.2;
const MINUTE = 60;
const GROUP_AGE = 100 * 24 * 60 * MINUTE;

/**
 * Fills an account for measurements. People and groups take turns as chats, and a fifth of all messages is in the
 * second one. The newest chats look alike at every size. Returns the phone numbers of the people, newest chat first.
 */
export function seedCrowd(
  { world }: Messenger,
  owner: UserRow,
  { chats, messages, contacts = 0 }: CrowdSize,
): string[] {
  const phones: string[] = [];
  const now = world.now();
  const longestChat = Math.floor(messages * LONGEST_CHAT_SHARE);
  const perChat = Math.floor((messages - longestChat) / chats);
  const firstId = 200_000_000n + BigInt(world.users.size);
  for (let i = 0; i < chats; i++) {
    const id = firstId + BigInt(i);
    const other = {
      ...owner,
      id,
      accessHash: BigInt(i + 1),
      phone: `999${id}`,
      firstName: `Person ${i + 1}`,
      lastName: '',
      usernames: [],
      photoIds: [],
    };
    world.users.set(id, other);
    const isPrivate = i % 2 === 0;
    if (isPrivate && phones.push(other.phone) <= contacts) {
      world.account(owner.id).contacts.set(id, { firstName: other.firstName, lastName: '' });
    }
    const group = isPrivate
      ? undefined
      : createGroup(world, { title: `Group ${i + 1}`, creatorId: id, isChannel: true, date: now - GROUP_AGE });
    group?.members.set(owner.id, { userId: owner.id, date: group.date });

    const peer: PeerKey = group ? channelKey(group.id) : userKey(id);
    const count = perChat + (i === 1 ? longestChat : 0);
    for (let j = 0; j < count; j++) {
      const isOwn = j % 3 === 0;
      const to = group?.key ?? userKey(isOwn ? id : owner.id);
      const text = PHRASES[(i + j * 7) % PHRASES.length];
      const date = now - (i + 1) * 10 * MINUTE - (count - j);
      place(world, { to, senderId: isOwn ? owner.id : id, text, date });
    }
    const dialog = world.openDialog(owner.id, peer);
    dialog.readInbox = world.histories.idsOf(world.boxOf(owner.id, peer), peer).at(i % 10 ? -1 : -3) ?? 0;
  }
  world.accounts.changed(owner.id);
  return phones;
}
