/*
 * Gives the first user of the world 10,000 chats, alternating between private chats and groups.
 * Each round copies that user into a new person, creates a group when the index is odd, places the
 * messages and finally sets how far the owner has read. The world must hold a user before this
 * runs, since the copies, memberships and dialogs build on the first one.
 */
import type { Messenger } from '../messenger';
import { createGroup } from '../methods/chats/groups';
import { channelKey, userKey } from '../world/peers';
import { place } from '../world/posting';
import { PHRASES } from './phrases';

const CHATS = 10_000;
const MESSAGES = 100_000;
const LONGEST_CHAT = 20_000;
const MINUTE = 60;
const GROUP_AGE = 100 * 24 * 60 * MINUTE;

/** For benchmarks: more chats than fit on any screen, and one among them that never seems to end. */
export function seedLargeWorld({ world }: Messenger): void {
  const [owner] = world.users.values();
  const now = world.now();
  // (100,000 - 20,000) / 10,000 gives 8 messages per chat. The chat with index 1, a group, gets
  // 20,008.
  const perChat = Math.floor((MESSAGES - LONGEST_CHAT) / CHATS);
  for (let i = 0; i < CHATS; i++) {
    const isPrivate = i % 2 === 0;
    const other = {
      ...owner,
      id: 200_000_000n + BigInt(i),
      accessHash: BigInt(i + 1),
      phone: '',
      firstName: `Person ${i + 1}`,
      lastName: '',
      usernames: [],
      photoIds: [],
    };
    world.users.set(other.id, other);
    const group = isPrivate
      ? undefined
      : createGroup(world, { title: `Group ${i + 1}`, creatorId: other.id, isChannel: true, date: now - GROUP_AGE });
    group?.members.set(owner.id, { userId: owner.id, date: group.date });

    const count = perChat + (i === 1 ? LONGEST_CHAT : 0);
    for (let j = 0; j < count; j++) {
      const isOwn = j % 3 === 0;
      // A private message is addressed to whichever of the two didn't write it.
      const to = group?.key ?? userKey(isOwn ? other.id : owner.id);
      const text = PHRASES[(i + j * 7) % PHRASES.length];
      // Messages are one second apart, and the last one of chat i is (i + 1) * 10 minutes and one
      // second old, so chats with a lower index end later.
      place(world, {
        to,
        senderId: isOwn ? owner.id : other.id,
        text,
        date: now - (i + 1) * 10 * MINUTE - (count - j),
      });
    }
    const peer = group ? channelKey(group.id) : userKey(other.id);
    const dialog = world.openDialog(owner.id, peer);
    // Every tenth chat is read up to its third id from the end, which leaves two messages after
    // the mark. The others are read to the last id, and a chat without messages gets 0.
    dialog.readInbox = world.histories.idsOf(world.boxOf(owner.id, peer), peer).at(i % 10 ? -1 : -3) ?? 0;
  }
}
