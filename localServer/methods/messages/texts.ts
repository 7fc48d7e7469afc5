/*
 * Connects the requests about a message's text with the helpers that do the work. The handlers
 * find the messages or texts that a request means, and pass them to `previewOf`, `translate` or
 * `transcribe`. A link without a preview is answered with empty media.
 */
import { Api } from '../../schema';
import { messageOf, peerOf } from '../inputs';
import type { On } from '../registry';
import { previewOf } from './linkPreviews';
import { transcribe } from './transcripts';
import { translate } from './translations';

/** Previews of links, translations, and transcripts of recordings. */
export function addMessageTextMethods(on: On): void {
  on(
    Api.messages.GetWebPagePreview,
    ({ message }, { world }) => previewOf(world, message) ?? new Api.MessageMediaEmpty(),
  );

  on(Api.messages.GetExtendedMedia, (_request, call) => call.news.answer(call.userId));

  on(Api.messages.TranslateText, ({ peer: input, id, text, toLang }, call) => {
    const peer = input && peerOf(call, input);
    // With a peer, the texts are read from its stored messages by id, and `text` is ignored.
    // Without one, the request brings the texts itself. The results keep the order of the ids or
    // texts.
    const sources = peer
      ? (id ?? []).map((one) => {
          const { text: source, entities = [] } = messageOf(call, peer, one);
          return new Api.TextWithEntities({ text: source, entities });
        })
      : (text ?? []);
    return new Api.messages.TranslateResult({ result: sources.map((source) => translate(source, toLang)) });
  });

  on(Api.messages.TranscribeAudio, ({ peer: input, msgId }, call) =>
    transcribe(call.server, call.userId, messageOf(call, peerOf(call, input), msgId)),
  );
}
