/*
 * Creates channels and basic groups, and turns a group into a supergroup. Each request is answered
 * with a bundle of updates, from which the new chat is picked and converted for the app. If the
 * answer has no fitting chat, the methods resolve to undefined, while refused requests are meant
 * to throw.
 */
import { Api } from '../../../kordex';
import { toAppChat } from '../../builders/chats';
import { type PeerReference, toInputUser } from '../../builders/input/inputPeers';
import { invokeRequest } from '../../client';
import { addEntitiesToLocalDb } from '../../localDb';
import { isDebugLogEnabled } from '../../log';
import { protocolIdOf } from '../../peerIds';
import { refusedInvitationsOf } from '../members/invitations';
import { addChatMembers } from '../members/members';

/** Creates the channel even if none of the users can be invited. */
export async function createChannel({
  title,
  about = '',
  users,
}: {
  title: string;
  about?: string;
  users?: PeerReference[];
}) {
  const answer = await invokeRequest(new Api.channels.CreateChannel({ broadcast: true, title, about }), {
    shouldThrow: true,
  });
  const channel = toCreatedChat(answer, Api.Channel);
  if (!channel) return undefined;
  // People are invited in a second step, which needs the finished channel. Without users there is
  // no such request, and restrictedUserIds is undefined.
  return { channel, restrictedUserIds: users?.length ? await addChatMembers(channel, users) : undefined };
}

/**
 * The users are part of the request itself, so the refused invitations are read from the same
 * answer.
 */
export async function createGroupChat({ title, users }: { title: string; users: PeerReference[] }) {
  const inputUsers = users.map(toInputUser);
  const answer = await invokeRequest(new Api.messages.CreateChat({ title, users: inputUsers }), { shouldThrow: true });
  const chat = toCreatedChat(answer, Api.Chat);
  return chat && { chat, restrictedUserIds: refusedInvitationsOf(answer) };
}

/**
 * Looks at the first chat alone and checks its class, so an answer with another kind of chat
 * counts as having none.
 */
function toCreatedChat(answer: Api.TypeUpdates, Kind: typeof Api.Chat | typeof Api.Channel) {
  const created = answer instanceof Api.Updates ? answer.chats[0] : undefined;
  if (created instanceof Kind) return toAppChat(created);
  if (isDebugLogEnabled()) console.error('The answer lacks the created chat', answer);
  return undefined;
}

/** Turns a basic group into a supergroup, which has more features. */
export async function migrateChat({ id }: PeerReference) {
  const answer = await invokeRequest(new Api.messages.MigrateChat({ chatId: protocolIdOf(id, 'chat') }), {
    shouldThrow: true,
  });
  if (!(answer instanceof Api.Updates)) return undefined;

  addEntitiesToLocalDb([...answer.users, ...answer.chats]);
  // The answer can hold several chats, and this update tells which is the new one. Without it the
  // id is undefined, and no channel matches.
  const update = answer.updates.find((one) => one instanceof Api.UpdateChannel);
  const channel = answer.chats.find((chat) => chat instanceof Api.Channel && chat.id === update?.channelId);
  return channel && toAppChat(channel);
}
