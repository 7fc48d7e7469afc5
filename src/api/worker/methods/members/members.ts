import { MAX_INT_32 } from '../../../../shared/constants';
import type { AppChatBannedRights } from '../../../../shared/types';
import { Api } from '../../../kordex';
import { toAppChatMember } from '../../builders/chats';
import { type PeerReference, toInputChannel, toInputUser } from '../../builders/input/inputPeers';
import { toAppUsersAndStatuses } from '../../builders/users';
import { invokeRequest, reportError } from '../../client';
import { getOwnUserId } from '../../ownUser';
import { peerKindOf, protocolIdOf } from '../../peerIds';
import { invite } from './invitations';
import { type MemberListType, requestMembers } from './lists';
import { updateChatMemberBannedRights } from './rights';

const NOTHING_ALLOWED: Required<Omit<AppChatBannedRights, 'untilDate'>> = {
  viewMessages: true,
  sendMessages: true,
  sendMedia: true,
  sendStickers: true,
  sendGifs: true,
  sendGames: true,
  sendInline: true,
  embedLinks: true,
  sendPolls: true,
  changeInfo: true,
  inviteUsers: true,
  pinMessages: true,
  manageTopics: true,
  sendPhotos: true,
  sendVideos: true,
  sendRoundvideos: true,
  sendAudios: true,
  sendVoices: true,
  sendDocs: true,
  sendPlain: true,
};

export async function fetchMembers(
  chatId: string,
  accessHash: string | undefined,
  type: MemberListType = 'recent',
  offset?: number,
) {
  const answer = await requestMembers({ id: chatId, accessHash }, type, offset);
  return answer && { members: answer.participants.map(toAppChatMember), ...toAppUsersAndStatuses(answer.users) };
}

/** Returns the ids of users who can only join by a link, or `undefined` if the server refuses the request. */
export async function addChatMembers(chat: PeerReference, users: PeerReference[]) {
  try {
    return await (peerKindOf(chat.id) === 'channel' ? inviteTogether(chat, users) : inviteEach(chat, users));
  } catch (error) {
    reportError((error as Error).message);
    return undefined;
  }
}

function inviteTogether({ id, accessHash }: PeerReference, users: PeerReference[]) {
  const request = new Api.channels.InviteToChannel({
    channel: toInputChannel({ id, accessHash }),
    users: users.map(toInputUser),
  });
  return invite(
    request,
    users.map((user) => user.id),
  );
}

async function inviteEach(chat: PeerReference, users: PeerReference[]) {
  const chatId = protocolIdOf(chat.id, 'chat');
  const refusedIds = await Promise.all(
    users.map(({ id, accessHash }) =>
      invite(new Api.messages.AddChatUser({ chatId, userId: toInputUser({ id, accessHash }) }), [id]),
    ),
  );
  return refusedIds.flat();
}

/** Removes a member. In channels and supergroups this is a ban, since the member could come back at once otherwise. */
export async function deleteChatMember(chat: PeerReference, user: PeerReference) {
  return peerKindOf(chat.id) === 'channel'
    ? updateChatMemberBannedRights({ chat, user, bannedRights: NOTHING_ALLOWED, untilDate: MAX_INT_32 })
    : deleteChatUser({ chat, user });
}

/** Removes a member from a basic group. With the own user, the account leaves the group. */
export async function deleteChatUser({ chat, user }: { chat: PeerReference; user: PeerReference }) {
  if (peerKindOf(chat.id) !== 'chat') return undefined;
  return invokeRequest(
    new Api.messages.DeleteChatUser({
      chatId: protocolIdOf(chat.id, 'chat'),
      userId: toInputUser(user),
    }),
    // After leaving, the page decides what to tell.
    { shouldReturnTrue: true, shouldIgnoreErrors: user.id === getOwnUserId() },
  );
}
