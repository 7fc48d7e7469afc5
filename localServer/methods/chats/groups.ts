import { Api } from '../../schema';
import { withPeers } from '../../views/peerViews';
import { type BannedRight, hasAdminRight, isAdmin, mayAsMember } from '../../views/rights';
import { channelKey, chatKey, toPeer, userKey } from '../../world/peers';
import { serviceMessage } from '../../world/posting';
import { isAllowed } from '../../world/privacy';
import type { GroupRow, MemberRow } from '../../world/types';
import type { World } from '../../world/world';
import { badRequest, forbidden } from '../failure';
import { channelOf, chatOf, groupOf, peerOf, userOf } from '../inputs';
import { storeUploadedPhoto } from '../media/incomingMedia';
import type { Call, On } from '../registry';
import { chatMemberView, fullGroup, listGroups } from './groupViews';
import { addToTopics } from './topics';

/** Channel ids have ten digits and those of basic groups fewer: clients tell them apart by length. */
const FIRST_CHANNEL_ID = 1_500_000_000n;
const FIRST_CHAT_ID = 700_000n;
const NO_LIMITS = new Api.ChatBannedRights({ untilDate: 0 });

/** Groups and channels as such: making them, their names, pictures and switches. */
export function addGroupMethods(on: On): void {
  on(Api.messages.CreateChat, ({ title, users }, call) => {
    const invited = users.map((input) => userOf(call, input));
    const welcome = invited.filter(({ id }) => isAllowed(call.world, id, 'ChatInvite', call.userId));
    if (!welcome.length && invited.length) throw forbidden('USER_PRIVACY_RESTRICTED');
    const group = createGroup(call.world, { title: checkedTitle(title), creatorId: call.userId, isChannel: false });
    for (const { id } of welcome) addMember(call, group, id);
    serviceMessage(
      call,
      group.key,
      new Api.MessageActionChatCreate({ title: group.title, users: [...group.members.keys()] }),
    );
    return call.news.answer(
      call.userId,
      ...invited
        .filter((one) => !welcome.includes(one))
        .map(({ id }) => new Api.UpdateGroupInvitePrivacyForbidden({ userId: id })),
    );
  });

  on(Api.channels.CreateChannel, ({ title, about, broadcast }, call) => {
    const isBroadcast = Boolean(broadcast);
    const group = createGroup(call.world, {
      title: checkedTitle(title),
      about,
      creatorId: call.userId,
      isChannel: true,
      isBroadcast,
    });
    serviceMessage(call, group.key, new Api.MessageActionChannelCreate({ title: group.title }));
    call.news.tell(call.userId, new Api.UpdateChannel({ channelId: group.id }));
    return call.news.answer(call.userId);
  });

  on(Api.messages.GetFullChat, ({ chatId }, call) => fullGroup(call, chatOf(call, chatId)));
  on(Api.channels.GetFullChannel, ({ channel }, call) => fullGroup(call, channelOf(call, channel)));

  on(Api.messages.EditChatTitle, ({ chatId, title }, call) => editTitle(call, chatOf(call, chatId), title));
  on(Api.channels.EditTitle, ({ channel, title }, call) => editTitle(call, channelOf(call, channel), title));
  on(Api.messages.EditChatPhoto, ({ chatId, photo }, call) => editPhoto(call, chatOf(call, chatId), photo));
  on(Api.channels.EditPhoto, ({ channel, photo }, call) => editPhoto(call, channelOf(call, channel), photo));

  on(Api.messages.EditChatAbout, ({ peer, about }, call) => {
    const group = groupOf(call, peer);
    requireRight(call, group, 'changeInfo');
    group.about = about;
    groupChanged(call, group);
    return true;
  });

  on(Api.messages.EditChatDefaultBannedRights, ({ peer, bannedRights }, call) => {
    const group = groupOf(call, peer);
    if (!hasAdminRight(group, call.userId, 'banUsers')) throw forbidden('CHAT_ADMIN_REQUIRED');
    group.defaultRights = bannedRights;
    call.world.groups.changed(group.key);
    call.news.tellAll(
      group.members.keys(),
      new Api.UpdateChatDefaultBannedRights({ peer: toPeer(group.key), defaultBannedRights: bannedRights }),
    );
    return call.news.answer(call.userId);
  });

  on(Api.messages.ToggleNoForwards, ({ peer, enabled }, call) =>
    switchFlag(call, groupOf(call, peer), { protectsContent: enabled }),
  );
  on(Api.channels.ToggleSignatures, ({ channel, enabled }, call) =>
    switchFlag(call, channelOf(call, channel), { hasSignatures: enabled }),
  );
  on(Api.channels.TogglePreHistoryHidden, ({ channel, enabled }, call) =>
    switchFlag(call, channelOf(call, channel), { hidesPrehistory: enabled }),
  );
  on(Api.channels.ToggleJoinToSend, ({ channel, enabled }, call) =>
    switchFlag(call, channelOf(call, channel), { needsJoinToSend: enabled }),
  );
  on(Api.channels.ToggleJoinRequest, ({ channel, enabled }, call) =>
    switchFlag(call, channelOf(call, channel), { needsJoinRequest: enabled }),
  );
  on(Api.channels.ToggleParticipantsHidden, ({ channel, enabled }, call) =>
    switchFlag(call, channelOf(call, channel), { hidesMembers: enabled }),
  );
  on(Api.channels.ToggleForum, ({ channel, enabled }, call) => {
    const group = channelOf(call, channel);
    if (group.isBroadcast || group.linkedId) throw badRequest('CHAT_DISCUSSION_UNALLOWED');
    if (enabled) addToTopics(call.world, group);
    return switchFlag(call, group, { isForum: enabled });
  });

  on(Api.messages.SetChatAvailableReactions, ({ peer, availableReactions }, call) =>
    switchFlag(call, groupOf(call, peer), { reactions: availableReactions }),
  );

  on(Api.channels.GetGroupsForDiscussion, (_request, call) => {
    const groups = [...call.world.groups.values()].filter(
      (group) =>
        group.creatorId === call.userId && !group.isBroadcast && !group.isForum && !group.linkedId && !group.migratedTo,
    );
    return listGroups(call, groups);
  });

  on(Api.channels.SetDiscussionGroup, ({ broadcast, group: input }, call) => {
    const channel = channelOf(call, broadcast);
    requireRight(call, channel, 'changeInfo');
    const former = channel.linkedId === undefined ? undefined : call.world.group(channelKey(channel.linkedId));
    const group = input instanceof Api.InputChannel ? channelOf(call, input) : undefined;
    if (former) former.linkedId = undefined;
    channel.linkedId = group?.id;
    if (group) group.linkedId = channel.id;
    for (const changed of new Set([channel, former, group])) if (changed) groupChanged(call, changed);
    return true;
  });

  on(Api.channels.GetChannelRecommendations, ({ channel }, call) => {
    const { key } = channelOf(call, channel);
    const similar = [...call.world.groups.values()].filter(
      (group) => group.isBroadcast && group.key !== key && group.usernames.length && !group.members.has(call.userId),
    );
    return listGroups(call, similar);
  });

  on(Api.messages.DeleteChat, ({ chatId }, call) => {
    const group = chatOf(call, chatId);
    if (group.creatorId !== call.userId) throw forbidden('CHAT_ADMIN_REQUIRED');
    dissolve(call, group);
    return true;
  });

  on(Api.channels.DeleteChannel, ({ channel }, call) => {
    const group = channelOf(call, channel);
    if (group.creatorId !== call.userId) throw forbidden('CHAT_ADMIN_REQUIRED');
    dissolve(call, group);
    return call.news.answer(call.userId);
  });

  on(Api.messages.MigrateChat, ({ chatId }, call) => {
    const chat = chatOf(call, chatId);
    if (chat.creatorId !== call.userId) throw forbidden('CHAT_ADMIN_REQUIRED');
    if (chat.migratedTo) throw badRequest('CHAT_ID_INVALID');
    migrate(call, chat);
    return call.news.answer(call.userId);
  });

  on(Api.channels.GetSendAs, ({ peer: input }, call) => {
    const { world, userId } = call;
    const group = groupOf(call, input);
    const own = [...world.groups.values()].filter(
      (one) => one.isBroadcast && one.creatorId === userId && one.usernames.length,
    );
    const keys = [userKey(userId), ...(isAdmin(group, userId) ? [group.key] : []), ...own.map(({ key }) => key)];
    const peers = keys.map((key) => new Api.SendAsPeer({ peer: toPeer(key) }));
    return new Api.channels.SendAsPeers({ peers, ...withPeers(world, userId, peers) });
  });

  on(Api.messages.SaveDefaultSendAs, ({ peer, sendAs }, call) => {
    const dialog = call.world.openDialog(call.userId, peerOf(call, peer));
    dialog.sendAs = peerOf(call, sendAs);
    call.world.dialogChanged(dialog);
    return true;
  });
}

