/*
 * Tests the localization without a server, a browser cache or a page. setUp passes replacements to
 * makeLocalization and returns its functions together with them, so that a test can hold back an
 * answer, prepare the cache or count requests. Instances aren't shared between tests, so no
 * language or pack carries over. The tests cover the way from an entry to the finished text, the
 * fallback pack, and changes of language with answers that come late, fail or are repeated. The
 * plural rules are tested directly through getPluralForm.
 */
import { describe, expect, test, vi } from 'vitest';
import { FallbackLangPack } from '../../shared/languages/fallbackLangPack';
import { ExposedPromise } from '../../shared/schedulers';
import type { TranslateFunction } from '../../shared/translateFunction';
import type { AppLangPack, AppLanguage } from '../../shared/types';
import { makeLocalization } from './makeLocalization';
import { getPluralForm } from './pluralRules';

/**
 * Stored packs carry this id. One with another id comes from a build with other texts and has to
 * be renewed.
 */
const TEXTS_ID = 'today';
const GERMAN: AppLangPack = { Search: 'Suche', Members: { oneValue: '%1$d Mitglied', otherValue: '%1$d Mitglieder' } };

/**
 * `packs` plays the server: a language that isn't in it gets undefined as its answer. `languages`
 * is the list in the settings, from which names, writing direction and plural codes come.
 */
function setUp(packs: Record<string, AppLangPack> = { de: GERMAN }, languages?: AppLanguage[]) {
  const stored = new Map<string, unknown>();
  const surroundings = {
    store: {
      read: async (name: string) => stored.get(name),
      save: async (name: string, value: unknown) => stored.set(name, value),
    },
    textsId: TEXTS_ID,
    fetchLangPack: vi.fn(async (langCode: string): Promise<AppLangPack | undefined> => packs[langCode]),
    fetchLangString: vi.fn(async (langCode: string, key: string) => packs[langCode] && { value: packs[langCode][key] }),
    loadFallbackPack: vi.fn(async (): Promise<AppLangPack> => FallbackLangPack),
    readSettings: () => ({ languages, timeFormat: '24h' as const }),
    setDocumentLanguage: vi.fn(),
  };
  return { ...makeLocalization(surroundings), surroundings, stored };
}

describe('texts', () => {
  // Keys that are absent here, such as `Members`, have to come from the fallback pack.
  const pack: AppLangPack = {
    Search: '',
    Blank: ' ',
    'Chat.Blank': ' ',
    Named: '%2$@ wrote to %1$s',
    Price: '$& costs %d %@',
    Days: { oneValue: '%d day', otherValue: '%d days' },
    Lacking: { oneValue: 'one' },
  };

  // In `Days`, the count 3 chooses `%d days`, but the argument `many` fills the placeholder. In
  // `Price`, `$1` fills `%d`, the second placeholder disappears for lack of an argument, and `$&`
  // stays as it is, because neither may act as a replacement pattern. Without any arguments, as in
  // `LastSeen.TodayAt`, the placeholder stays visible.
  test.each<[string, Parameters<TranslateFunction>, string]>([
    ['a plural form', ['Members', 5], '5 members'],
    ['the singular', ['Members', 1], '1 member'],
    ['none of something', ['Members', 0], '0 members'],
    ['a count apart from the arguments', ['Days', ['many'], undefined, 3], 'many days'],
    ['a number in groups', ['Members', 1234567, 'i'], '1\u00a0234\u00a0567 members'],
    ['a text chooses no form', ['Members', '5'], 'Members'],
    ['a record without a count', ['StickerPack.StickerCount'], 'StickerCount'],
    ['a record that lacks the form', ['Lacking', 2], 'Lacking'],
    ['an empty entry', ['Search'], 'Search'],
    ['a blank entry', ['Chat.Blank'], 'Blank'],
    ['a key that is nowhere', ['Invalid code. Try again.'], 'Invalid code. Try again.'],
    ['a key that every object has', ['constructor', 1], 'constructor'],
    ['a sign-in text', ['Login.Next'], 'Next'],
    ['placeholders without arguments', ['LastSeen.TodayAt'], 'last seen today at %@'],
    ['arguments in their own order', ['Named', ['Ann', 'Bob']], 'Ann wrote to Bob'],
    ['a missing argument, and signs of replacement patterns', ['Price', ['$1']], '$& costs $1 '],
  ])('%s', async (_title, args, expected) => {
    const { translate, setLanguage } = setUp({ en: pack });
    // The next line needs texts of the fallback pack at once, so the call with `true` has to
    // resolve after that pack is there.
    await setLanguage('en', undefined, true);
    expect(translate(...args)).toBe(expected);
    // A second call must give the same text, even if the first result is reused.
    expect(translate(...args)).toBe(expected);
  });

  test('the number 1 and the text "1" are different arguments', async () => {
    const { translate, setLanguage } = setUp({ en: pack });
    await setLanguage('en', undefined, true);
    // The number chooses a plural form, while the text and the list don't. If a result were reused
    // without regard to the type, the later calls would return `1 member` too.
    expect([translate('Members', 1), translate('Members', '1'), translate('Members', [1])]).toEqual([
      '1 member',
      'Members',
      'Members',
    ]);
  });
});

