import { safeExec } from '../../framework';
import { DEFAULT_LANG_CODE } from '../../shared/constants';

const STORAGE_KEY = 'pv-sign-in-language';

/** The page's settings are only stored for signed-in users, so the language is stored separately. */
export function storeSignInLanguage(langCode: string) {
  safeExec(() => localStorage.setItem(STORAGE_KEY, langCode));
}

export function readSignInLanguage() {
  return localStorage.getItem(STORAGE_KEY) ?? DEFAULT_LANG_CODE;
}
