import { dropFalsy, indexByKey } from '../../../../shared/collections';
import type { AppChat, AppMessage } from '../../../../shared/types';
import { Api } from '../../../kordex';
import { type PeerEntity, peerEntityKey, toAppChatFromDialog } from '../../builders/chats';
import { type PeerReference, toInputDialogPeer } from '../../builders/input/inputPeers';
import { messageRecordOf } from '../../builders/messages/messages';
import { invokeRequest } from '../../client';
import { addEntitiesToLocalDb } from '../../localDb';
import { setTimer } from '../../surroundings';
import { COMMON_BOX_ID, readPts } from '../../updates/boxes';
import { emitThreadInfoUpdates, scheduleChatUnmute } from '../../updates/converter';
import { checkCommonBoxState, requestChannelDifference } from '../../updates/manager';
import { queueUpdate } from '../../updates/queue';
import { addMessagesToLocalDb, type MessagesAnswer } from '../messages/answers';

type DialogsAnswer = MessagesAnswer & { dialogs: Api.TypeDialog[] };

export type LoadedDialog = { dialog: Api.Dialog; chat: AppChat; lastMessage: AppMessage | undefined };

/** Stores an answer with entries of the chat list and builds their records. All such answers pass here. */
export function takeDialogs(answer: DialogsAnswer): LoadedDialog[] {
  addEntitiesToLocalDb([...answer.users, ...answer.chats]);
  addMessagesToLocalDb(answer.messages);
  emitThreadInfoUpdates(answer.messages);

  const entities = indexEntities(answer);
  const lastMessages = indexByKey(dropFalsy(answer.messages.map(messageRecordOf)), 'chatId');
  return answer.dialogs.flatMap((dialog) => {
    if (!(dialog instanceof Api.Dialog)) return [];
    const entity = entities.get(peerEntityKey(dialog.peer));
    const chat = entity && toAppChatFromDialog(dialog, entity);
    if (!chat) return [];

    scheduleChatUnmute(chat.id, chat.muteUntil);
    return { dialog, chat, lastMessage: lastMessages[chat.id] };
  });
}

/**
 * Finds users and chats by their keys. An answer joined from several may contain one
 * twice, the second time with only some fields.
 */
function indexEntities({ users, chats }: MessagesAnswer) {
  const entities = new Map<string, PeerEntity>();
  const add = (kind: 'user' | 'chat', entity: PeerEntity) => {
    const key = `${kind}${entity.id}`;
    const isMin = 'min' in entity && entity.min;
    if (!isMin || !entities.has(key)) entities.set(key, entity);
  };
  for (const user of users) add('user', user);
  for (const chat of chats) add('chat', chat);
  return entities;
}

/**
 * Returns the newer message. Besides those of the server, the chat with service
 * notifications has local messages of this client.
 */
export function latestOf(serverMessage: AppMessage | undefined, localMessage: AppMessage | undefined) {
  if (!localMessage || !serverMessage) return localMessage ?? serverMessage;
  // Messages of the same second are compared by their ids.
  const lead = localMessage.date - serverMessage.date || localMessage.id - serverMessage.id;
  return lead > 0 ? localMessage : serverMessage;
}

/** How long to wait for updates that an answer has already counted. Doubles each time. */
const AGREEMENT_WAIT_MS = 1000;
const MAX_AGREEMENT_WAIT_MS = 3_600_000;

/** Chats whose counters have to be requested again. */
const doubtfulChats = new Map<string, { waitMs: number; cancel?: () => void }>();

/**
 * Loads the page's record of a chat again. The page also counts new messages by itself. If the answer and the updates so
 * far don't match, it would miss some or count them twice, so the server is asked again later.
 */
export async function requestChatUpdate({
  chat: reference,
  lastLocalMessage,
}: {
  chat: PeerReference;
  lastLocalMessage?: AppMessage;
}) {
  const { id } = reference;
  const answer = await invokeRequest(new Api.messages.GetPeerDialogs({ peers: [toInputDialogPeer(reference)] }));
  const loaded = answer && takeDialogs(answer)[0];
  if (!loaded) return undefined;

  const { dialog, chat, lastMessage } = loaded;
  const toldPts = readPts(dialog.pts ? id : COMMON_BOX_ID);
  const pts = dialog.pts || answer.state.pts;
  noteAgreement(id, !toldPts || toldPts === pts);
  if (dialog.pts && toldPts && toldPts < pts) requestChannelDifference(id);
  checkCommonBoxState(answer.state);
  return { ...chat, lastMessage: latestOf(lastMessage, lastLocalMessage) };
}

function noteAgreement(id: string, isAgreed: boolean) {
  const { waitMs = AGREEMENT_WAIT_MS, cancel } = doubtfulChats.get(id) ?? {};
  cancel?.();
  doubtfulChats.delete(id);
  if (isAgreed) return;

  const askAgain = () => {
    doubtfulChats.set(id, { waitMs: Math.min(waitMs * 2, MAX_AGREEMENT_WAIT_MS) });
    // The page makes the request, since it knows whether the account still has the chat.
    queueUpdate({ '@type': 'requestChatUpdate', id });
  };
  doubtfulChats.set(id, { waitMs, cancel: setTimer(askAgain, waitMs) });
}
