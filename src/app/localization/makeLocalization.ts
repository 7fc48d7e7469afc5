import { makeCallbackSet } from '../../shared/callbackSet';
import { DEFAULT_LANG_CODE, DEFAULT_LANG_PACK } from '../../shared/constants';
import { formatInteger } from '../../shared/formats/numberFormats';
import { BUILT_IN_SIGN_IN_STRINGS } from '../../shared/languages/signInStrings';
import type { TranslateFunction } from '../../shared/translateFunction';
import type { AppLangPack, AppLangString, AppLanguage } from '../../shared/types';
import { getPluralForm } from './pluralRules';

type Arguments = Parameters<TranslateFunction>[1];
type TranslateProperties = Pick<TranslateFunction, 'isRtl' | 'code' | 'langName' | 'timeFormat'>;
type TimeFormat = NonNullable<TranslateFunction['timeFormat']>;

/** Entries are kept as long as the files of this version. `read` returns nothing for a missing entry. */
export type LangStore = {
  read(name: string): Promise<unknown>;
  save(name: string, value: unknown): Promise<unknown>;
};

/** Texts that were stored by an earlier build are only used until newer ones have loaded. */
type StoredTexts<Texts> = { textsId: string; texts: Texts };

export type LocalizationSurroundings = {
  store: LangStore;
  /** Differs between builds with different texts. */
  textsId: string;
  fetchLangPack(langCode: string): Promise<AppLangPack | undefined>;
  /** Returns an empty entry if the language has no such text. */
  fetchLangString(langCode: string, key: string): Promise<{ value?: AppLangString } | undefined>;
  loadFallbackPack(): Promise<AppLangPack>;
  readSettings(): { languages?: AppLanguage[]; timeFormat: TimeFormat };
  setDocumentLanguage(langCode: string): void;
};

const PLACEHOLDER = /%\d?\$?[sdf@]/g;

// The list of languages only loads with the language settings, but the layout direction is needed before.
const RTL_LANGUAGES = new Set(['ar', 'fa', 'he', 'ur']);

