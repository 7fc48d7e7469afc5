import type { AppChat, AppInputReplyInfo, AppPeer } from '../../../../shared/types';
import { toInputPeer } from '../../builders/input/inputPeers';
import { toInputReplyTo } from '../../builders/input/inputText';

/** Where a message goes, and how. */
export type Destination = {
  chat: AppChat;
  replyInfo?: AppInputReplyInfo;
  isSilent?: boolean;
  /** Seconds. */
  scheduledAt?: number;
  sendAs?: AppPeer;
};

export function toDestinationFields({ chat, replyInfo, isSilent, scheduledAt, sendAs }: Destination) {
  return {
    clearDraft: true,
    peer: toInputPeer(chat),
    replyTo: replyInfo && toInputReplyTo(replyInfo),
    silent: isSilent,
    scheduleDate: scheduledAt || undefined,
    sendAs: sendAs && toInputPeer(sendAs),
  };
}
