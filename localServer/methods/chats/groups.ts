import { Api } from '../../schema';
import { type BannedRight, hasAdminRight, mayAsMember } from '../../views/rights';
import { userKey } from '../../world/peers';
import type { GroupRow, MemberRow } from '../../world/types';
import { forbidden } from '../failure';
import type { Call } from '../registry';
import { chatMemberView } from './groupViews';

/** Returns false if the user is already a member. */
export function addMember(
  { world, userId: inviterId }: Call,
  group: GroupRow,
  userId: bigint,
  more?: Partial<MemberRow>,
): boolean {
  if (group.members.has(userId)) return false;
  group.members.set(userId, { userId, date: world.now(), inviterId, ...more });
  // Restrictions remain when somebody leaves the group and joins it again. Only a ban ends here.
  if (group.bans.get(userKey(userId))?.rights.viewMessages) group.bans.delete(userKey(userId));
  group.requests.delete(userId);
  world.groups.changed(group.key);
  const dialog = world.openDialog(userId, group.key);
  if (group.isChannel) {
    // For new members, older messages don't count as unread.
    dialog.readInbox = world.histories.idsOf(group.key, group.key).at(-1) ?? 0;
    world.dialogChanged(dialog);
  }
  return true;
}

/** Stores a change of the group's record, and tells its members and the users in `more`. */
export function groupChanged({ world, news }: Call, group: GroupRow, more: Iterable<bigint> = []): void {
  world.groups.changed(group.key);
  const readers = new Set([...group.members.keys(), ...more]);
  if (group.isChannel) {
    news.tellAll(readers, new Api.UpdateChannel({ channelId: group.id }));
    return;
  }
  const participants = [...group.members.values()].map((member) => chatMemberView(group, member));
  news.tellAll(
    readers,
    new Api.UpdateChatParticipants({ participants: new Api.ChatParticipants({ chatId: group.id, participants }) }),
  );
}

export function requireRight(
  call: Call,
  group: GroupRow,
  right: BannedRight & ('changeInfo' | 'inviteUsers' | 'pinMessages'),
): void {
  const may = group.isBroadcast
    ? hasAdminRight(group, call.userId, right)
    : hasAdminRight(group, call.userId, right) || mayAsMember(group, call.userId, right, call.world.now());
  if (!may) throw forbidden('CHAT_ADMIN_REQUIRED');
}
