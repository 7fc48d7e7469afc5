/*
 * Creates groups and channels and turns basic groups into supergroups. New rows come from
 * `createGroup`, which stores a group whose only member is its creator. The handlers then add
 * members, post the service message that opens the history, and return the collected news as their
 * answer. Migration builds a second row, copies members and settings into it, and links the two
 * rows through `migratedTo` and `migratedFrom`.
 */
import { Api } from '../../schema';
import { channelKey, chatKey, userKey } from '../../world/peers';
import { serviceMessage } from '../../world/posting';
import { isAllowed } from '../../world/privacy';
import type { GroupRow } from '../../world/types';
import type { World } from '../../world/world';
import { badRequest, forbidden } from '../failure';
import { chatOf, userOf } from '../inputs';
import type { Call, On } from '../registry';
import { addMember, groupChanged } from './groups';
import { checkedTitle } from './profile';

/** Clients tell channels from basic groups by the length of their ids: ten digits, or fewer. */
const FIRST_CHANNEL_ID = 1_500_000_000n;

/**
 * Added to the counter for basic groups, so number 5 becomes id 700005, well short of ten digits.
 */
const FIRST_CHAT_ID = 700_000n;
/**
 * New groups share this one object as their default rights. Replace a group's `defaultRights` as a
 * whole, because editing it in place would reach other groups that hold it.
 */
const NO_LIMITS = new Api.ChatBannedRights({ untilDate: 0 });
type NewGroup = {
  title: string;
  creatorId: bigint;
  isChannel: boolean;
  isBroadcast?: boolean;
  about?: string;
  date?: number;
};

/** Creating groups and channels, and turning basic groups into supergroups. */
export function addChatCreationMethods(on: On): void {
  on(Api.messages.CreateChat, ({ title, users }, call) => {
    const invited = users.map((input) => userOf(call, input));
    const welcome = invited.filter(({ id }) => isAllowed(call.world, id, 'ChatInvite', call.userId));
    // Fails only if somebody was invited and none of them may be added. An empty list still makes
    // a group with the creator alone. The check precedes `createGroup`, so a refusal leaves no
    // group behind.
    if (!welcome.length && invited.length) throw forbidden('USER_PRIVACY_RESTRICTED');
    const group = createGroup(call.world, { title: checkedTitle(title), creatorId: call.userId, isChannel: false });
    for (const { id } of welcome) addMember(call, group, id);
    // Posted after the loop, so that the list of users holds the creator and those just added.
    serviceMessage(
      call,
      group.key,
      new Api.MessageActionChatCreate({ title: group.title, users: [...group.members.keys()] }),
    );
    // Invited users whose privacy settings kept them out are reported here. With three invited and
    // one allowed, the group exists and the answer names the other two.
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

  on(Api.messages.MigrateChat, ({ chatId }, call) => {
    const chat = chatOf(call, chatId);
    // Being an admin is not enough: only the creator passes, despite the wording of the error.
    if (chat.creatorId !== call.userId) throw forbidden('CHAT_ADMIN_REQUIRED');
    // `migrate` sets `migratedTo`, so a second request can't make another supergroup from the same
    // chat.
    if (chat.migratedTo) throw badRequest('CHAT_ID_INVALID');
    migrate(call, chat);
    return call.news.answer(call.userId);
  });
}

export function createGroup(
  world: World,
  { title, creatorId, isChannel, isBroadcast = false, about = '', date = world.now() }: NewGroup,
): GroupRow {
  // Channels and basic groups count separately. Number 3 becomes 1500000003 for a channel and
  // 700003 for a basic group.
  const number = BigInt(world.nextNumber(isChannel ? 'channel' : 'chat'));
  const id = number + (isChannel ? FIRST_CHANNEL_ID : FIRST_CHAT_ID);
  const key = isChannel ? channelKey(id) : chatKey(id);
  // The row starts with one permanent invite owned by the creator, which is the link `fullGroup`
  // looks for.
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

/** Turns a basic group into a supergroup. The old group keeps its messages, as the supergroup's past. */
function migrate(call: Call, chat: GroupRow): GroupRow {
  const { world, userId } = call;
  const group = createGroup(world, {
    title: chat.title,
    about: chat.about,
    creatorId: chat.creatorId,
    isChannel: true,
  });
  // A copy of the list, so that photos added to one group later don't show up in the other.
  group.photoIds = [...chat.photoIds];
  group.defaultRights = chat.defaultRights;
  for (const member of chat.members.values()) {
    // Keeps the date, inviter and admin rights of the old membership. For the creator, this
    // replaces the entry `createGroup` has just made.
    group.members.set(member.userId, { ...member });
    keepPlace(world, member.userId, chat, group);
  }
  chat.migratedTo = group.id;
  // Takes the last id in the user's own box for the old chat, or 0 if there is none. This happens
  // before the next statement posts there, so that service message isn't counted.
  group.migratedFrom = { chatId: chat.id, maxId: world.histories.idsOf(userKey(userId), chat.key).at(-1) ?? 0 };
  serviceMessage(call, chat.key, new Api.MessageActionChatMigrateTo({ channelId: group.id }));
  serviceMessage(call, group.key, new Api.MessageActionChannelMigrateFrom({ title: chat.title, chatId: chat.id }));
  // Both rows were changed directly. These calls store them and tell the members.
  groupChanged(call, chat);
  groupChanged(call, group);
  return group;
}

/** The user finds the supergroup where the old group was: pinned or in the archive, and as quiet. */
function keepPlace(world: World, userId: bigint, chat: GroupRow, group: GroupRow): void {
  const former = world.dialog(userId, chat.key);
  if (former) {
    const { isPinned, pinOrder, folderId } = former;
    // The place was read into constants above, so the old dialog can lose its pin next without
    // losing it here. Users without a dialog for the old chat skip this step.
    world.dialogChanged(Object.assign(world.openDialog(userId, group.key), { isPinned, pinOrder, folderId }));
    world.dialogChanged(Object.assign(former, { isPinned: undefined, pinOrder: undefined }));
  }
  const { notify } = world.account(userId);
  const settings = notify.get(chat.key);
  if (settings) notify.set(group.key, settings);
  world.accounts.changed(userId);
}
