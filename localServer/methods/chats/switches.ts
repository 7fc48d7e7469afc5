/*
 * Turns settings of groups and channels on and off. Most handlers resolve the group, refuse
 * combinations that do not go together, and leave the rest to switchFlag, which checks the right,
 * alters the row and announces it. Linking a channel to a discussion group touches up to three
 * rows and is therefore done by hand. The switch for translations belongs to the caller's own
 * account and not to the chat.
 */
import { Api } from '../../schema';
import { channelKey } from '../../world/peers';
import type { GroupRow } from '../../world/types';
import { badRequest } from '../failure';
import { channelOf, groupOf, peerOf } from '../inputs';
import { MIN_SIZE_TO_HIDE_MEMBERS } from '../limits';
import type { Call, On } from '../registry';
import { addToTopics } from '../topics';
import { groupChanged, requireRight } from './groups';

/** Settings that admins can turn on and off for a whole group or channel. */
export function addChatSwitchMethods(on: On): void {
  on(Api.messages.ToggleNoForwards, ({ peer, enabled }, call) =>
    switchFlag(call, groupOf(call, peer), { protectsContent: enabled }),
  );

  on(Api.channels.ToggleSignatures, ({ channel, enabled }, call) =>
    switchFlag(call, channelOf(call, channel), { hasSignatures: enabled }),
  );

  on(Api.channels.TogglePreHistoryHidden, ({ channel, enabled }, call) => {
    const group = channelOf(call, channel);
    // Hidden history excludes both a link and an active username. SetDiscussionGroup checks the
    // same rule from the other side, so the two must stay in step. Turning the setting off is not
    // restricted.
    if (enabled && (group.linkedId || isPublic(group))) throw badRequest('CHAT_LINK_EXISTS');
    return switchFlag(call, group, { hidesPrehistory: enabled });
  });

  on(Api.channels.ToggleJoinToSend, ({ channel, enabled }, call) =>
    switchFlag(call, supergroupOf(call, channel), { needsJoinToSend: enabled }),
  );

  on(Api.channels.ToggleJoinRequest, ({ channel, enabled }, call) =>
    switchFlag(call, supergroupOf(call, channel), { needsJoinRequest: enabled }),
  );

  on(Api.channels.ToggleParticipantsHidden, ({ channel, enabled }, call) => {
    const group = channelOf(call, channel);
    // The size counts only when hiding is turned on, so a group that has shrunk since then can
    // still show its members again.
    if (enabled && group.members.size < MIN_SIZE_TO_HIDE_MEMBERS) throw badRequest('PARTICIPANTS_TOO_FEW');
    return switchFlag(call, group, { hidesMembers: enabled });
  });

  on(Api.channels.ToggleForum, ({ channel, enabled }, call) => {
    const group = channelOf(call, channel);
    if (group.isBroadcast || group.linkedId) throw badRequest('CHAT_DISCUSSION_UNALLOWED');
    if (enabled) addToTopics(call.world, group);
    return switchFlag(call, group, { isForum: enabled });
  });

  on(Api.messages.SetChatAvailableReactions, ({ peer, availableReactions }, call) =>
    switchFlag(call, groupOf(call, peer), { reactions: availableReactions }),
  );

  on(Api.channels.SetDiscussionGroup, ({ broadcast, group: input }, call) => {
    const channel = channelOf(call, broadcast);
    requireRight(call, channel, 'changeInfo');
    // linkedId holds a bare id, which has to become a key before the group can be looked up.
    const former = channel.linkedId === undefined ? undefined : call.world.group(channelKey(channel.linkedId));
    // An input of another kind than InputChannel leaves this undefined, which asks to remove the
    // link.
    const group = input instanceof Api.InputChannel ? channelOf(call, input) : undefined;
    // Compares the rows themselves, so the lookups must return the same object for the same group.
    // Removing a link that does not exist fails here as well, as both are undefined.
    if (former === group) throw badRequest('LINK_NOT_MODIFIED');
    if (group?.hidesPrehistory) throw badRequest('MEGAGROUP_PREHISTORY_HIDDEN');
    // The link is stored on both sides. If channel 1 moves from group 2 to group 3, then 2 loses
    // its link, 1 points to 3 and 3 points to 1.
    if (former) former.linkedId = undefined;
    channel.linkedId = group?.id;
    if (group) group.linkedId = channel.id;
    // Each row that took part is announced once; former or group may be undefined and is then
    // skipped.
    for (const changed of new Set([channel, former, group])) if (changed) groupChanged(call, changed);
    return true;
  });

  on(Api.messages.TogglePeerTranslations, ({ peer: input, disabled }, call) => {
    // The set belongs to the caller's account, so no admin right is needed and nobody else's chats
    // are affected.
    const { untranslated } = call.world.account(call.userId);
    const peer = peerOf(call, input);
    if (disabled) untranslated.add(peer);
    else untranslated.delete(peer);
    call.world.accounts.changed(call.userId);
    return true;
  });
}

/**
 * Resolves a channel for settings that make no sense where only admins post, and refuses broadcast
 * channels.
 */
function supergroupOf(call: Call, input: Api.TypeInputChannel): GroupRow {
  const group = channelOf(call, input);
  if (group.isBroadcast) throw badRequest('CHAT_ID_INVALID');
  return group;
}

/**
 * A username that is switched off does not make a group public; at least one has to be active.
 */
function isPublic({ usernames }: GroupRow): boolean {
  return usernames.some(({ isActive }) => isActive);
}

/**
 * Merges the given fields into the row, which is changed in place. The right is checked before
 * that, so a refused caller leaves the row as it was. Checks specific to one setting have to run
 * in the handler before this call.
 */
function switchFlag(call: Call, group: GroupRow, change: Partial<GroupRow>): Api.Updates {
  requireRight(call, group, 'changeInfo');
  Object.assign(group, change);
  groupChanged(call, group);
  return call.news.answer(call.userId);
}
