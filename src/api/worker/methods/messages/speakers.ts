/*
 * Tells the server what the user is doing in a chat and under which identity they write there. The
 * functions return their results directly and queue no updates here. Reporting an action and
 * loading the identities ignore errors and carry the chat's id for the abort controller, while
 * saving the chosen identity does neither.
 */
import { CHAT_MAIN_THREAD_ID } from '../../../../shared/constants';
import type { AppPeer } from '../../../../shared/types';
import { Api } from '../../../kordex';
import { toAppSendAsPeer } from '../../builders/chats';
import { type PeerReference, toInputPeer } from '../../builders/input/inputPeers';
import { invokeRequest } from '../../client';
import { isDebugLogEnabled } from '../../log';
import { takePeers } from '../answeredPeers';

/**
 * The names that `sendMessageAction` accepts. The actions have no fields that differ between
 * calls, so one object of each kind is reused. A name that isn't listed here sends no request.
 */
const ACTIONS = new Map<string, Api.TypeSendMessageAction>([
  ['cancel', new Api.SendMessageCancelAction()],
  ['typing', new Api.SendMessageTypingAction()],
  ['recordAudio', new Api.SendMessageRecordAudioAction()],
  ['chooseSticker', new Api.SendMessageChooseStickerAction()],
  ['playingGame', new Api.SendMessageGamePlayAction()],
]);

/** Shows the other members that the user is typing, recording or sending a file. */
export async function sendMessageAction({
  peer,
  threadId,
  action: { type },
}: {
  peer: PeerReference;
  threadId?: number;
  action: { type: string };
}) {
  const action = ACTIONS.get(type);
  if (!action) {
    if (isDebugLogEnabled()) console.warn('Unsupported message action', type);
    return undefined;
  }
  // The main thread isn't a topic for the server, so its id is left out of the request. The abort
  // controller still gets the `threadId` as it was passed.
  return invokeRequest(
    new Api.messages.SetTyping({
      peer: toInputPeer(peer),
      topMsgId: threadId === CHAT_MAIN_THREAD_ID ? undefined : threadId,
      action,
    }),
    { shouldIgnoreErrors: true, abortControllerChatId: peer.id, abortControllerThreadId: threadId },
  );
}

/** Loads the identities that the user may choose for writing in the chat. */
export async function fetchSendAs({ chat }: { chat: PeerReference }) {
  const answer = await invokeRequest(new Api.channels.GetSendAs({ peer: toInputPeer(chat) }), {
    shouldIgnoreErrors: true,
    abortControllerChatId: chat.id,
  });
  return answer && { ...takePeers(answer), sendAs: answer.peers.map(toAppSendAsPeer) };
}

export async function saveDefaultSendAs({ sendAs, chat }: { sendAs: AppPeer; chat: PeerReference }) {
  return invokeRequest(
    new Api.messages.SaveDefaultSendAs({
      peer: toInputPeer(chat),
      sendAs: toInputPeer(sendAs),
    }),
  );
}
