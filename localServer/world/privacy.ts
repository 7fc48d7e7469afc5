/*
 * Decides whether one user may see something of another or do something to them. isAllowed settles
 * the owner and blocked users first and then hands the rules of the topic to doRulesAllow, which
 * can also judge a list that isn't stored. Nothing is changed here.
 */
import { Api } from '../schema';
import { channelKey, chatKey, userKey } from './peers';
import type { World } from './world';

/** Each topic has its own rules about who may see something or do it. */
export type PrivacyTopic =
  | 'StatusTimestamp'
  | 'ChatInvite'
  | 'PhoneCall'
  | 'PhoneP2P'
  | 'Forwards'
  | 'ProfilePhoto'
  | 'PhoneNumber'
  | 'AddedByPhone'
  | 'VoiceMessages'
  | 'About';

/**
 * Topics in this set are open to contacts until the owner has stored rules; the others are open to
 * everybody.
 */
const CONTACTS_ONLY = new Set<PrivacyTopic>(['PhoneNumber']);

export function privacyRulesOf(world: World, ownerId: bigint, topic: PrivacyTopic): Api.TypePrivacyRule[] {
  const fallback = CONTACTS_ONLY.has(topic) ? new Api.PrivacyValueAllowContacts() : new Api.PrivacyValueAllowAll();
  return world.account(ownerId).privacy.get(topic) ?? [fallback];
}

export function isAllowed(world: World, ownerId: bigint, topic: PrivacyTopic, viewerId: bigint): boolean {
  if (ownerId === viewerId) return true;
  // Blocking comes before the rules, so even a rule that names the viewer can't let them in.
  if (world.account(ownerId).blocked.has(userKey(viewerId))) return false;
  return doRulesAllow(world, ownerId, privacyRulesOf(world, ownerId, topic), viewerId);
}

/** Applies the first rule that covers the viewer. */
export function doRulesAllow(
  world: World,
  ownerId: bigint,
  rules: readonly Api.TypePrivacyRule[],
  viewerId: bigint,
): boolean {
  const account = world.account(ownerId);
  // The rules hold bare ids, which don't tell a chat from a channel, so both keys are tried.
  const isMemberOf = (ids: bigint[]) =>
    ids.some((id) => [chatKey(id), channelKey(id)].some((key) => world.group(key)?.members.has(viewerId)));

  // The order of the list decides. If user 7 is disallowed first and everybody allowed next, 7 is
  // refused; the other way round, 7 gets in.
  for (const rule of rules) {
    if (rule instanceof Api.PrivacyValueAllowUsers && rule.users.includes(viewerId)) return true;
    if (rule instanceof Api.PrivacyValueDisallowUsers && rule.users.includes(viewerId)) return false;
    if (rule instanceof Api.PrivacyValueAllowChatParticipants && isMemberOf(rule.chats)) return true;
    if (rule instanceof Api.PrivacyValueDisallowChatParticipants && isMemberOf(rule.chats)) return false;
    if (rule instanceof Api.PrivacyValueAllowCloseFriends && account.closeFriends.has(viewerId)) return true;
    if (rule instanceof Api.PrivacyValueAllowContacts && account.contacts.has(viewerId)) return true;
    if (rule instanceof Api.PrivacyValueDisallowContacts && account.contacts.has(viewerId)) return false;
    if (rule instanceof Api.PrivacyValueAllowAll) return true;
    if (rule instanceof Api.PrivacyValueDisallowAll) return false;
  }
  // A viewer whom no rule covers is refused, and so is everybody if the list is empty.
  return false;
}
