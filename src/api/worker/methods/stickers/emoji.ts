/*
 * Loads custom emoji, the recent emoji statuses and the keywords of emoji. Statuses arrive as bare
 * document ids, which `fetchCustomEmoji` then resolves with a second request. Keywords arrive as
 * changes since a version, and the full table is requested as well if a keyword has lost emoji.
 */
import { Api } from '../../../kordex';
import { toAppStickers } from '../../builders/media';
import { invokeRequest } from '../../client';

const RECENT_STATUSES_LIMIT = 20;

export async function fetchCustomEmoji({ documentId: ids }: { documentId: string[] }) {
  // `fetchRecentEmojiStatuses` relies on this when none of its statuses has a document.
  if (!ids.length) return undefined;
  const answer = await invokeRequest(new Api.messages.GetCustomEmojiDocuments({ documentId: ids.map(BigInt) }));
  return answer && toAppStickers(answer);
}

export async function fetchRecentEmojiStatuses(hash = '0') {
  const answer = await invokeRequest(new Api.account.GetRecentEmojiStatuses({ hash: BigInt(hash) }));
  if (!(answer instanceof Api.account.EmojiStatuses)) return undefined;

  // The cut comes before the filter, so statuses without a document use up places: with 3 of them
  // among the first 20, 17 ids remain.
  const documentId = answer.statuses
    .slice(0, RECENT_STATUSES_LIMIT)
    .flatMap((status) => ('documentId' in status ? status.documentId.toString() : []));
  return { hash: answer.hash.toString(), emojiStatuses: await fetchCustomEmoji({ documentId }) };
}

/** Loads the keywords of emoji that have changed since the given version. */
export async function fetchEmojiKeywords({ language, fromVersion }: { language: string; fromVersion: number }) {
  const difference = await requestKeywords(language, fromVersion);
  if (!difference) return undefined;

  const shortened = difference.keywords.filter((entry) => entry instanceof Api.EmojiKeywordDeleted);
  // The page replaces the whole list of a keyword. The changes only name
  // the removed emoji, so the full table is needed.
  const table = shortened.length ? await requestKeywords(language, 0) : difference;
  if (!table) return undefined;

  const { langCode, version, keywords } = table;
  // For a repeated key `Object.fromEntries` keeps the last entry. The empty lists therefore have
  // to come first: a shortened keyword that is still in the table gets its remaining emoji, and
  // one that is gone stays empty.
  return {
    language: langCode,
    version,
    keywords: Object.fromEntries([
      ...shortened.map(({ keyword }): [string, string[]] => [keyword, []]),
      ...keywords
        .filter((entry) => entry instanceof Api.EmojiKeyword)
        .map(({ keyword, emoticons }): [string, string[]] => [keyword, emoticons]),
    ]),
  };
}

function requestKeywords(langCode: string, fromVersion: number) {
  return invokeRequest(new Api.messages.GetEmojiKeywordsDifference({ langCode, fromVersion }));
}
