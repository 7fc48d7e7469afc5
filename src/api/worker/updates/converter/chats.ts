/*
 * Turns updates about members, rights and topics of chats into those for the page. Each converter
 * is found by the name of the update's class and returns one update, a list, or nothing if the
 * page needn't hear of it. Bare ids get the form for their kind of peer, since a user and a chat
 * may share a number. A changed channel is the one case that depends on the records sent along.
 */
import type { AppUpdate } from '../../../../shared/types';
import { Api } from '../../../kordex';
import { toAppChat, toAppChatMember, toAppChatMembers } from '../../builders/chats';
import { peerIdOf, peerIdOfPeer } from '../../peerIds';
import { plainFieldsOf } from '../../plainFields';
import type { Entities } from '../types';
import type { Converters } from './types';

export const chatConverters: Converters = {
  // Without a list nothing can be said about the channel. An empty list is something else and does
  // lead to an update.
  UpdateChannel: ({ channelId }, entities) => entities && toChannelUpdates(channelId, entities),

  // If the builder returns no members, the page gets no update and keeps the list it has.
  UpdateChatParticipants({ participants }) {
    const replacedMembers = toAppChatMembers(participants);
    const id = peerIdOf(participants.chatId, 'chat');
    return replacedMembers && { '@type': 'updateChatMembers', id, replacedMembers };
  },

  // The update holds the fields of a member but no member object, so one is made for the shared
  // builder.
  UpdateChatParticipantAdd: ({ chatId, userId, inviterId, date }) => ({
    '@type': 'updateChatMembers',
    id: peerIdOf(chatId, 'chat'),
    addedMember: toAppChatMember(new Api.ChatParticipant({ userId, inviterId, date })),
  }),

  UpdateChatParticipantDelete: ({ chatId, userId }) => ({
    '@type': 'updateChatMembers',
    id: peerIdOf(chatId, 'chat'),
    deletedMemberId: peerIdOf(userId, 'user'),
  }),

  UpdateChatDefaultBannedRights: ({ peer, defaultBannedRights }) => ({
    '@type': 'updateChat',
    id: peerIdOfPeer(peer),
    chat: { defaultBannedRights: plainFieldsOf(defaultBannedRights) },
  }),

  UpdatePendingJoinRequests: ({ peer, recentRequesters, requestsPending }) => ({
    '@type': 'updatePendingJoinRequests',
    chatId: peerIdOfPeer(peer),
    recentRequesterIds: recentRequesters.map((id) => peerIdOf(id, 'user')),
    requestsPending,
  }),

  UpdateChannelPinnedTopic: ({ channelId, topicId, pinned }) => ({
    '@type': 'updatePinnedTopic',
    chatId: peerIdOf(channelId, 'channel'),
    topicId,
    isPinned: Boolean(pinned),
  }),

  // A missing order means that no topic is pinned, and the empty list tells the page so.
  UpdateChannelPinnedTopics: ({ channelId, order = [] }) => ({
    '@type': 'updatePinnedTopicsOrder',
    chatId: peerIdOf(channelId, 'channel'),
    order,
  }),

  // A switched-off setting is passed on as `undefined`, not as `false`.
  UpdateChannelViewForumAsMessages: ({ channelId, enabled }) => ({
    '@type': 'updateViewForumAsMessages',
    chatId: peerIdOf(channelId, 'channel'),
    isEnabled: enabled || undefined,
  }),
};

/**
 * The server's update says only that something about the channel changed. What changed is read
 * from the channel's record.
 */
function toChannelUpdates(channelId: bigint, entities: Entities): AppUpdate[] {
  const id = peerIdOf(channelId, 'channel');
  if (!entities.length) return [{ '@type': 'resetMessages', id }];

  // The list belongs to the whole container, whose updates may be about several channels.
  const channel = entities.find(
    (entity): entity is Api.Channel | Api.ChannelForbidden =>
      (entity instanceof Api.Channel || entity instanceof Api.ChannelForbidden) && entity.id === channelId,
  );
  // The records are all about others, so nothing is known about this channel and the page isn't
  // told anything.
  if (!channel) return [];
  if (channel instanceof Api.ChannelForbidden) {
    return [
      { '@type': 'updateChat', id, chat: { isRestricted: true } },
      { '@type': 'updateChatLeave', id },
    ];
  }

  // The chat's fields go first, so that the page has them when it handles the join or leave. A
  // record with `left` set, for example, ends in `updateChatLeave`.
  const chat = toAppChat(channel)!;
  return [
    { '@type': 'updateChat', id, chat },
    { '@type': chat.isNotJoined ? 'updateChatLeave' : 'updateChatJoin', id },
  ];
}