// The rows hold counts where languages differ. 21 takes `oneValue` in Russian but `manyValue` in
// Polish, and Croatian fractions follow their decimals: 2.1 takes `oneValue` and 1.3 `fewValue`.
// The unknown `xx` falls back to `otherValue`.
test.each([
  ['en', { oneValue: [1], otherValue: [0, 2, 1.5] }],
  ['fr', { oneValue: [0, 1], otherValue: [1.5, 2] }],
  ['ru', { oneValue: [1, 21, 101], fewValue: [2, 22], manyValue: [0, 5, 11, 12, 111, 1.5] }],
  ['pl', { oneValue: [1], fewValue: [2, 24], manyValue: [0, 5, 12, 21] }],
  ['cs', { oneValue: [1], fewValue: [2, 4], manyValue: [1.5], otherValue: [0, 5] }],
  ['be', { oneValue: [1, 21], fewValue: [3, 33], manyValue: [0, 5, 11, 13], otherValue: [1.5] }],
  ['hr', { oneValue: [1, 21, 2.1], fewValue: [2, 1.3], otherValue: [0, 5, 11, 1.5, 0.11] }],
  [
    'ar',
    { zeroValue: [0], oneValue: [1], twoValue: [2], fewValue: [3, 103], manyValue: [11, 111], otherValue: [100, 101] },
  ],
  ['ko', { otherValue: [0, 1, 2] }],
  ['xx', { otherValue: [1] }],
])('the plural forms of %s', (langCode, countsByForm) => {
  for (const [form, counts] of Object.entries(countsByForm)) {
    expect(counts.map((count) => getPluralForm(langCode, count))).toEqual(counts.map(() => form));
  }
});

describe('the fallback pack', () => {
  test('only loads once, even if several texts are requested', async () => {
    const { translate, addLangChangeListener, surroundings } = setUp();
    const listener = vi.fn();
    addLangChangeListener(listener);
    // The pack isn't there yet, so the last part of the key is shown. The three calls must share
    // one request, and the listener hears of the pack once.
    expect([translate('Search'), translate('Members', 2), translate('Login.Next')]).toEqual([
      'Search',
      'Members',
      'Next',
    ]);
    await vi.waitFor(() => expect(translate('Members', 2)).toBe('2 members'));
    expect(surroundings.loadFallbackPack).toHaveBeenCalledTimes(1);
    expect(listener).toHaveBeenCalledTimes(1);
  });

  test('is loaded again after a failure', async () => {
    vi.spyOn(console, 'warn').mockImplementation(() => {});
    const { translate, surroundings } = setUp();
    surroundings.loadFallbackPack.mockRejectedValueOnce(new Error('offline'));
    // waitFor repeats the call of translate until the text is there. A failed load mustn't be
    // remembered as done, or the second attempt would never start.
    await vi.waitFor(() => expect(translate('Members', 2)).toBe('2 members'));
    expect(surroundings.loadFallbackPack).toHaveBeenCalledTimes(2);
    vi.restoreAllMocks();
  });
});

