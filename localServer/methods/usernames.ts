/*
 * Lets users and group admins choose, switch, sort and drop usernames. People and groups both have
 * a `usernames` list, so the same helpers change either one through the `Named` type. The account
 * calls change the caller and then announce it with `userChanged`. The channel calls go through
 * `changeChannel`, which adds the check of rights and the announcement.
 */
import { Api } from '../schema';
import { userView } from '../views/peerViews';
import type { GroupRow, UsernameRow } from '../world/types';
import { groupChanged, requireRight } from './chats/groups';
import { badRequest } from './failure';
import { channelOf } from './inputs';
import { limitOf } from './limits';
import type { Call, On } from './registry';
import { userChanged } from './users/people';

/**
 * One letter, 3 to 30 word characters and a final letter or digit make 5 to 32 characters in
 * total. So "ab_cd" fits, while "abcd" and "abcde_" don't.
 */
const USERNAME = /^[a-z]\w{3,30}[a-z\d]$/i;
type Named = { usernames: UsernameRow[] };

/** Usernames of people, groups and channels. */
export function addUsernameMethods(on: On): void {
  on(Api.account.CheckUsername, ({ username }, call) => checkUsername(call, username));

  on(Api.account.UpdateUsername, ({ username }, call) => {
    const { user } = call;
    changeUsername(call, user, username);
    userChanged(call, user);
    return userView(call.world, user.id, user);
  });

  on(Api.account.ToggleUsername, ({ username, active }, call) => {
    toggleUsername(call.user, username, active);
    userChanged(call, call.user);
    return true;
  });

  on(Api.account.ReorderUsernames, ({ order }, call) => {
    reorderUsernames(call.user, order);
    userChanged(call, call.user);
    return true;
  });

  on(Api.channels.CheckUsername, ({ channel, username }, call) => {
    // For a group that doesn't exist yet there is nothing to leave out, so every public group the
    // user created counts.
    checkPublicCount(call, channel instanceof Api.InputChannel ? channelOf(call, channel) : undefined);
    return checkUsername(call, username);
  });

  on(Api.channels.UpdateUsername, ({ channel, username }, call) =>
    changeChannel(call, channel, (group) => {
      // An empty name takes the username away, which can't add a public group, so the limit
      // doesn't apply.
      if (username) checkPublicCount(call, group);
      changeUsername(call, group, username);
    }),
  );

  on(Api.channels.ToggleUsername, ({ channel, username, active }, call) =>
    changeChannel(call, channel, (group) => toggleUsername(group, username, active)),
  );

  on(Api.channels.ReorderUsernames, ({ channel, order }, call) =>
    changeChannel(call, channel, (group) => reorderUsernames(group, order)),
  );

  on(Api.channels.DeactivateAllUsernames, ({ channel }, call) =>
    changeChannel(call, channel, ({ usernames }) => {
      for (const username of usernames) username.isActive = false;
    }),
  );
}

/**
 * Returns false for a name that is taken, but throws for one that is malformed or for sale.
 */
function checkUsername(call: Call, username: string): boolean {
  if (!USERNAME.test(username)) throw badRequest('USERNAME_INVALID');
  // Usernames with five letters are only for sale.
  if (username.length === 5 && !call.world.findByUsername(username)) throw badRequest('USERNAME_PURCHASE_AVAILABLE');
  return !call.world.findByUsername(username);
}

/**
 * Fails if the user already owns the largest number of public groups and channels. The one that is changed doesn't
 * count.
 */
function checkPublicCount({ world, user }: Call, asked?: GroupRow): void {
  const owned = [...world.groups.values()].filter(
    (group) => group !== asked && group.creatorId === user.id && group.usernames.some(({ isActive }) => isActive),
  );
  if (owned.length >= limitOf(user, 'publicChannels')) throw badRequest('CHANNELS_ADMIN_PUBLIC_TOO_MUCH');
}

function changeUsername(call: Call, owner: Named, name: string): void {
  // Just the editable name is replaced. The others stay and move behind the new one, and an empty
  // name leaves them alone in the list.
  const others = owner.usernames.filter(({ isEditable }) => !isEditable);
  // A name that the owner already has skips the check, which would otherwise report it as
  // occupied.
  if (name && !owner.usernames.some((username) => username.name === name) && !checkUsername(call, name)) {
    throw badRequest('USERNAME_OCCUPIED');
  }
  owner.usernames = name ? [{ name, isActive: true, isEditable: true }, ...others] : others;
}

function toggleUsername({ usernames }: Named, name: string, isActive: boolean): void {
  const username = usernames.find((one) => one.name === name);
  if (!username) throw badRequest('USERNAME_INVALID');
  username.isActive = isActive;
}

function reorderUsernames(owner: Named, order: string[]): void {
  // Names missing from `order` share the last place, and the stable sort keeps their sequence.
  // With a, b, c and the order [c], the result is c, a, b.
  const place = ({ name }: UsernameRow) => (order.includes(name) ? order.indexOf(name) : order.length);
  owner.usernames.sort((a, b) => place(a) - place(b));
}

/**
 * Runs a change between the check of rights and the announcement. If `change` throws, nothing is
 * announced.
 */
function changeChannel(
  call: Call,
  input: Api.TypeInputChannel,
  change: (group: ReturnType<typeof channelOf>) => void,
): true {
  const group = channelOf(call, input);
  requireRight(call, group, 'changeInfo');
  change(group);
  groupChanged(call, group);
  return true;
}
