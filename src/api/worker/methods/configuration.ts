import { Api } from '../../kordex';
import { configValuesOf, type EmojiSound, toAppConfig, toAppServerConfig } from '../builders/configuration';
import { invokeRequest } from '../client';
import { addDocumentToLocalDb } from '../localDb';

/** Returns `undefined` if the page, which passes the hash of its configuration, has the newest one. */
export async function fetchAppConfig(hash?: number) {
  const answer = await invokeRequest(new Api.help.GetAppConfig({ hash }));
  if (!(answer instanceof Api.help.AppConfig)) return undefined;

  const values = configValuesOf(answer);
  for (const sound of Object.values(values.emojies_sounds ?? {})) addSoundToLocalDb(sound);
  return toAppConfig(values, answer.hash);
}

/** Stores the sound as a document, so that the page can load it like any other. */
function addSoundToLocalDb({ id, access_hash: accessHash }: EmojiSound) {
  addDocumentToLocalDb(
    new Api.Document({
      id: BigInt(id),
      accessHash: BigInt(accessHash),
      dcId: 1,
      mimeType: 'audio/ogg',
      fileReference: new Uint8Array(),
      size: 0n,
      date: 0,
      attributes: [],
    }),
  );
}

export async function fetchConfig() {
  const answer = await invokeRequest(new Api.help.GetConfig());
  return answer && toAppServerConfig(answer);
}