describe('changing the language', () => {
  test('uses the later of two choices, and stores both packs', async () => {
    const { translate, setLanguage, getTranslateFunction, surroundings, stored } = setUp({
      de: GERMAN,
      fr: { Search: 'Recherche' },
    });
    // Gets its real function when the request for German starts, so calling it before that would
    // have no effect.
    let answerLate = () => {};
    surroundings.fetchLangPack.mockImplementationOnce(
      () =>
        new Promise((resolve) => {
          answerLate = () => resolve(GERMAN);
        }),
    );
    const [onGerman, onFrench] = [vi.fn(), vi.fn()];
    const german = setLanguage('de', onGerman);
    await setLanguage('fr', onFrench);
    answerLate();
    await german;

    expect(translate('Search')).toBe('Recherche');
    expect(getTranslateFunction().code).toBe('fr');
    expect([onGerman.mock.calls.length, onFrench.mock.calls.length]).toEqual([0, 1]);
    // The map keeps the order of insertion: the late German pack is stored after the French one,
    // although it isn't used.
    expect([...stored.keys()]).toEqual(['fr', 'de']);
  });

  test('keeps the current language if it is chosen again while another one loads', async () => {
    const { setLanguage, getTranslateFunction } = setUp({ de: GERMAN, en: {} });
    await setLanguage('en');
    const german = setLanguage('de');
    const callback = vi.fn();
    void setLanguage('en', callback);
    // There is no await before this check, so the callback has to run during the call itself. The
    // choice of English also has to cancel the German one that still loads.
    expect(callback).toHaveBeenCalledTimes(1);
    await german;
    expect(getTranslateFunction().code).toBe('en');
  });

  test("isn't overridden by a reconnect while another language loads", async () => {
    const { setLanguage, resumeLanguage, getTranslateFunction, surroundings } = setUp({ en: {} });
    await setLanguage('en');
    const answer = new ExposedPromise<AppLangPack>();
    surroundings.fetchLangPack.mockReturnValueOnce(answer.promise);
    const german = setLanguage('de');
    // Waits until the request is on its way, so that the reconnect falls between the request and
    // its answer.
    await vi.waitFor(() => expect(surroundings.fetchLangPack).toHaveBeenCalledWith('de'));
    await resumeLanguage('en');
    answer.resolve(GERMAN);
    await german;
    expect(getTranslateFunction().code).toBe('de');
  });

  test('sends one request if the same language is chosen twice', async () => {
    const { setLanguage, addLangChangeListener, surroundings } = setUp();
    const callback = vi.fn();
    const listener = vi.fn();
    addLangChangeListener(listener);
    await Promise.all([setLanguage('de', callback), setLanguage('de', callback)]);
    expect(surroundings.fetchLangPack).toHaveBeenCalledTimes(1);
    // Both callers get their callback, but the listener hears of a single change.
    expect([callback.mock.calls.length, listener.mock.calls.length]).toEqual([2, 1]);
  });

  test('uses a stored pack without a request', async () => {
    const { translate, setLanguage, surroundings, stored } = setUp();
    stored.set('de', { textsId: TEXTS_ID, texts: { Search: 'Suchen' } });
    await setLanguage('de');
    expect(translate('Search')).toBe('Suchen');
    expect(surroundings.fetchLangPack).not.toHaveBeenCalled();
  });

  test('uses the pack of a build with other texts until the new one has loaded', async () => {
    const { translate, setLanguage, resumeLanguage, surroundings, stored } = setUp();
    stored.set('de', { textsId: 'yesterday', texts: { Search: 'Suchen' } });
    surroundings.fetchLangPack.mockResolvedValueOnce(undefined);
    await setLanguage('de');
    expect(translate('Search')).toBe('Suchen');

    // The first request has failed without a connection.
    await vi.waitFor(async () => {
      await resumeLanguage('de');
      expect(translate('Search')).toBe('Suche');
    });
    await resumeLanguage('de');
    // One request failed and one succeeded. The last resumeLanguage finds the current id and sends
    // none.
    expect(surroundings.fetchLangPack).toHaveBeenCalledTimes(2);
    expect(stored.get('de')).toEqual({ textsId: TEXTS_ID, texts: GERMAN });
  });

  test('changes nothing if the language has no pack', async () => {
    const { setLanguage, getTranslateFunction } = setUp();
    await setLanguage('de');
    const before = getTranslateFunction();
    const callback = vi.fn();
    await setLanguage('xx', callback);
    // toBe compares the object itself, so even a new function with the same properties would fail.
    expect(getTranslateFunction()).toBe(before);
    expect(callback).not.toHaveBeenCalled();
  });

  // Arabic and Hebrew run from right to left even without an entry in the settings, while `ku`
  // gets its direction from the `rtl` of its entry.
  test.each([
    ['ar', undefined, true],
    ['he', undefined, true],
    ['de', undefined, false],
    ['ar', { langCode: 'ar', nativeName: 'العربية', rtl: true }, true],
    ['ku', { langCode: 'ku', nativeName: 'کوردی', rtl: true }, true],
  ])('%s with the entry %o is written from right to left: %s', async (langCode, entry, isRtl) => {
    const { setLanguage, getTranslateFunction, surroundings } = setUp(
      { [langCode]: {} },
      entry && [entry as AppLanguage],
    );
    await setLanguage(langCode);
    // The spread copies the properties of the function into a plain object that can be compared.
    expect({ ...getTranslateFunction() }).toEqual({
      isRtl,
      code: langCode,
      langName: entry?.nativeName,
      timeFormat: '24h',
    });
    expect(surroundings.setDocumentLanguage).toHaveBeenCalledWith(langCode);
  });

  // `zh-hans-raw` loses its suffix, `classic-zh-cn` is replaced by the plural code of its entry,
  // and without an entry by `en`.
  test.each([
    ['zh-hans-raw', undefined, 'zh-hans'],
    ['classic-zh-cn', 'zh', 'zh'],
    ['classic-zh-cn', undefined, 'en'],
  ])('dates in %s, which counts like %s, are written as in %s', async (langCode, pluralCode, code) => {
    const { setLanguage, getTranslateFunction } = setUp(
      { [langCode]: {} },
      pluralCode ? [{ langCode, pluralCode } as AppLanguage] : undefined,
    );
    await setLanguage(langCode);
    expect(getTranslateFunction().code).toBe(code);
  });
});

