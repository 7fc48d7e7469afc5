/*
 * Loads the list of languages, whole language packs and single texts. The requests for texts pass
 * through `toServerLangCode`, so callers use the plain language code throughout.
 */
import { dropFalsy } from '../../../../shared/collections';
import { DEFAULT_LANG_PACK } from '../../../../shared/constants';
import type { AppLangPack, AppLanguage } from '../../../../shared/types';
import { Api } from '../../../kordex';
import { toAppLangString, toAppLangStrings } from '../../builders/settings';
import { invokeRequest } from '../../client';
import { plainFieldsOf } from '../../plainFields';

/** For these languages, the server keeps the texts that all clients share under another code. */
const LANGUAGES_WITH_RAW_TEXTS = new Set(['ar', 'fa', 'id', 'ko', 'uz', 'en']);

export async function fetchLanguages(): Promise<AppLanguage[] | undefined> {
  const answer = await invokeRequest(new Api.langpack.GetLanguages({ langPack: DEFAULT_LANG_PACK }));
  return answer?.map(plainFieldsOf);
}

/** Loads the texts of several packs. If they share a key, the first pack's text is used. */
export async function fetchLangPack({
  sourceLangPacks,
  langCode,
}: {
  sourceLangPacks: readonly string[];
  langCode: string;
}) {
  const code = toServerLangCode(langCode);
  // The packs are requested at once. `Promise.all` keeps their order, which decides below whose
  // text is used.
  const answers = await Promise.all(
    sourceLangPacks.map((langPack) => invokeRequest(new Api.langpack.GetLangPack({ langPack, langCode: code }))),
  );
  // A pack that failed to load is left out, and the others are still used.
  const packs = dropFalsy(answers).map(toAppLangStrings);
  // With `Object.assign`, later sources win, so the packs are reversed to let the first one win.
  // For packs A and B that share a key, B is written first and A replaces its text. The result is
  // `undefined` only if no pack was loaded.
  return packs.length ? { langPack: Object.assign({}, ...packs.reverse()) as AppLangPack } : undefined;
}

export async function fetchLangStrings({
  langPack,
  langCode,
  keys,
}: {
  langPack: string;
  langCode: string;
  keys: string[];
}) {
  const request = new Api.langpack.GetStrings({ langPack, langCode: toServerLangCode(langCode), keys });
  const answer = await invokeRequest(request);
  return answer?.map(toAppLangString);
}

function toServerLangCode(langCode: string) {
  // For example, `en` becomes `en-raw`, while `de` is sent unchanged.
  return LANGUAGES_WITH_RAW_TEXTS.has(langCode) ? `${langCode}-raw` : langCode;
}
