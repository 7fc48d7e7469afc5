import { Api } from '../../schema';
import { type BannedRight, hasAdminRight, mayAsMember } from '../../views/rights';
import { userKey } from '../../world/peers';
import type { GroupRow, MemberRow } from '../../world/types';
import { forbidden } from '../failure';
import type { Call } from '../registry';
import { chatMemberView } from './groupViews';

/** False when the user is a member already. */
export function addMember(
  { world, userId: inviterId }: Call,
  group: GroupRow,
  userId: bigint,
  more?: Partial<MemberRow>,
): boolean {
  if (group.members.has(userId)) return false;
  group.members.set(userId, { userId, date: world.now(), inviterId, ...more });
  // Who may do less doesn't get rid of it by going out and in again.
  if (group.bans.get(userKey(userId))?.rights.viewMessages) group.bans.delete(userKey(userId));
  group.requests.delete(userId);
  world.groups.changed(group.key);
  const dialog = world.openDialog(userId, group.key);
  if (group.isChannel) {
    // Nobody has to read up on what was said before.
    dialog.readInbox = world.histories.idsOf(group.key, group.key).at(-1) ?? 0;
    world.dialogChanged(dialog);
  }
  return true;
}

/** Everybody concerned learns that the group's record has changed. */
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
