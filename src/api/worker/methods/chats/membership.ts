import type { AppInvitePreview } from '../../../../shared/types';
import { Api } from '../../../kordex';
import { toAppChat } from '../../builders/chats';
import { toInputChannel } from '../../builders/input/inputPeers';
import { toAppPhoto } from '../../builders/media';
import { toAppName } from '../../builders/names';
import { invokeRequest } from '../../client';
import { addEntitiesToLocalDb, addPhotoToLocalDb } from '../../localDb';
import { protocolIdOf } from '../../peerIds';
import { queueUpdate } from '../../updates/queue';

type ChannelReference = { channelId: string; accessHash?: string };

/** Whoever was removed from the chat already needs no message, so the page decides whether to show one. */
const LEAVING_OPTIONS = { shouldReturnTrue: true, shouldIgnoreErrors: true } as const;

/** Returns the chat if the user is allowed to open it, and otherwise a preview of the invite. */
export async function openChatByInvite(hash: string) {
  const answer = await invokeRequest(new Api.messages.CheckChatInvite({ hash }));
  if (!answer) return undefined;

  if (answer instanceof Api.ChatInvite) {
    addPhotoToLocalDb(answer.photo);
    return { invite: toInvitePreview(answer, hash) };
  }

  const chat = toAppChat(answer.chat);
  if (!chat) return undefined;
  addEntitiesToLocalDb([answer.chat]);
  queueUpdate({ '@type': 'updateChat', id: chat.id, chat });
  return { chatId: chat.id };
}

function toInvitePreview(invite: Api.ChatInvite, hash: string): AppInvitePreview {
  const { title, about, participantsCount, broadcast, requestNeeded, photo } = invite;
  return {
    title: toAppName(title),
    about,
    hash,
    participantsCount,
    isChannel: broadcast,
    isRequestNeeded: requestNeeded,
    photo: toAppPhoto(photo),
  };
}

/** Throws the server's error, also when an administrator has to approve the user first. */
export async function importChatInvite({ hash }: { hash: string }) {
  const answer = await invokeRequest(new Api.messages.ImportChatInvite({ hash }), { shouldThrow: true });
  return answer instanceof Api.Updates && answer.chats.length ? toAppChat(answer.chats[0]) : undefined;
}

/** Throws the server's errors, as `importChatInvite` does. */
export async function joinChannel({ channelId, accessHash }: ChannelReference) {
  const channel = toInputChannel({ id: channelId, accessHash });
  return invokeRequest(new Api.channels.JoinChannel({ channel }), { shouldThrow: true, shouldReturnTrue: true });
}

export async function leaveChannel({ channelId, accessHash }: ChannelReference) {
  const channel = toInputChannel({ id: channelId, accessHash });
  return invokeRequest(new Api.channels.LeaveChannel({ channel }), LEAVING_OPTIONS);
}

export async function deleteChannel({ channelId, accessHash }: ChannelReference) {
  const channel = toInputChannel({ id: channelId, accessHash });
  return invokeRequest(new Api.channels.DeleteChannel({ channel }), LEAVING_OPTIONS);
}

export async function deleteChat({ chatId }: { chatId: string }) {
  return invokeRequest(new Api.messages.DeleteChat({ chatId: protocolIdOf(chatId, 'chat') }), LEAVING_OPTIONS);
}
