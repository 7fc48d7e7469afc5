/*
 * Loads the full record of a chat and turns it into the parts that the page stores: `fullInfo`,
 * users with their statuses, the group call and a few fields of the chat itself. Channels and
 * basic groups have different requests, so each kind has its own function, and both share
 * `toSharedInfo` and `toUnloadedCall`. Photos and entities of an answer are put into the local
 * database before the result is built. A basic group's answer brings its members along, while a
 * channel's member lists take further requests.
 */
import { indexByKey } from '../../../../shared/collections';
import type { AppChat, AppChatFullInfo, AppGroupCall } from '../../../../shared/types';
import { Api } from '../../../kordex';
import { toAppChatBotCommands } from '../../builders/bots';
import { toCallReference } from '../../builders/calls';
import { toAppChatMember, toAppChatMembers } from '../../builders/chats';
import { type PeerReference, toInputChannel } from '../../builders/input/inputPeers';
import { toAppPhoto, toAppStickerSet } from '../../builders/media';
import { toAppChatReactions } from '../../builders/reactions';
import { toAppUsersAndStatuses } from '../../builders/users';
import { invokeRequest } from '../../client';
import { addEntitiesToLocalDb, addPhotoToLocalDb } from '../../localDb';
import { peerIdOf, peerIdOfPeer, peerKindOf, protocolIdOf } from '../../peerIds';
import { emitEntityUpdates } from '../../updates/converter';
import { checkChannelPts } from '../../updates/manager';
import { requestMembers } from '../members/lists';

/**
 * The admin rights decide whether the list of removed members is requested.
 */
type ChatWithRights = PeerReference & Pick<AppChat, 'adminRights'>;

/**
 * A list is missing if it wasn't requested or if its request brought no answer.
 */
type MemberLists = { [Name in 'recent' | 'kicked' | 'admins']?: Api.channels.ChannelParticipants };

/** Loads everything that the profile of a chat shows. */
export async function fetchFullChat(chat: ChatWithRights) {
  return peerKindOf(chat.id) === 'channel' ? fetchFullChannel(chat) : fetchFullGroup(chat);
}

/**
 * Returns undefined if the request brings no answer or one of another type, so the caller gets
 * either a whole record or none.
 */
async function fetchFullChannel(chat: ChatWithRights) {
  const { id, accessHash } = chat;
  const answer = await invokeRequest(new Api.channels.GetFullChannel({ channel: toInputChannel({ id, accessHash }) }));
  if (!(answer?.fullChat instanceof Api.ChannelFull)) return undefined;

  const full = answer.fullChat;
  addPhotoToLocalDb(full.chatPhoto);
  addEntitiesToLocalDb([...answer.users, ...answer.chats]);
  // The answer also has the linked chat: a channel's discussion group, or the channel of such a group.
  emitEntityUpdates(answer.chats.filter((one) => peerIdOf(one.id, 'channel') !== id));
  // Passed on before the member lists are awaited, so that up to three more requests don't delay
  // it.
  checkChannelPts(id, full.pts);
  // If the members are hidden from this user, nothing is requested and all three lists stay
  // undefined. That differs from an empty list, which would mean that there are no such members.
  const { recent, kicked, admins } = full.canViewParticipants ? await requestMemberLists(chat) : {};

  // `slowMode` and `migratedFrom` are left out entirely when their first field is zero or missing,
  // as spreading such a value adds no keys. The other optional fields keep their key with the
  // value undefined. The two linked ids get different kinds: the chat before a migration was a
  // basic group, and the linked chat is a channel.
  const fullInfo: AppChatFullInfo = {
    ...toSharedInfo(full),
    onlineCount: full.onlineCount,
    ...(full.slowmodeSeconds && {
      slowMode: { seconds: full.slowmodeSeconds, nextSendDate: full.slowmodeNextSendDate },
    }),
    ...(full.migratedFromChatId && {
      migratedFrom: { chatId: peerIdOf(full.migratedFromChatId, 'chat'), maxMessageId: full.migratedFromMaxId },
    }),
    canViewMembers: full.canViewParticipants,
    canViewStatistics: full.canViewStats,
    isPreHistoryHidden: full.hiddenPrehistory,
    members: recent?.participants.map(toAppChatMember),
    kickedMembers: kicked?.participants.map(toAppChatMember),
    adminMembersById: admins && indexByKey(admins.participants.map(toAppChatMember), 'userId'),
    linkedChatId: full.linkedChatId ? peerIdOf(full.linkedChatId, 'channel') : undefined,
    sendAsId: full.defaultSendAs && peerIdOfPeer(full.defaultSendAs),
    statisticsDcId: full.statsDc,
    stickerSet: full.stickerset && toAppStickerSet(full.stickerset),
    areParticipantsHidden: full.participantsHidden,
    hasPinnedStories: full.storiesPinnedAvailable,
  };
  // The users come from the member lists and not from the first answer. Someone who is both a
  // recent member and an administrator is passed twice here.
  return {
    fullInfo,
    ...toAppUsersAndStatuses([recent, kicked, admins].flatMap((list) => list?.users ?? [])),
    groupCall: toUnloadedCall(id, full.call),
    membersCount: full.participantsCount,
    isForumAsMessages: full.viewForumAsMessages || undefined,
  };
}

