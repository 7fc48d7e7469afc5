const ASCII = /^[\0-\x7f]*$/;
/** Accents, and the vowel signs of Arabic and Hebrew. In other scripts, marks are letters of their own. */
const ACCENTS = /[\u0300-\u036f\u0591-\u05c7\u0610-\u061a\u0640\u064b-\u065f\u0670]/g;
/** Unicode knows no plain form of these letters. */
const PLAIN_FORMS: Record<string, string> = {
  ...{ ł: 'l', đ: 'd', ø: 'o', ħ: 'h', ı: 'i', ß: 'ss', æ: 'ae', œ: 'oe', ς: 'σ' },
  ...{ ة: 'ه', ى: 'ي', ی: 'ي', ک: 'ك' },
};
const SPECIAL_LETTERS = new RegExp(`[${Object.keys(PLAIN_FORMS).join('')}]`, 'g');

/** Makes texts equal that only differ in accents, in the width of their letters, or in upper and lower case. */
export function foldText(text: string): string {
  const lowered = text.toLowerCase();
  if (ASCII.test(lowered)) return lowered;
  return lowered
    .normalize('NFKD')
    .replace(ACCENTS, '')
    .replace(SPECIAL_LETTERS, (letter) => PLAIN_FORMS[letter]);
}
