/*
 * Sends the user's complaint about a chat or person, or about one of their profile photos, to the
 * server. Both functions turn the page's peer and reason into protocol objects first, and a
 * missing description goes out as an empty string.
 */
import type { AppPhoto, AppReportReason } from '../../../../shared/types';
import { Api } from '../../../kordex';
import { toInputPhoto } from '../../builders/input/inputObjects';
import { type PeerReference, toInputPeer } from '../../builders/input/inputPeers';
import { toInputReportReason } from '../../builders/input/inputPrivacy';
import { invokeRequest } from '../../client';

type Report = { peer: PeerReference; reason: AppReportReason; description?: string };

export async function reportPeer({ peer, reason, description = '' }: Report) {
  return invokeRequest(
    new Api.account.ReportPeer({
      peer: toInputPeer(peer),
      reason: toInputReportReason(reason),
      message: description,
    }),
  );
}

export async function reportProfilePhoto({ peer, photo, reason, description = '' }: Report & { photo: AppPhoto }) {
  const photoId = toInputPhoto(photo);
  // Without an input photo the request could not name its subject, so nothing is sent.
  if (!photoId) return undefined;
  return invokeRequest(
    new Api.account.ReportProfilePhoto({
      peer: toInputPeer(peer),
      photoId,
      reason: toInputReportReason(reason),
      message: description,
    }),
  );
}
