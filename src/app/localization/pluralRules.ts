/*
 * Picks the plural form of a text that fits a count in a given language. `getPluralForm` looks up
 * the rule by language code in a table built once at load, and each rule depends on the count
 * alone. Languages that count alike share one rule, and a code without an entry gets 'otherValue'
 * for every count.
 */
import { DEFAULT_LANG_CODE } from '../../shared/constants';
import { isInRange } from '../../shared/numbers';
import type { AppPluralForms } from '../../shared/types';

export type PluralForm = keyof AppPluralForms;
type PluralRule = (count: number) => PluralForm;

const always: PluralRule = () => 'otherValue';
const singular: PluralRule = (count) => (count === 1 ? 'oneValue' : 'otherValue');
/**
 * Zero and fractions below one count as singular here: 0, 0.5 and 1 give 'oneValue', 1.5 gives
 * 'otherValue'.
 */
const singularWithZero: PluralRule = (count) => (count > 1 ? 'otherValue' : 'oneValue');

const PLURAL_RULES: Record<string, PluralRule> = {
  ...forEach(['en', 'ca', 'de', 'es', 'fi', 'it', 'nl'], singular),
  ...forEach(['fa', 'fr', 'hu', 'nb', 'pt-br', 'tr', 'uz'], singularWithZero),
  ...forEach(['id', 'ko', 'ms'], always),

  ...forEach(['ru', 'uk'], (count) => {
    if (count % 10 === 1 && count % 100 !== 11) return 'oneValue';
    return endsInFew(count) ? 'fewValue' : 'manyValue';
  }),

  pl: (count) => {
    if (count === 1) return 'oneValue';
    return endsInFew(count) ? 'fewValue' : 'manyValue';
  },

  ...forEach(['cs', 'sk'], (count) => {
    if (!Number.isInteger(count)) return 'manyValue';
    if (count === 1) return 'oneValue';
    return isInRange(count, 2, 4) ? 'fewValue' : 'otherValue';
  }),

  be: (count) => {
    if (!Number.isInteger(count)) return 'otherValue';
    if (count % 10 === 1 && count % 100 !== 11) return 'oneValue';
    return isInRange(count % 10, 2, 4) && !isInRange(count % 100, 12, 14) ? 'fewValue' : 'manyValue';
  },

  // In these languages, the digits after the decimal point follow the same rules as those before it.
  ...forEach(['hr', 'sr'], (count) => {
    // 2.1 is split into 2 and 1, and the 1 decides: 'oneValue'. A whole 23 is counted itself and
    // gives 'fewValue'.
    const [whole, fraction = '0'] = String(count).split('.').map(Number);
    const counted = Number.isInteger(count) ? whole : Number(fraction);
    if (counted % 10 === 1 && counted % 100 !== 11) return 'oneValue';
    return isInRange(counted % 10, 2, 4) && !isInRange(counted % 100, 12, 14) ? 'fewValue' : 'otherValue';
  }),

  ar: (count) => {
    if (count === 0) return 'zeroValue';
    if (count === 1) return 'oneValue';
    if (count === 2) return 'twoValue';
    // The last two digits decide from here on: 105 gives 'fewValue', 111 'manyValue' and 100 to
    // 102 'otherValue'.
    if (isInRange(count % 100, 3, 10)) return 'fewValue';
    return count % 100 >= 11 ? 'manyValue' : 'otherValue';
  },
};

export function getPluralForm(langCode: string = DEFAULT_LANG_CODE, count: number): PluralForm {
  return (PLURAL_RULES[langCode] ?? always)(count);
}

/**
 * 23 ends in few, but 13 doesn't, since the numbers from 10 to 19 are excluded.
 */
function endsInFew(count: number) {
  return isInRange(count % 10, 2, 4) && !isInRange(count % 100, 10, 19);
}

function forEach(langCodes: string[], rule: PluralRule) {
  return Object.fromEntries(langCodes.map((langCode) => [langCode, rule]));
}