export function makeLocalization(surroundings: LocalizationSurroundings) {
  const { store, textsId, readSettings } = surroundings;
  const listeners = makeCallbackSet();
  const results = new Map<string, string>();
  const packLoads = new Map<string, Promise<AppLangPack | undefined>>();

  let current: { langCode: string; pack: AppLangPack; isOutdated?: boolean } | undefined;
  let requestedLangCode: string | undefined;
  let fallbackPack: AppLangPack | undefined;
  let fallbackLoad: Promise<void> | undefined;
  let translateFunction = makeTranslateFunction({});

  function translate(key: string, args?: Arguments, format?: 'i', pluralValue?: number): string {
    const resultName = args === undefined ? undefined : getResultName(key, args, format, pluralValue);
    const known = resultName && results.get(resultName);
    if (known) return known;

    if (!fallbackPack) void loadFallbackPack();

    const string = current?.pack[key] || fallbackPack?.[key] || BUILT_IN_SIGN_IN_STRINGS[key];
    // A sentence without an entry is its own English text.
    if (!string) return args === undefined ? key : fillPlaceholders(key, args, format);

    const count = pluralValue ?? (typeof args === 'number' ? args : undefined);
    const text = chooseText(string, count, current?.langCode);
    if (!text?.trim()) return key.slice(key.lastIndexOf('.') + 1);
    if (!resultName) return text;

    const result = fillPlaceholders(text, args, format);
    results.set(resultName, result);
    return result;
  }

  /** Returns a new function each time, so that components notice that the texts have changed. */
  function makeTranslateFunction(properties: TranslateProperties): TranslateFunction {
    return Object.assign(translate.bind(undefined), properties);
  }

  function loadFallbackPack(): Promise<void> {
    fallbackLoad ??= surroundings.loadFallbackPack().then(
      (pack) => {
        fallbackPack = pack;
        listeners.runCallbacks();
      },
      (error) => {
        // Allows another attempt for the next missing text.
        fallbackLoad = undefined;
        console.warn(error);
      },
    );
    return fallbackLoad;
  }

  /**
   * Calls `callback` when the language has loaded. If it can't be loaded, or if
   * another language was chosen since, the promise resolves without the call.
   */
  async function setLanguage(langCode: string, callback?: () => void, withFallback = false): Promise<void> {
    requestedLangCode = langCode;
    const loaded = current?.langCode === langCode ? current : await loadLangPack(langCode, withFallback);
    if (!loaded || requestedLangCode !== langCode) return;

    const isNew = current?.langCode !== langCode;
    if (isNew) install(loaded);
    callback?.();
    if (isNew) listeners.runCallbacks();
    if (current!.isOutdated) void renew(langCode);
  }

  async function renew(langCode: string): Promise<void> {
    const pack = await fetchLangPack(langCode);
    if (!pack || current?.langCode !== langCode || !current.isOutdated) return;
    install({ langCode, pack });
    listeners.runCallbacks();
  }

  /** Called when the connection is back. Does nothing if a language that the user has chosen is already loading. */
  async function resumeLanguage(langCode: string): Promise<void> {
    if (!requestedLangCode || !packLoads.has(requestedLangCode)) await setLanguage(langCode);
  }

  async function loadLangPack(langCode: string, withFallback: boolean) {
    const stored = await readTexts<AppLangPack>(langCode);
    if (stored) return { langCode, pack: stored.texts, isOutdated: stored.textsId !== textsId };

    if (withFallback) await loadFallbackPack();
    const pack = await fetchLangPack(langCode);
    return pack && { langCode, pack };
  }

  function fetchLangPack(langCode: string) {
    let load = packLoads.get(langCode);
    if (!load) {
      load = fetchAndStoreLangPack(langCode).finally(() => packLoads.delete(langCode));
      packLoads.set(langCode, load);
    }
    return load;
  }

  async function fetchAndStoreLangPack(langCode: string) {
    const pack = await surroundings.fetchLangPack(langCode);
    if (pack) await saveTexts(langCode, pack);
    return pack;
  }

  function readTexts<Texts>(name: string) {
    return store.read(name) as Promise<StoredTexts<Texts> | undefined>;
  }

  function saveTexts<Texts>(name: string, texts: Texts) {
    return store.save(name, { textsId, texts } satisfies StoredTexts<Texts>);
  }

  function install(loaded: NonNullable<typeof current>) {
    const { langCode } = loaded;
    results.clear();
    current = loaded;
    surroundings.setDocumentLanguage(langCode);

    const { languages, timeFormat } = readSettings();
    const language = languages?.find((entry) => entry.langCode === langCode);
    const code = langCode.replace('-raw', '');
    translateFunction = makeTranslateFunction({
      isRtl: language ? Boolean(language.rtl) : RTL_LANGUAGES.has(code),
      // The codes of custom languages may not be valid locales, for which the browser's formatters throw.
      code: [code, language?.pluralCode].find(isLocale) ?? DEFAULT_LANG_CODE,
      langName: language?.nativeName,
      timeFormat,
    });
  }

  function setTimeFormat(timeFormat: TimeFormat) {
    if (translateFunction.timeFormat === timeFormat) return;

    translateFunction = makeTranslateFunction({ ...translateFunction, timeFormat });
    listeners.runCallbacks();
  }

  async function loadLangStringInLanguage(langCode: string, key: string): Promise<string | undefined> {
    const name = `${DEFAULT_LANG_PACK}_${langCode}_${key}`;
    const stored = await readTexts<{ value?: AppLangString }>(name);
    let entry = stored?.texts;
    if (stored?.textsId !== textsId) {
      const loaded = await surroundings.fetchLangString(langCode, key);
      if (loaded) await saveTexts(name, loaded);
      entry = loaded ?? entry;
    }
    return typeof entry?.value === 'string' && entry.value ? entry.value : undefined;
  }

  return {
    translate,
    getTranslateFunction: () => translateFunction,
    addLangChangeListener: listeners.addCallback,
    setLanguage,
    resumeLanguage,
    setTimeFormat,
    loadLangStringInLanguage,
  };
}

/** The type of the argument is part of the name: a number selects a plural form, the same digits as a text don't. */
function getResultName(key: string, args: Arguments, format = '', pluralValue?: number) {
  return `${key}\n${typeof args === 'object' ? JSON.stringify(args) : typeof args + args}\n${format}\n${pluralValue ?? ''}`;
}

function chooseText(string: AppLangString, count?: number, langCode?: string) {
  if (typeof string === 'string') return string;
  return count === undefined ? undefined : string[getPluralForm(langCode, count)] || string.otherValue;
}

/** Uses the arguments in their order and ignores the positions in the placeholders, as the language packs expect it. */
function fillPlaceholders(text: string, args: Arguments, format?: 'i') {
  const list = typeof args === 'object' ? args : [args];
  let index = 0;
  return text.replace(PLACEHOLDER, () => {
    const value = list[index++];
    return format === 'i' && typeof value === 'number' ? formatInteger(value) : String(value ?? '');
  });
}

function isLocale(code?: string) {
  try {
    return Boolean(code && Intl.getCanonicalLocales(code));
  } catch {
    return false;
  }
}
