/*
 * Turns protocol users, groups, channels, dialogs, members, topics, folders and invites into plain
 * records for the page. toAppChat sets defaults for a chat and lays the details of its kind over
 * them, and toAppChatFromDialog adds what the dialog knows, such as unread counters and mutes.
 * Chat records are made for merging: a key with undefined deletes the page's value, and a missing
 * key leaves it alone. Protocol ids become strings whose form depends on the kind of peer. The
 * functions keep no state, but mutes and typing times depend on the server's clock.
 */
import { dropFalsy, omitAbsentFields, selectTruthyKeys } from '../../../shared/collections';
import { readServerTimeOffset, serverNowSeconds } from '../../../shared/serverTime';
import type {
  AppChat,
  AppChatFolder,
  AppChatlistInvite,
  AppChatMember,
  AppChatSettings,
  AppChatType,
  AppInviteLink,
  AppSendAsPeer,
  AppTopic,
  AppTypingStatus,
  AppUsername,
} from '../../../shared/types';
import { Api } from '../../kordex';
import { peerIdOf, peerIdOfInputPeer, peerIdOfPeer } from '../peerIds';
import { plainFieldsOf } from '../plainFields';
import { toAppName } from './names';
import { toAppEmojiStatus, toAppPeerColor } from './peers';

/** A user, a basic group or a channel. The page treats each of them as a chat. */
export type PeerEntity = Api.TypeUser | Api.TypeChat;

type NamedEntity = Exclude<PeerEntity, Api.UserEmpty | Api.ChatEmpty>;

function chatTypeOf(entity: PeerEntity): AppChatType {
  if (entity instanceof Api.User || entity instanceof Api.UserEmpty) return 'chatTypePrivate';
  if (entity instanceof Api.Channel || entity instanceof Api.ChannelForbidden) {
    // ChannelForbidden has the megagroup flag too, so a supergroup keeps its type after the
    // account is removed.
    return entity.megagroup ? 'chatTypeSuperGroup' : 'chatTypeChannel';
  }
  return 'chatTypeBasicGroup';
}

function fullNameOf({ firstName, lastName }: Pick<Api.User, 'firstName' | 'lastName'>) {
  // Dropping the absent part first avoids a stray space: a last name Duck alone gives 'Duck', and
  // no name at all gives ''.
  return dropFalsy([firstName, lastName]).join(' ');
}

export function toAppUsernames({
  username,
  usernames,
}: Pick<Api.User, 'username' | 'usernames'>): AppUsername[] | undefined {
  // Without either field there is no list, which is different from an empty one: usernames: []
  // still gives [].
  if (!username && !usernames) return undefined;

  const list: AppUsername[] = username ? [{ username, isActive: true, isEditable: true }] : [];
  for (const extra of usernames ?? []) {
    list.push({
      username: extra.username,
      ...(extra.active && { isActive: true }),
      ...(extra.editable && { isEditable: true }),
    });
  }
  return list;
}

export function toAppChat(entity: PeerEntity, isSupport = false): AppChat | undefined {
  if (entity instanceof Api.UserEmpty || entity instanceof Api.ChatEmpty) return undefined;

  // The order of the spreads matters: detailsOf comes last, so a channel's real flags replace the
  // defaults. If it came first, isForum: true would turn back into false.
  return {
    id: peerIdOfEntity(entity),
    type: chatTypeOf(entity),
    title: toAppName(entity instanceof Api.User ? fullNameOf(entity) : entity.title),
    // Defaults for users and for chats that the account was removed from
    isMin: false,
    hasPrivateLink: false,
    isSignaturesShown: false,
    isJoinToSend: false,
    isJoinRequest: false,
    isForum: false,
    areStoriesHidden: false,
    hasStories: false,
    ...(isSupport && { isSupport: true }),
    ...detailsOf(entity),
  };
}

/**
 * The numbers of users, groups and channels may coincide, so the kind goes into the id: 5n becomes
 * '-5' for a group.
 */
