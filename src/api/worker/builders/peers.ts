/*
 * Builds the plain forms of a peer's colour and emoji status, with document and emoji ids as
 * strings.
 */
import type { AppEmojiStatus, AppPeerColor } from '../../../shared/types';
import { Api } from '../../kordex';

export function toAppPeerColor({ color, backgroundEmojiId }: Api.PeerColor): AppPeerColor {
  return { color, backgroundEmojiId: backgroundEmojiId?.toString() };
}

/**
 * Only a status with a time limit carries until.
 */
export function toAppEmojiStatus(status: Api.TypeEmojiStatus): AppEmojiStatus | undefined {
  if (status instanceof Api.EmojiStatus) return { documentId: status.documentId.toString() };
  if (status instanceof Api.EmojiStatusUntil) {
    return { documentId: status.documentId.toString(), until: status.until };
  }
  // Any other kind of status counts as having none.
  return undefined;
}
