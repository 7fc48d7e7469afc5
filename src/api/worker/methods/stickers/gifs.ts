/*
 * Loads, saves and searches GIFs. Saved and found GIFs both pass through `takeGifs`, which puts
 * their documents in the record store, where `saveGif` later needs them. A search goes through a
 * bot, which `findSearchBot` looks up first and then remembers.
 */
import type { AppVideo } from '../../../../shared/types';
import { Api } from '../../../kordex';
import { toInputUser } from '../../builders/input/inputPeers';
import { toAppVideo } from '../../builders/media';
import { invokeRequest } from '../../client';
import { GIF_BOT_USERNAME } from '../../constants';
import { addDocumentToLocalDb, addUserToLocalDb, localDb } from '../../localDb';
import { peerIdOf } from '../../peerIds';
import { toChosenDocument } from './chosenDocument';

/**
 * Just the id is kept. It counts only while `localDb.users` has that user, so after a refill of
 * the store the bot is looked up again and gets its new access hash.
 */
let searchBotId: string | undefined;

export async function fetchSavedGifs({ hash = '0' }: { hash?: string } = {}) {
  const answer = await invokeRequest(new Api.messages.GetSavedGifs({ hash: BigInt(hash) }));
  return answer instanceof Api.messages.SavedGifs
    ? { hash: answer.hash.toString(), gifs: takeGifs(answer.gifs) }
    : undefined;
}

function takeGifs(documents: readonly Api.TypeDocument[]): AppVideo[] {
  return documents.flatMap((document) => {
    // A document that can't be shown as a video is neither stored nor listed.
    const gif = toAppVideo(document);
    if (gif) addDocumentToLocalDb(document);
    return gif ?? [];
  });
}

export async function saveGif({ gif, shouldUnsave = false }: { gif: Pick<AppVideo, 'id'>; shouldUnsave?: boolean }) {
  // For an unknown document this reports an error and gives no id, so nothing is sent.
  const id = toChosenDocument(gif);
  return id && invokeRequest(new Api.messages.SaveGif({ id, unsave: shouldUnsave }), { shouldReturnTrue: true });
}

export async function searchGifs({
  query,
  offset = '',
  username = GIF_BOT_USERNAME,
}: {
  query: string;
  offset?: string;
  username?: string;
}) {
  const bot = await findSearchBot(username);
  const answer =
    bot &&
    (await invokeRequest(new Api.messages.GetInlineBotResults({ bot, peer: new Api.InputPeerEmpty(), query, offset })));
  if (!answer) return undefined;

  // Results without a document become an empty list, which `flatMap` drops.
  const documents = answer.results.flatMap((result) => ('document' in result && result.document) || []);
  return { nextOffset: answer.nextOffset, gifs: takeGifs(documents) };
}

/** Finds the bot's user. It has to be looked up for each account, because access hashes differ between accounts. */
async function findSearchBot(username: string) {
  const known = searchBotId && localDb.users[searchBotId];
  if (known) return toInputUser({ id: searchBotId!, accessHash: known.accessHash?.toString() });

  const answer = await invokeRequest(new Api.contacts.ResolveUsername({ username }), { shouldIgnoreErrors: true });
  const bot = answer?.users[0];
  if (!(bot instanceof Api.User)) return undefined;

  // The user has to be in the store, or the next search would not accept the remembered id.
  addUserToLocalDb(bot);
  searchBotId = peerIdOf(bot.id, 'user');
  return toInputUser({ id: searchBotId, accessHash: bot.accessHash?.toString() });
}
