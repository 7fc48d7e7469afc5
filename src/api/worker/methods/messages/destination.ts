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
  /** The text that is being written in the chat does not go with the message. */
  shouldKeepDraft?: boolean;
};

export function toDestinationFields({ chat, replyInfo, isSilent, scheduledAt, sendAs, shouldKeepDraft }: Destination) {
  return {
    clearDraft: !shouldKeepDraft,
    peer: toInputPeer(chat),
    replyTo: replyInfo && toInputReplyTo(replyInfo),
    silent: isSilent,
    scheduleDate: scheduledAt || undefined,
    sendAs: sendAs && toInputPeer(sendAs),
  };
}
