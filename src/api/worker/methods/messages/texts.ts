/*
 * Asks the server for texts derived from messages or typed text: translations, transcriptions and
 * link previews, and also for the state of paid media. Translations of chat messages and
 * transcriptions are both queued as updates and returned, so the page's state and the caller each
 * get them. Without an answer, no update is queued.
 */
import type { AppFormattedText } from '../../../../shared/types';
import { Api } from '../../../kordex';
import { toAppFormattedText } from '../../builders/formattedText';
import { type PeerReference, toInputPeer } from '../../builders/input/inputPeers';
import { toProtocolEntity, toTextWithEntities } from '../../builders/input/inputText';
import { toAppWebPage } from '../../builders/messages/messageContent';
import { invokeRequest } from '../../client';
import { queueUpdate } from '../../updates/queue';

/**
 * Either messages of a chat or loose texts, never both. The `undefined` members let a check of
 * `source.chat` decide which of the two it is.
 */
type TranslationSource =
  | { chat: PeerReference; messageIds: number[]; text?: undefined }
  | { text: AppFormattedText[]; chat?: undefined; messageIds?: undefined };

export async function translateText({
  toLanguageCode,
  isAskedFor,
  ...source
}: TranslationSource & { toLanguageCode: string; isAskedFor?: boolean }): Promise<AppFormattedText[] | undefined> {
  const answer = await invokeRequest(
    new Api.messages.TranslateText({
      ...(source.chat
        ? { peer: toInputPeer(source.chat), id: source.messageIds }
        : { text: source.text.map(toTextWithEntities) }),
      toLang: toLanguageCode,
    }),
    { isAskedFor },
  );
  if (!answer) return undefined;

  const translations = answer.result.map(({ text, entities }) => toAppFormattedText(text, entities));
  // Loose texts belong to no message, so only the caller gets their translations. For messages,
  // `translations` is parallel to `messageIds`: the first text belongs to the first id.
  if (source.chat) {
    const { chat, messageIds } = source;
    queueUpdate({ '@type': 'updateMessageTranslations', chatId: chat.id, messageIds, translations, toLanguageCode });
  }
  return translations;
}

/**
 * Starts the transcription of a voice message. If its text isn't complete
 * yet, the rest comes in updates with the same id.
 */
export async function transcribeAudio({ chat, messageId }: { chat: PeerReference; messageId: number }) {
  const request = new Api.messages.TranscribeAudio({ peer: toInputPeer(chat), msgId: messageId });
  // The message itself shows the error.
  const answer = await invokeRequest(request, { shouldIgnoreErrors: true });
  if (!answer) return undefined;

  // The id is a 64-bit integer in the protocol, which a plain number can't hold exactly. As a
  // string it can be compared with the id in later updates.
  const transcriptionId = answer.transcriptionId.toString();
  const { pending: isPending, text } = answer;
  queueUpdate({ '@type': 'updateTranscribedAudio', isPending, transcriptionId, text });
  return transcriptionId;
}

export async function fetchWebPagePreview({ text: { text, entities } }: { text: AppFormattedText }) {
  const answer = await invokeRequest(
    new Api.messages.GetWebPagePreview({ message: text, entities: entities?.map(toProtocolEntity) }),
  );
  // Any other kind of media in the answer means that there is no preview to show.
  return answer instanceof Api.MessageMediaWebPage ? toAppWebPage(answer) : undefined;
}

/** Requests the current state of paid media. If it has been bought, the server sends it as an update. */
export async function fetchExtendedMedia({ chat, ids }: { chat: PeerReference; ids: number[] }) {
  await invokeRequest(new Api.messages.GetExtendedMedia({ peer: toInputPeer(chat), id: ids }));
}
