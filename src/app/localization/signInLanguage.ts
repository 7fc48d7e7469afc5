import { safeExec } from '../../framework';
import { DEFAULT_LANG_CODE } from '../../shared/constants';

const STORAGE_KEY = 'pv-sign-in-language';

/** The settings of the page are kept only for somebody who has signed in. */
export function storeSignInLanguage(langCode: string) {
  safeExec(() => localStorage.setItem(STORAGE_KEY, langCode));
}

export function readSignInLanguage() {
  return localStorage.getItem(STORAGE_KEY) ?? DEFAULT_LANG_CODE;
}