/**
 * The requests run one after another. Removed members are requested only if the user may ban, and
 * without that right `kicked` stays undefined.
 */
async function requestMemberLists(chat: ChatWithRights): Promise<MemberLists> {
  const recent = await requestMembers(chat, 'recent');
  const kicked = chat.adminRights?.banUsers ? await requestMembers(chat, 'kicked') : undefined;
  const admins = await requestMembers(chat, 'admin');
  return { recent, kicked, admins };
}

/**
 * A basic group is addressed by its id alone, so no access hash is taken.
 */
async function fetchFullGroup({ id }: PeerReference) {
  const answer = await invokeRequest(new Api.messages.GetFullChat({ chatId: protocolIdOf(id, 'chat') }));
  if (!(answer?.fullChat instanceof Api.ChatFull)) return undefined;

  const { fullChat: full, users, chats } = answer;
  addEntitiesToLocalDb([...users, ...chats]);
  addPhotoToLocalDb(full.chatPhoto);

  // The administrators are picked from the same list, without another request, and the owner
  // counts as one. If the answer has no usable list, the members, the administrators and the count
  // are all undefined.
  const members = toAppChatMembers(full.participants);
  const admins = members?.filter(({ isAdmin, isOwner }) => isAdmin || isOwner);
  const fullInfo: AppChatFullInfo = {
    ...toSharedInfo(full),
    canViewMembers: true,
    members,
    adminMembersById: admins && indexByKey(admins, 'userId'),
  };
  // `isForumAsMessages` is named although it has no value here, so that both kinds of chat return
  // the same keys.
  return {
    fullInfo,
    ...toAppUsersAndStatuses(users),
    groupCall: toUnloadedCall(id, full.call),
    membersCount: members?.length,
    isForumAsMessages: undefined,
  };
}

/**
 * Takes the fields that both kinds of full record have. An invite of another type than
 * `ChatInviteExported` gives no link.
 */
function toSharedInfo(full: Api.ChatFull | Api.ChannelFull): AppChatFullInfo {
  const { chatPhoto, exportedInvite, botInfo, availableReactions } = full;
  return {
    profilePhoto: toAppPhoto(chatPhoto),
    about: full.about,
    inviteLink: exportedInvite instanceof Api.ChatInviteExported ? exportedInvite.link : undefined,
    groupCallId: full.call?.id.toString(),
    botCommands: botInfo && toAppChatBotCommands(botInfo),
    enabledReactions: availableReactions && toAppChatReactions(availableReactions),
    requestsPending: full.requestsPending,
    recentRequesterIds: full.recentRequesters?.map((userId) => peerIdOf(userId, 'user')),
    isTranslationDisabled: full.translationsDisabled,
  };
}

/** The record of a call that is not loaded yet, with the fields needed to load it. */
function toUnloadedCall(chatId: string, call: Api.InputGroupCall | undefined): AppGroupCall | undefined {
  // Without a call, the result is undefined. The zeros and the empty participants are starting
  // values, not facts about the call. They stand after the spread, so they would win over fields
  // of the same name in the reference.
  return (
    call && {
      chatId,
      isLoaded: false,
      ...toCallReference(call),
      participants: {},
      version: 0,
      participantsCount: 0,
      connectionState: 'disconnected',
    }
  );
}
