import { Api } from '../../schema';
import { messageOf, peerOf } from '../inputs';
import type { On } from '../registry';
import { previewOf } from './linkPreviews';

/** What a message says in other words: its links, its translation, its recording. */
export function addMessageTextMethods(on: On): void {
  on(Api.messages.GetWebPagePreview, ({ message }) => previewOf(message) ?? new Api.MessageMediaEmpty());

  on(Api.messages.GetExtendedMedia, (_request, call) => call.news.answer(call.userId));

  on(Api.messages.TranslateText, ({ peer: input, id, text }, call) => {
    const peer = input && peerOf(call, input);
    const sources = peer
      ? (id ?? []).map((one) => {
          const { text: source, entities = [] } = messageOf(call, peer, one);
          return new Api.TextWithEntities({ text: source, entities });
        })
      : (text ?? []);
    // No dictionary is at hand; the words come back marked, so that a translation can be seen.
    const result = sources.map((source) => new Api.TextWithEntities({ text: `[${source.text}]`, entities: [] }));
    return new Api.messages.TranslateResult({ result });
  });

  on(Api.messages.TranscribeAudio, (_request, call) => {
    const transcriptionId = call.world.randomLong();
    return new Api.messages.TranscribedAudio({ transcriptionId, text: 'This is what the voice message says.' });
  });
}
