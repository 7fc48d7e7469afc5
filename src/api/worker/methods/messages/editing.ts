import { emojiOnlyCountOf } from '../../../../shared/localMessages/emojiOnlyCount';
import { serverNowSeconds } from '../../../../shared/serverTime';
import type { AppMessage, AppMessageContent, AppMessageEntity } from '../../../../shared/types';
import { Api } from '../../../kordex';
import { type PeerReference, toInputPeer } from '../../builders/input/inputPeers';
import { toProtocolEntity } from '../../builders/input/inputText';
import { invokeRequest, reportError } from '../../client';
import { LATE_CHANGE_OPTIONS, sendUnlessNewer } from '../../lateChanges';
import { queueUpdate } from '../../updates/queue';
import { invokeUntilFinished } from '../unfinishedRequests';
import { hasMessages, takeMessages } from './answers';
import { makeMessageRequest } from './messageRequest';

/**
 * Errors that the user isn't told: the edit was sent twice because its first
 * answer got lost, or the message has been deleted.
 */
const SILENT_EDIT_ERRORS = ['MESSAGE_NOT_MODIFIED', 'MESSAGE_ID_INVALID'];

export type MessageEdit = {
  chat: PeerReference;
  message: AppMessage;
  text?: string;
  entities?: AppMessageEntity[];
  noWebPage?: boolean;
  /** When the user finished the edit, in seconds of the server's clock. */
  editedAt?: number;
};

/**
 * The page shows the new text at once. If the server refuses the edit, the page gets the old text again. The same message
 * may have been edited on another device since then. In that case, the page gets the newer text.
 */
export async function editMessage({
  chat,
  message,
  text = '',
  entities,
  noWebPage,
  editedAt = serverNowSeconds(),
}: MessageEdit): Promise<'accepted' | 'refused'> {
  const { id, date, content, emojiOnlyCount, isScheduled } = message;
  const show = (patch: Pick<AppMessage, 'content' | 'emojiOnlyCount'>) => {
    const name = isScheduled ? 'updateScheduledMessage' : 'updateMessage';
    queueUpdate({ '@type': name, id, chatId: chat.id, message: patch });
  };

  const newContent: AppMessageContent = { ...content, ...(text && { text: { text, entities } }) };
  show({ content: newContent, emojiOnlyCount: emojiOnlyCountOf(newContent, undefined) });

  const request = new Api.messages.EditMessage({
    message: text,
    entities: entities?.map(toProtocolEntity),
    peer: toInputPeer(chat),
    id,
    scheduleDate: isScheduled ? date : undefined,
    noWebpage: noWebPage,
  });
  try {
    await sendUnlessNewer(
      editedAt,
      async () => !isScheduled && showNewerEdit(chat, id, editedAt),
      () => invokeRequest(request, { ...LATE_CHANGE_OPTIONS, shouldThrow: true, shouldRetryOnTimeout: true }),
    );
  } catch (error) {
    const { message: reason } = error as Error;
    if (!SILENT_EDIT_ERRORS.includes(reason)) {
      reportError(reason);
      show({ content, emojiOnlyCount });
      return 'refused';
    }
  }
  return 'accepted';
}

async function showNewerEdit(chat: PeerReference, messageId: number, editedAt: number) {
  const answer = await invokeRequest(makeMessageRequest(chat, messageId), { shouldIgnoreErrors: true });
  const [message] = hasMessages(answer) ? takeMessages(answer).messages : [];
  if (!message?.editDate || message.editDate <= editedAt) return false;
  queueUpdate({ '@type': 'updateMessage', id: messageId, chatId: chat.id, message });
  return true;
}

export async function pinMessage({
  chat,
  messageId,
  isUnpin,
  isOneSide,
  isSilent,
}: {
  chat: PeerReference;
  messageId: number;
  isUnpin?: boolean;
  isOneSide?: boolean;
  isSilent?: boolean;
}) {
  await invokeRequest(
    new Api.messages.UpdatePinnedMessage({
      peer: toInputPeer(chat),
      id: messageId,
      unpin: isUnpin,
      pmOneside: isOneSide,
      silent: isSilent,
    }),
  );
}

export async function unpinAllMessages({ chat, threadId }: { chat: PeerReference; threadId?: number }) {
  const peer = toInputPeer(chat);
  return invokeUntilFinished(new Api.messages.UnpinAllMessages({ peer, topMsgId: threadId || undefined }));
}
