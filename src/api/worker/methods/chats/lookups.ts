/*
 * Finds chats and people by name, link name, phone number or reference, and lists chats that the
 * server suggests. Each function sends one request, passes the found entities through `takePeers`
 * or `takeUsers`, and returns records for the page. Without an answer the result is undefined, so
 * callers can tell a failure from an empty list. `fetchChat` also queues an update with the chat
 * it has found.
 */
import { dropFalsy, splitByPredicate } from '../../../../shared/collections';
import { Api } from '../../../kordex';
import { toAppChat, toAppChatSettings } from '../../builders/chats';
import { type PeerReference, toInputChannel, toInputPeer, toInputUser } from '../../builders/input/inputPeers';
import { invokeRequest } from '../../client';
import { peerIdOfPeer } from '../../peerIds';
import { queueUpdate } from '../../updates/queue';
import { takePeers, takeUsers } from '../answeredPeers';

const SEARCH_LIMIT = 20;

/** Finds chats and people by name. Those that the account knows come first. */
export async function searchChats({ query }: { query: string }) {
  const answer = await invokeRequest(new Api.contacts.Search({ q: query, limit: SEARCH_LIMIT }));
  if (!answer) return undefined;

  const { users, chats } = takePeers(answer);
  // A found person gives two records, one as a user and one as a private chat. Users from whom no
  // chat can be built are dropped.
  const privateChats = dropFalsy(answer.users.map((user) => toAppChat(user)));
  // The user's own account is left out of the people, but its private chat stays among the chats.
  const others = users.filter(({ isSelf }) => !isSelf);
  const ownIds = new Set(answer.myResults.map(peerIdOfPeer));
  // A private chat has the id of its user, so one set serves both splits. If user 42 is in
  // `myResults`, the chat and the person both go to the account's lists.
  const isOwn = ({ id }: PeerReference) => ownIds.has(id);
  const [accountChats, globalChats] = splitByPredicate([...chats, ...privateChats], isOwn);
  const [accountUsers, globalUsers] = splitByPredicate(others, isOwn);
  return { accountChats, accountUsers, globalChats, globalUsers };
}

/** Loads a private chat that may not contain any messages yet. */
export async function fetchChat(
  request: { type: 'self' | 'support'; user?: undefined } | { type: 'user'; user: PeerReference },
) {
  const isSupport = request.type === 'support';
  // For `self` there is no `user`, and `fetchUser` then asks for the account itself.
  const user = isSupport ? (await invokeRequest(new Api.help.GetSupport()))?.user : await fetchUser(request.user);
  const chat = user && toAppChat(user, isSupport);
  if (!chat) return undefined;

  // Reached only once a chat could be built, so a failed lookup stores no user and queues no
  // update.
  const [appUser] = takeUsers([user]);
  queueUpdate({ '@type': 'updateChat', id: chat.id, chat, noTopChatsRequest: true });
  return { chat, user: appUser };
}

/**
 * The request takes a list. With one id in it, the first entry is the answer, or undefined if the
 * list is empty or missing.
 */
async function fetchUser(user: PeerReference | undefined) {
  const id = user ? toInputUser(user) : new Api.InputUserSelf();
  return (await invokeRequest(new Api.users.GetUsers({ id: [id] })))?.[0];
}

export async function getChatByUsername(username: string) {
  return takeResolvedPeer(
    await invokeRequest(new Api.contacts.ResolveUsername({ username }), { shouldIgnoreErrors: true }),
  );
}

export async function getChatByPhoneNumber(phone: string) {
  return takeResolvedPeer(await invokeRequest(new Api.contacts.ResolvePhone({ phone }), { shouldIgnoreErrors: true }));
}

function takeResolvedPeer(answer: Api.contacts.ResolvedPeer | undefined) {
  if (!answer) return undefined;

  // Chats go first: if the answer has a chat as well as users, the chat is the one that was found.
  // For a person, `chats` is empty and the first user is taken.
  const [found] = [...answer.chats, ...answer.users];
  const chat = found && toAppChat(found);
  if (!chat) return undefined;

  return { chat, user: takePeers(answer).users.at(0) };
}

/** Loads which actions to offer in a chat that somebody else has started, such as blocking the sender. */
export async function fetchChatSettings({ id, accessHash }: PeerReference) {
  const answer = await invokeRequest(new Api.messages.GetPeerSettings({ peer: toInputPeer({ id, accessHash }) }), {
    abortControllerChatId: id,
  });
  // The users of the answer are taken only if there is one.
  return answer && { users: takeUsers(answer.users), settings: toAppChatSettings(answer.settings) };
}

/** Loads the groups that can be linked to a channel for its comments. */
export async function fetchGroupsForDiscussion() {
  return takeChats(await invokeRequest(new Api.channels.GetGroupsForDiscussion()));
}

/** Loads channels that are similar to this one. */
export async function fetchChannelRecommendations({ chat }: { chat: PeerReference }) {
  const channel = toInputChannel(chat);
  return takeChats(await invokeRequest(new Api.channels.GetChannelRecommendations({ channel })));
}

/**
 * Shared by the requests that answer with chats alone, hence the empty list of users. A missing
 * answer stays undefined.
 */
function takeChats(answer: Api.messages.TypeChats | undefined) {
  return answer && takePeers({ users: [], chats: answer.chats }).chats;
}
