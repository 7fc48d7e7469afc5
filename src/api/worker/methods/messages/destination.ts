import type { Destination } from '../../../../shared/localMessages/localMessages';
import { toInputPeer } from '../../builders/input/inputPeers';
import { toInputReplyTo } from '../../builders/input/inputText';
import { isDraftNewer } from '../../drafts';

export function toDestinationFields({ chat, replyInfo, isSilent, scheduledAt, sendAs, shouldKeepDraft }: Destination) {
  return {
    clearDraft: !shouldKeepDraft && !isDraftNewer({ chat, replyInfo }),
    peer: toInputPeer(chat),
    replyTo: replyInfo && toInputReplyTo(replyInfo),
    silent: isSilent,
    scheduleDate: scheduledAt || undefined,
    sendAs: sendAs && toInputPeer(sendAs),
  };
}