function peerIdOfEntity(entity: NamedEntity) {
  if (entity instanceof Api.User) return peerIdOf(entity.id, 'user');
  const isChannel = entity instanceof Api.Channel || entity instanceof Api.ChannelForbidden;
  return peerIdOf(entity.id, isChannel ? 'channel' : 'chat');
}

/** Fields that the account can lose are always present. With the value `undefined`, they delete what the page knows. */
function detailsOf(entity: NamedEntity): Partial<AppChat> {
  if (entity instanceof Api.ChatForbidden) return { isForbidden: true };
  // A lost channel is marked as restricted instead of forbidden. The next full Channel record can
  // lift the mark, because publicDetailsOf writes isRestricted each time.
  if (entity instanceof Api.ChannelForbidden) {
    return { isRestricted: true, accessHash: entity.accessHash.toString() };
  }
  if (entity instanceof Api.User) return { ...publicDetailsOf(entity), ...avatarOf(entity.photo) };

  // Boolean turns an absent flag into false, so a call that has ended doesn't linger after a
  // merge. The member count and default rights go through omitAbsentFields instead: a record may
  // lack them without meaning that they are gone.
  const groupDetails: Partial<AppChat> = {
    isCallActive: Boolean(entity.callActive),
    isCallNotEmpty: Boolean(entity.callNotEmpty),
    creationDate: entity.date,
    isProtected: Boolean(entity.noForwards),
    isCreator: Boolean(entity.creator),
    isNotJoined: Boolean(entity.left),
    adminRights: entity.adminRights && plainFieldsOf(entity.adminRights),
    ...avatarOf(entity.photo),
    ...omitAbsentFields({
      membersCount: entity.participantsCount,
      defaultBannedRights: entity.defaultBannedRights && plainFieldsOf(entity.defaultBannedRights),
    }),
  };
  if (entity instanceof Api.Chat) {
    const migratedTo = migrationTargetOf(entity.migratedTo);
    // The key isForbidden with undefined ends the mark of an earlier ChatForbidden, but only if
    // the account hasn't left the group. migratedTo is added just when there is a target, so a
    // known one isn't wiped.
    return { ...groupDetails, ...(!entity.left && { isForbidden: undefined }), ...(migratedTo && { migratedTo }) };
  }

  return {
    ...groupDetails,
    ...publicDetailsOf(entity),
    hasPrivateLink: Boolean(entity.hasLink),
    isSignaturesShown: Boolean(entity.signatures),
    isJoinToSend: Boolean(entity.joinToSend),
    isJoinRequest: Boolean(entity.joinRequest),
    isForum: Boolean(entity.forum),
    currentUserBannedRights: entity.bannedRights && plainFieldsOf(entity.bannedRights),
  };
}

/** The fields that users and channels share. */
function publicDetailsOf(entity: Api.User | Api.Channel): Partial<AppChat> {
  // Reasons for single platforms are ignored: a restricted channel with only a reason for 'other'
  // gives no restriction here.
  const restriction = entity.restricted
    ? entity.restrictionReason?.find(({ platform }) => platform === 'all')
    : undefined;

  // isRestricted is true or undefined, and the latter wipes an earlier restriction. The access
  // hash and maxStoryId are left out when absent, so the page keeps those it has. A maxStoryId of
  // 3 gives hasStories: true unless the stories are unavailable.
  return {
    isMin: Boolean(entity.min),
    isVerified: Boolean(entity.verified),
    areStoriesHidden: Boolean(entity.storiesHidden),
    hasStories: Boolean(entity.maxStoryId) && !entity.storiesUnavailable,
    usernames: toAppUsernames(entity),
    isRestricted: restriction && true,
    restrictionReason: restriction && { reason: restriction.reason, text: restriction.text },
    fakeType: fakeTypeOf(entity),
    color: entity.color && toAppPeerColor(entity.color),
    emojiStatus: entity.emojiStatus && toAppEmojiStatus(entity.emojiStatus),
    ...omitAbsentFields({ accessHash: entity.accessHash?.toString(), maxStoryId: entity.maxStoryId }),
  };
}

