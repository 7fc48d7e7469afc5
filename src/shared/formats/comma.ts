import type { TranslateFunction } from '../translateFunction';

/** Returns the separator for the parts of a list. Arabic has a comma of its own. */
export function getComma({ code = '' }: TranslateFunction) {
  return /^(ar|fa|ur)\b/.test(code) ? '، ' : ', ';
}
