import type { AppChatAdminRights, AppChatBannedRights } from '../../../../shared/types';
import { Api } from '../../../kordex';
import { toAdminRights, toBannedRights } from '../../builders/input/inputObjects';
import { type PeerReference, toInputChannel, toInputPeer, toInputUser } from '../../builders/input/inputPeers';
import { invokeRequest } from '../../client';

/** Sets what members may not do, unless they have rights of their own. */
export async function updateChatDefaultBannedRights({
  chat,
  bannedRights,
}: {
  chat: PeerReference;
  bannedRights: AppChatBannedRights;
}) {
  return invokeRequest(
    new Api.messages.EditChatDefaultBannedRights({
      peer: toInputPeer(chat),
      bannedRights: toBannedRights(bannedRights),
    }),
    { shouldReturnTrue: true },
  );
}

export async function updateChatMemberBannedRights({
  chat,
  user,
  bannedRights,
  untilDate,
}: {
  chat: PeerReference;
  user: PeerReference;
  bannedRights: AppChatBannedRights;
  /** Unix time in seconds. Without it, the restriction has no end. */
  untilDate?: number;
}) {
  return invokeRequest(
    new Api.channels.EditBanned({
      channel: toInputChannel(chat),
      participant: toInputPeer(user),
      bannedRights: toBannedRights(bannedRights, untilDate),
    }),
    { shouldReturnTrue: true },
  );
}

export async function updateChatAdmin({
  chat,
  user,
  adminRights,
  customTitle = '',
}: {
  chat: PeerReference;
  user: PeerReference;
  adminRights: AppChatAdminRights;
  customTitle?: string;
}) {
  return invokeRequest(
    new Api.channels.EditAdmin({
      channel: toInputChannel(chat),
      userId: toInputUser(user),
      adminRights: toAdminRights(adminRights),
      rank: customTitle,
    }),
    { shouldReturnTrue: true },
  );
}