export function fakeTypeOf({ scam, fake }: Pick<Api.User, 'scam' | 'fake'>) {
  // With both flags set, scam wins.
  if (scam) return 'scam';
  return fake ? 'fake' : undefined;
}

function avatarOf(photo: Api.TypeUserProfilePhoto | Api.TypeChatPhoto | undefined): Partial<AppChat> {
  const known = photo instanceof Api.UserProfilePhoto || photo instanceof Api.ChatPhoto ? photo : undefined;
  // Both keys are written even without a photo, so an empty photo removes the avatar that the page
  // knew.
  return { hasVideoAvatar: known?.hasVideo, avatarHash: known?.photoId.toString() };
}

function migrationTargetOf(channel: Api.TypeInputChannel | undefined): AppChat['migratedTo'] {
  if (!(channel instanceof Api.InputChannel)) return undefined;
  return { chatId: peerIdOf(channel.channelId, 'channel'), accessHash: channel.accessHash.toString() };
}

export function isMutedNow({ silent, muteUntil }: Api.PeerNotifySettings) {
  // muteUntil is compared with the server's time in seconds. At 1700000000, a mute until
  // 1700000001 holds and one until 1700000000 is over. The result holds for this moment only, so
  // the builders pass muteUntil along with it.
  return Boolean(silent) || (muteUntil !== undefined && muteUntil > serverNowSeconds());
}

/** Returns `undefined` if the general settings decide. A chat may have settings of its own just for the sound. */
export function ownMuteOf(settings: Api.PeerNotifySettings) {
  // A muteUntil of 0 counts as a setting of its own and gives false, while silent: false without a
  // date gives undefined.
  return settings.silent || settings.muteUntil !== undefined ? isMutedNow(settings) : undefined;
}

export function toAppChatFromDialog(dialog: Api.Dialog, entity: PeerEntity): AppChat | undefined {
  const chat = toAppChat(entity);
  if (!chat) return undefined;

  const { notifySettings, draft } = dialog;
  // The dialog's fields go over the chat's. isMuted is a boolean here even if the dialog has no
  // settings of its own, in contrast to toAppTopic.
  return {
    ...chat,
    lastReadOutboxMessageId: dialog.readOutboxMaxId,
    lastReadInboxMessageId: dialog.readInboxMaxId,
    unreadCount: dialog.unreadCount,
    unreadMentionsCount: dialog.unreadMentionsCount,
    unreadReactionsCount: dialog.unreadReactionsCount,
    isMuted: isMutedNow(notifySettings),
    muteUntil: notifySettings.muteUntil,
    // `undefined` deletes the page's value: another device may have changed these settings while this one was offline.
    folderId: dialog.folderId || undefined,
    hasUnreadMark: dialog.unreadMark || undefined,
    isForumAsMessages: dialog.viewForumAsMessages || undefined,
    // A draft that only contains a reply doesn't move the chat up in the list.
    ...(draft instanceof Api.DraftMessage && draft.message && { draftDate: draft.date }),
  };
}

/** The key of a dialog's user or chat among those that came in the same answer. */
export function peerEntityKey(peer: Api.TypePeer) {
  // The prefixes keep user 5 and chat 5 apart. Groups and channels share one prefix, so whoever
  // builds the lookup must use chat for both.
  if (peer instanceof Api.PeerUser) return `user${peer.userId}`;
  return `chat${peer instanceof Api.PeerChat ? peer.chatId : peer.channelId}`;
}

