/*
 * Adds people to groups and channels and takes them out of small groups. Both ways of adding check
 * the inviter's right and end in invite, which settles who can be added before it changes
 * anything. Changes to the members come before the report that the group has changed, and the
 * answer to the caller is taken last.
 */
import { Api } from '../../schema';
import { hasAdminRight } from '../../views/rights';
import { userKey } from '../../world/peers';
import { serviceMessage } from '../../world/posting';
import { isAllowed } from '../../world/privacy';
import type { GroupRow, UserRow } from '../../world/types';
import { addMember, groupChanged, requireRight } from '../chats/groups';
import { removeMember } from '../chats/membership';
import { badRequest, forbidden } from '../failure';
import { channelOf, chatOf, userOf } from '../inputs';
import { MAX_GROUP_SIZE } from '../limits';
import type { Call, On } from '../registry';

/** Adding people to a group, and removing them. */
export function addMemberMethods(on: On): void {
  on(Api.channels.InviteToChannel, ({ channel, users }, call) => {
    const group = channelOf(call, channel);
    requireRight(call, group, 'inviteUsers');
    return invite(
      call,
      group,
      users.map((input) => userOf(call, input)),
    );
  });

  on(Api.messages.AddChatUser, ({ chatId, userId }, call) => {
    const group = chatOf(call, chatId);
    requireRight(call, group, 'inviteUsers');
    const user = userOf(call, userId);
    // An error here because one person is asked for. InviteToChannel has no such check and relies
    // on the result of addMember in invite.
    if (group.members.has(user.id)) throw badRequest('USER_ALREADY_PARTICIPANT');
    return invite(call, group, [user]);
  });

  on(Api.messages.DeleteChatUser, ({ chatId, userId }, call) => {
    const group = chatOf(call, chatId);
    const { id } = userOf(call, userId);
    if (!group.members.has(id)) throw badRequest('USER_NOT_PARTICIPANT');
    // Leaving needs no right, while removing somebody else does.
    if (id !== call.userId && !hasAdminRight(group, call.userId, 'banUsers')) throw forbidden('CHAT_ADMIN_REQUIRED');
    // The message is sent first, so that the person who is removed still gets it.
    serviceMessage(call, group.key, new Api.MessageActionChatDeleteUser({ userId: id }));
    removeMember(call, group, id);
    groupChanged(call, group, [id]);
    return call.news.answer(call.userId);
  });
}

function invite(call: Call, group: GroupRow, users: UserRow[]): Api.Updates {
  const { world, news, userId } = call;
  const mayForgive = hasAdminRight(group, userId, 'banUsers');
  // A caller who can ban people can also bring them back. For others, one banned person fails the
  // whole request before anybody is added, while milder restrictions don't stand in the way.
  if (!mayForgive && users.some(({ id }) => group.bans.get(userKey(id))?.rights.viewMessages)) {
    throw badRequest('USER_KICKED');
  }
  // Counts everybody who was asked for, even those whose privacy settings refuse the invitation
  // below.
  if (!group.isChannel && group.members.size + users.length > MAX_GROUP_SIZE) throw badRequest('USERS_TOO_MUCH');
  const refused = users.filter(({ id }) => !isAllowed(world, id, 'ChatInvite', userId));
  // Fails if nobody is left to add. With three people and one refusal, the other two are added and
  // the refusal is reported in the answer. The second test keeps an empty request from failing, as
  // 0 refusals would equal 0 users.
  if (refused.length === users.length && users.length) throw forbidden('USER_PRIVACY_RESTRICTED');
  // The filter does the adding itself, so the order of its tests matters: addMember must not run
  // for those who refused. People for whom it returns a falsy value are left out of the service
  // message.
  const added = users.filter((user) => !refused.includes(user) && addMember(call, group, user.id)).map(({ id }) => id);
  if (added.length) {
    groupChanged(call, group);
    if (!group.isBroadcast) serviceMessage(call, group.key, new Api.MessageActionChatAddUser({ users: added }));
  }
  return news.answer(userId, ...refused.map(({ id }) => new Api.UpdateGroupInvitePrivacyForbidden({ userId: id })));
}
