/*
 * Requests one slice of a channel's members, chosen by list type and offset. The users and chats
 * of the answer are stored before the raw answer is returned, so that later requests can find them
 * in the store.
 */
import { MEMBERS_LOAD_SLICE } from '../../../../shared/constants';
import { Api } from '../../../kordex';
import { type PeerReference, toInputChannel } from '../../builders/input/inputPeers';
import { invokeRequest } from '../../client';
import { addEntitiesToLocalDb } from '../../localDb';

export type MemberListType = 'recent' | 'kicked' | 'admin';

export async function requestMembers({ id, accessHash }: PeerReference, type: MemberListType, offset?: number) {
  const answer = await invokeRequest(
    new Api.channels.GetParticipants({
      channel: toInputChannel({ id, accessHash }),
      filter: toFilter(type),
      offset,
      limit: MEMBERS_LOAD_SLICE,
    }),
    { abortControllerChatId: id },
  );
  // Covers a missing answer as well as one without a list. `fetchMembers` passes the `undefined`
  // on.
  if (!(answer instanceof Api.channels.ChannelParticipants)) return undefined;

  addEntitiesToLocalDb([...answer.users, ...answer.chats]);
  return answer;
}

function toFilter(type: MemberListType) {
  if (type === 'kicked') return new Api.ChannelParticipantsKicked({ q: '' });
  return type === 'admin' ? new Api.ChannelParticipantsAdmins() : new Api.ChannelParticipantsRecent();
}