export function toAppChatMember(participant: Api.TypeChatParticipant | Api.TypeChannelParticipant): AppChatMember {
  // The participant classes differ in their fields, so the optional ones are looked for with the
  // in operator, and omitAbsentFields drops what a class lacks. For the id, peer is tried first,
  // as a banned member may be a channel with an id like '-1001234567890'.
  return omitAbsentFields<AppChatMember>({
    userId: 'peer' in participant ? peerIdOfPeer(participant.peer) : peerIdOf(participant.userId, 'user'),
    inviterId: 'inviterId' in participant ? userIdOf(participant.inviterId) : undefined,
    joinedDate: 'date' in participant ? participant.date : undefined,
    kickedByUserId: 'kickedBy' in participant ? userIdOf(participant.kickedBy) : undefined,
    promotedByUserId: 'promotedBy' in participant ? userIdOf(participant.promotedBy) : undefined,
    bannedRights: 'bannedRights' in participant ? plainFieldsOf(participant.bannedRights) : undefined,
    adminRights: 'adminRights' in participant ? plainFieldsOf(participant.adminRights) : undefined,
    customTitle: 'rank' in participant ? toAppName(participant.rank) : undefined,
    ...((participant instanceof Api.ChannelParticipantAdmin || participant instanceof Api.ChatParticipantAdmin) && {
      isAdmin: true,
    }),
    ...((participant instanceof Api.ChannelParticipantCreator || participant instanceof Api.ChatParticipantCreator) && {
      isOwner: true,
    }),
  });
}

function userIdOf(protocolId: bigint | undefined) {
  return protocolId === undefined ? undefined : peerIdOf(protocolId, 'user');
}

export function toAppChatMembers(
  container: Api.TypeChatParticipants | Api.channels.TypeChannelParticipants,
): AppChatMember[] | undefined {
  // The other containers give no member list. The result undefined tells the caller so, whereas an
  // empty list would claim that there are no members.
  return container instanceof Api.ChatParticipants || container instanceof Api.channels.ChannelParticipants
    ? container.participants.map(toAppChatMember)
    : undefined;
}

const SILENT_ACTIONS = new Set(['SendMessageCancelAction', 'SpeakingInGroupCallAction', 'SendMessageEmojiInteraction']);

const ACTION_LANG_KEYS: Partial<Record<string, string>> = {
  SendMessageTypingAction: 'lng_user_typing',
  SendMessageRecordVideoAction: 'lng_send_action_record_video',
  SendMessageUploadVideoAction: 'lng_send_action_upload_video',
  SendMessageRecordAudioAction: 'lng_send_action_record_audio',
  SendMessageUploadAudioAction: 'lng_send_action_upload_audio',
  SendMessageUploadPhotoAction: 'lng_send_action_upload_photo',
  SendMessageUploadDocumentAction: 'lng_send_action_upload_file',
  SendMessageGeoLocationAction: 'selecting a location to share',
  SendMessageChooseContactAction: 'selecting a contact to share',
  SendMessageGamePlayAction: 'lng_playing_game',
  SendMessageRecordRoundAction: 'lng_send_action_record_round',
  SendMessageUploadRoundAction: 'lng_send_action_upload_round',
  SendMessageChooseStickerAction: 'lng_send_action_choose_sticker',
  SendMessageEmojiInteractionSeen: 'lng_user_action_watching_animations',
};

export function toAppTypingStatus(
  update: Api.UpdateUserTyping | Api.UpdateChatUserTyping | Api.UpdateChannelUserTyping,
): AppTypingStatus | undefined {
  const { action } = update;
  if (SILENT_ACTIONS.has(action.className)) return undefined;

  // An action without a language key still gives a record, with an empty text. In a private chat
  // userId is left out, since the chat is the user. The timestamp is in milliseconds, so an offset
  // of 2 seconds adds 2000.
  return {
    action: ACTION_LANG_KEYS[action.className] ?? '',
    ...(action instanceof Api.SendMessageEmojiInteractionSeen && { emoji: action.emoticon }),
    ...(!(update instanceof Api.UpdateUserTyping) && { userId: peerIdOfPeer(update.fromId) }),
    timestamp: Date.now() + readServerTimeOffset() * 1000,
  };
}

type ChatFolderFilter = Api.DialogFilter | Api.DialogFilterChatlist;

/**
 * toAppChatFolder reads lists that only these two kinds are known to have, so callers with any
 * other filter have to ask this first.
 */
export function isChatFolderFilter(filter: Api.TypeDialogFilter): filter is ChatFolderFilter {
  return filter instanceof Api.DialogFilter || filter instanceof Api.DialogFilterChatlist;
}

