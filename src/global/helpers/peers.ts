import { CHANNEL_ID_LENGTH, NON_BOT_SERVICE_USER_ID, PUBLIC_LINK_PREFIX } from '../../shared/constants';
import { isUserId } from '../../shared/peerIds';
import type { TranslateFunction } from '../../shared/translateFunction';
import type { AppChat, AppPeer, AppPeerColorSet } from '../../shared/types';
import { getGlobal } from '..';
import { getChatTitle } from './chats';
import { getUserFirstOrLastName, getUserFullName } from './users';

const DEFAULT_COLORS_COUNT = 7;

export function isPeerChat(peer: AppPeer): peer is AppChat {
  return 'title' in peer;
}

/** Returns the id without its prefix. In shorter ids, "-100" may belong to the number, so only the "-" is removed. */
export function getCleanPeerId(peerId: string) {
  const isChannelId = peerId.length === CHANNEL_ID_LENGTH && peerId.startsWith('-100');
  return Number(peerId.replace(isChannelId ? '-100' : '-', ''));
}

/** Tells whether this is the account in whose chat the user gets replies to comments. */
export function isNonBotServiceUserId(peerId: string) {
  return peerId === NON_BOT_SERVICE_USER_ID;
}

export function getMainUsername({ usernames }: Pick<AppPeer, 'usernames'>) {
  return usernames?.find(({ isActive }) => isActive)?.username;
}

export function getChatLink(chat: Pick<AppPeer, 'usernames'>) {
  const username = getMainUsername(chat);
  return username && `${PUBLIC_LINK_PREFIX}${username}`;
}

export function getPeerColorKey(peer: Pick<AppPeer, 'id' | 'color'> | undefined) {
  return peer ? (peer.color?.color ?? getCleanPeerId(peer.id) % DEFAULT_COLORS_COUNT) : 0;
}

/** Returns the number of colours in the stripes next to the peer's quotes. */
export function getPeerColorCount(peer: Pick<AppPeer, 'id' | 'color'> | undefined, global = getGlobal()) {
  const colorSet = global.peerColors?.general[getPeerColorKey(peer)] as AppPeerColorSet | undefined;
  return colorSet?.colors?.length ?? 1;
}

export function getPeerStoryHtmlId(peerId: string) {
  return `peer-story${peerId}`;
}

export function getSenderTitle(translate: TranslateFunction, sender: AppPeer) {
  return isPeerChat(sender) ? getChatTitle(translate, sender) : getUserFullName(sender);
}

/** Returns the short name for the last message in a chat list. Chats in which only one peer writes need none. */
export function getSenderName(translate: TranslateFunction, chatId: string, sender: AppPeer | undefined) {
  if (!sender || isUserId(chatId)) return undefined;
  if (isPeerChat(sender)) return sender.id === chatId ? undefined : sender.title;
  return sender.isSelf ? translate('FromYou') : getUserFirstOrLastName(sender);
}
