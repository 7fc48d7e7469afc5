/*
 * Checks in a real page how the language screen behaves while texts load, when loading fails, and
 * when a premium switch is clicked. Requests for language packs stay open until a test answers
 * them, so each test decides their order. The action modules are imported for their side effects,
 * since the screen calls actions that must be registered.
 */
import { beforeAll, beforeEach, expect, test, vi } from 'vitest';
import { userEvent } from 'vitest/browser';
import { answerCalls, getCalls } from '../../../../test/actions';
import { makeGlobal } from '../../../../test/makers';
import { renderInPage } from '../../../../test/page';
import { setUpTexts } from '../../../../test/texts';
import '../../../actions/bots/attachBotList';
import '../../../actions/premium/premiumModal';
import '../../../actions/settings';
import '../../../actions/stickers/personalLists';
import Vexel from '../../../framework';
import { getGlobal, setGlobal } from '../../../global';
import { replaceSettings } from '../../../global/reducers';
import * as cacheApi from '../../../shared/cacheStorage';
import { LANG_CACHE_NAME } from '../../../shared/constants';
import type { AppLangPack } from '../../../shared/types';
import LanguageSettings from './LanguageSettings';

const LANGUAGES = ['en', 'pl', 'ar'].map((langCode) => ({ langCode, name: langCode, nativeName: langCode }));
/**
 * Holds a function for each requested language that completes its request. An entry appears only
 * once the request is made, so the tests wait for it before they call it.
 */
let answer: Record<string, (langPack?: AppLangPack) => void>;

beforeAll(() => setUpTexts(false));
beforeEach(async () => {
  // A pack left in the cache by an earlier test could make the request unnecessary, and the test
  // would wait for it in vain.
  await cacheApi.clear(LANG_CACHE_NAME);
  answer = {};
  answerCalls({
    fetchLangPack: ({ langCode }) =>
      new Promise((resolve) => {
        // Called without a pack, it resolves with undefined, which plays the part of a failed
        // load.
        answer[langCode] = (langPack) => resolve(langPack && { langPack });
      }),
  });
  setGlobal(replaceSettings(makeGlobal(), { language: 'en', languages: LANGUAGES as never }));
  renderInPage(<LanguageSettings onScreenSelect={vi.fn()} />);
});

const choose = (langCode: string) =>
  userEvent.click(document.querySelector(`[value="${langCode}"]`)!.closest('label')!);
const getMarked = () => document.querySelector<HTMLInputElement>('[type=radio]:checked')?.value;
const isWaiting = () => Boolean(document.querySelector('.Spinner'));

test('the language that was chosen last counts, whichever texts load first', async () => {
  await choose('ar');
  await expect.poll(() => answer.ar).toBeDefined();
  await choose('pl');
  await expect.poll(() => answer.pl).toBeDefined();
  // Both requests are still open, so the choice alone must not have changed the setting.
  expect(getGlobal().settings.byKey.language).toBe('en');

  answer.pl({ Language: 'Język' });
  await expect.poll(() => getGlobal().settings.byKey.language).toBe('pl');
  answer.ar({ Language: 'اللغة' });
  // The late pack in the cache shows that its answer has been processed. Without this wait, the
  // last check could pass before 'ar' had a chance to replace 'pl'.
  await expect.poll(() => cacheApi.fetch(LANG_CACHE_NAME, 'ar', cacheApi.Type.Json)).toBeDefined();
  await expect.poll(isWaiting).toBe(false);
  expect([getMarked(), getGlobal().settings.byKey.language]).toEqual(['pl', 'pl']);
});

test('if a language cannot be loaded, the old one is selected again', async () => {
  await choose('ar');
  await expect.poll(() => answer.ar).toBeDefined();
  await expect.poll(() => [getMarked(), isWaiting()]).toEqual(['ar', true]);
  answer.ar();
  await expect.poll(getMarked).toBe('en');
  expect(isWaiting()).toBe(false);
});

test('a click on a checkbox that needs premium opens the offer and does not tick it', async () => {
  const box = document.querySelector<HTMLInputElement>('[type=checkbox]:disabled')!;
  // The label belongs to a disabled checkbox, so the click is forced past the check that waits for
  // an enabled element.
  await userEvent.click(box.closest('label')!, { force: true });
  expect(getCalls('fetchPremiumPromo')).toHaveLength(1);
  expect(box.checked).toBe(false);
});