type NewGroup = {
  title: string;
  creatorId: bigint;
  isChannel: boolean;
  isBroadcast?: boolean;
  about?: string;
  date?: number;
};

export function createGroup(
  world: World,
  { title, creatorId, isChannel, isBroadcast = false, about = '', date = world.now() }: NewGroup,
): GroupRow {
  const number = BigInt(world.nextNumber(isChannel ? 'channel' : 'chat'));
  const id = number + (isChannel ? FIRST_CHANNEL_ID : FIRST_CHAT_ID);
  const key = isChannel ? channelKey(id) : chatKey(id);
  return world.groups.set(key, {
    key,
    id,
    accessHash: world.randomLong(),
    isChannel,
    isBroadcast,
    isForum: false,
    title,
    about,
    date,
    creatorId,
    photoIds: [],
    usernames: [],
    members: new Map([[creatorId, { userId: creatorId, date }]]),
    bans: new Map(),
    requests: new Map(),
    invites: [{ hash: world.randomText(12), adminId: creatorId, date, isPermanent: true, users: new Map() }],
    defaultRights: NO_LIMITS,
    reactions: new Api.ChatReactionsAll({ allowCustom: true }),
    pinnedTopics: [],
  });
}

/** False when the user is a member already. */
export function addMember(
  { world, userId: inviterId }: Call,
  group: GroupRow,
  userId: bigint,
  more?: Partial<MemberRow>,
): boolean {
  if (group.members.has(userId)) return false;
  group.members.set(userId, { userId, date: world.now(), inviterId, ...more });
  group.bans.delete(userKey(userId));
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

function checkedTitle(title: string): string {
  if (!title.trim()) throw badRequest('CHAT_TITLE_EMPTY');
  return title.trim();
}

function editTitle(call: Call, group: GroupRow, title: string): Api.Updates {
  requireRight(call, group, 'changeInfo');
  group.title = checkedTitle(title);
  groupChanged(call, group);
  serviceMessage(call, group.key, new Api.MessageActionChatEditTitle({ title: group.title }));
  return call.news.answer(call.userId);
}

function editPhoto(call: Call, group: GroupRow, input: Api.TypeInputChatPhoto): Api.Updates {
  requireRight(call, group, 'changeInfo');
  let photo: Api.Photo | undefined;
  if (input instanceof Api.InputChatUploadedPhoto) photo = storeUploadedPhoto(call, input.file, ['a', 'c']);
  else if (input instanceof Api.InputChatPhoto && input.id instanceof Api.InputPhoto)
    photo = call.world.photos.get(input.id.id);
  group.photoIds = photo ? [photo.id, ...group.photoIds.filter((id) => id !== photo.id)] : [];
  groupChanged(call, group);
  const action = photo ? new Api.MessageActionChatEditPhoto({ photo }) : new Api.MessageActionChatDeletePhoto();
  serviceMessage(call, group.key, action);
  return call.news.answer(call.userId);
}

function switchFlag(call: Call, group: GroupRow, change: Partial<GroupRow>): Api.Updates {
  requireRight(call, group, 'changeInfo');
  Object.assign(group, change);
  groupChanged(call, group);
  return call.news.answer(call.userId);
}

function dissolve(call: Call, group: GroupRow): void {
  const { world } = call;
  const members = [...group.members.keys()];
  for (const userId of members) {
    group.bans.set(userKey(userId), {
      peer: userKey(userId),
      by: call.userId,
      date: world.now(),
      rights: new Api.ChatBannedRights({ viewMessages: true, untilDate: 0 }),
      hasLeft: true,
    });
    if (group.isChannel) world.closeDialog(userId, group.key);
  }
  group.members.clear();
  groupChanged(call, group, members);
}

/** A basic group becomes a supergroup; the old one stays as its past. */
function migrate(call: Call, chat: GroupRow): GroupRow {
  const { world, userId } = call;
  const group = createGroup(world, {
    title: chat.title,
    about: chat.about,
    creatorId: chat.creatorId,
    isChannel: true,
  });
  group.photoIds = [...chat.photoIds];
  group.defaultRights = chat.defaultRights;
  for (const member of chat.members.values()) group.members.set(member.userId, { ...member });
  chat.migratedTo = group.id;
  group.migratedFrom = { chatId: chat.id, maxId: world.histories.idsOf(userKey(userId), chat.key).at(-1) ?? 0 };
  serviceMessage(call, chat.key, new Api.MessageActionChatMigrateTo({ channelId: group.id }));
  serviceMessage(call, group.key, new Api.MessageActionChannelMigrateFrom({ title: chat.title, chatId: chat.id }));
  groupChanged(call, chat);
  groupChanged(call, group);
  return group;
}
