/*
 * Changes the photo, the title and the description of a chat. Photo and title have separate
 * requests for channels and basic groups, so the kind of the id picks one: a channel needs its
 * access hash, and a basic group only its id.
 */
import type { AppPhoto } from '../../../../shared/types';
import { Api } from '../../../kordex';
import { toInputPhoto } from '../../builders/input/inputObjects';
import { type PeerReference, toInputChannel, toInputPeer } from '../../builders/input/inputPeers';
import { invokeRequest } from '../../client';
import { peerKindOf, protocolIdOf } from '../../peerIds';
import { uploadRequestFile } from '../uploads';

/** Sets a new photo or an earlier one of the chat, or removes the current one. */
export async function editChatPhoto({
  chatId,
  accessHash,
  photo: source,
}: {
  chatId: string;
  accessHash?: string;
  photo?: File | AppPhoto;
}) {
  const photo = await toInputChatPhoto(source);
  // No photo here means that the given one couldn't be turned into input or uploaded. Removing the
  // photo is a different case, with an object of its own, and does send a request.
  if (!photo) return false;
  return invokeRequest(
    peerKindOf(chatId) === 'channel'
      ? new Api.channels.EditPhoto({ channel: toInputChannel({ id: chatId, accessHash }), photo })
      : new Api.messages.EditChatPhoto({ chatId: protocolIdOf(chatId, 'chat'), photo }),
    { shouldReturnTrue: true },
  );
}

async function toInputChatPhoto(source: File | AppPhoto | undefined) {
  if (!source) return new Api.InputChatPhotoEmpty();
  // A `File` has no `id`, so this tells an earlier photo from a new file. Only the file has to be
  // uploaded.
  if ('id' in source) {
    const id = toInputPhoto(source);
    return id && new Api.InputChatPhoto({ id });
  }
  const file = await uploadRequestFile(source);
  return file && new Api.InputChatUploadedPhoto({ file });
}

export async function updateChatTitle({ id, accessHash }: PeerReference, title: string) {
  return invokeRequest(
    peerKindOf(id) === 'channel'
      ? new Api.channels.EditTitle({ channel: toInputChannel({ id, accessHash }), title })
      : new Api.messages.EditChatTitle({ chatId: protocolIdOf(id, 'chat'), title }),
    { shouldReturnTrue: true },
  );
}

/**
 * This request takes a peer of either kind, so no choice is needed.
 */
export function updateChatAbout({ id, accessHash }: PeerReference, about: string) {
  return invokeRequest(new Api.messages.EditChatAbout({ peer: toInputPeer({ id, accessHash }), about }));
}