test('a new time format creates a new translate function', async () => {
  const { setLanguage, setTimeFormat, getTranslateFunction, addLangChangeListener } = setUp();
  expect(Object.keys(getTranslateFunction())).toEqual([]);
  await setLanguage('de');
  const listener = vi.fn();
  addLangChangeListener(listener);

  const before = getTranslateFunction();
  setTimeFormat('12h');
  setTimeFormat('12h');
  // The second call sets the same format, so it must not notify again.
  expect(listener).toHaveBeenCalledTimes(1);
  expect(getTranslateFunction()).not.toBe(before);
  expect({ ...getTranslateFunction() }).toMatchObject({ code: 'de', isRtl: false, timeFormat: '12h' });
  expect(getTranslateFunction()('Search')).toBe('Suche');
});

test('a single text of another language is requested once, and may be missing', async () => {
  const { loadLangStringInLanguage, surroundings } = setUp();
  expect(await loadLangStringInLanguage('de', 'Search')).toBe('Suche');
  expect(await loadLangStringInLanguage('de', 'Search')).toBe('Suche');
  expect(surroundings.fetchLangString).toHaveBeenCalledTimes(1);

  // `Members` is a record of forms and no single text, `Other` isn't in the pack, and `xx` gets no
  // answer.
  expect(await loadLangStringInLanguage('de', 'Members')).toBeUndefined();
  expect(await loadLangStringInLanguage('de', 'Other')).toBeUndefined();
  expect(await loadLangStringInLanguage('xx', 'Search')).toBeUndefined();
});
