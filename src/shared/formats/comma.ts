import type { TranslateFunction } from '../translateFunction';

/** What stands between the parts of a list. Arabic letters have a comma of their own. */
export function getComma({ code = '' }: TranslateFunction) {
  return /^(ar|fa|ur)\b/.test(code) ? '، ' : ', ';
}