export function toAppChatFolder(filter: ChatFolderFilter): AppChatFolder {
  const common = {
    ...selectTruthyKeys(filter, ['emoticon']),
    id: filter.id,
    title: toAppName(filter.title),
    pinnedChatIds: toPeerIds(filter.pinnedPeers),
    includedChatIds: toPeerIds(filter.includePeers),
  };
  if (filter instanceof Api.DialogFilterChatlist) {
    return { ...common, excludedChatIds: [], hasMyInvites: filter.hasMyInvites, isChatList: true };
  }

  // A rule that is off is left out. The channels field differs: it is renamed from broadcasts and
  // is also there when false.
  return {
    ...common,
    ...selectTruthyKeys(filter, [
      'contacts',
      'nonContacts',
      'groups',
      'bots',
      'excludeMuted',
      'excludeRead',
      'excludeArchived',
    ]),
    channels: Boolean(filter.broadcasts),
    excludedChatIds: toPeerIds(filter.excludePeers),
  };
}

function toPeerIds(peers: readonly Api.TypeInputPeer[]) {
  // An empty peer gives no id and is dropped, so the result can be shorter than the input.
  return dropFalsy(peers.map(peerIdOfInputPeer));
}

export function toAppSuggestedFolder({ filter, description }: Api.DialogFilterSuggested): AppChatFolder | undefined {
  return isChatFolderFilter(filter) ? { ...toAppChatFolder(filter), description } : undefined;
}

export function toAppTopic(topic: Api.TypeForumTopic): AppTopic | undefined {
  if (topic instanceof Api.ForumTopicDeleted) return undefined;

  // The flags are passed on as they come, so an unset one is undefined here and not false. isMuted
  // comes from ownMuteOf: without settings of its own, a topic leaves the decision open.
  return {
    id: topic.id,
    isClosed: topic.closed,
    isPinned: topic.pinned,
    isHidden: topic.hidden,
    isOwner: topic.my,
    isMin: topic.short,
    date: topic.date,
    title: toAppName(topic.title),
    iconColor: topic.iconColor,
    iconEmojiId: topic.iconEmojiId?.toString(),
    lastMessageId: topic.topMessage,
    unreadCount: topic.unreadCount,
    unreadMentionsCount: topic.unreadMentionsCount,
    unreadReactionsCount: topic.unreadReactionsCount,
    fromId: peerIdOfPeer(topic.fromId),
    isMuted: ownMuteOf(topic.notifySettings),
    muteUntil: topic.notifySettings.muteUntil,
  };
}

export function toAppInviteLink(invite: Api.ChatInviteExported): AppInviteLink {
  return {
    isRevoked: invite.revoked,
    date: invite.date,
    expireDate: invite.expireDate,
    link: invite.link,
    isPermanent: invite.permanent,
    startDate: invite.startDate,
    usage: invite.usage,
    usageLimit: invite.usageLimit,
    isRequestNeeded: invite.requestNeeded,
    requested: invite.requested,
    title: toAppName(invite.title),
    adminId: peerIdOf(invite.adminId, 'user'),
  };
}

/**
 * Absent flags become false, so a merge also takes back actions that are no longer offered.
 */
export function toAppChatSettings(settings: Api.PeerSettings): AppChatSettings {
  return {
    isAutoArchived: Boolean(settings.autoArchived),
    canReportSpam: Boolean(settings.reportSpam),
    canAddContact: Boolean(settings.addContact),
    canBlockContact: Boolean(settings.blockContact),
  };
}

export function toAppSendAsPeer({ peer, premiumRequired }: Api.SendAsPeer): AppSendAsPeer {
  return { id: peerIdOfPeer(peer), isPremium: premiumRequired };
}

/**
 * The record has just the ids of the peers, not the chats behind them.
 */
export function toAppChatlistInvite({ title, url, peers }: Api.ExportedChatlistInvite): AppChatlistInvite {
  return { title: toAppName(title), url, peerIds: peers.map(peerIdOfPeer) };
}
