import { expect, test } from 'vitest';
import { LANGUAGES, stringsOf } from '.';

const ENGLISH = stringsOf('en');
const PLACEHOLDER = /%\d?\$?[sdf@]|%%|%[A-Z]+%|\{\w+\}|\bun[12]\b/g;

// Clients fill in arguments by their order, so one missing placeholder would move all arguments behind it.
test.each(LANGUAGES)('the texts in $name have the same placeholders as the English ones', ({ langCode, texts }) => {
  const neededForms = new Intl.PluralRules(langCode)
    .resolvedOptions()
    .pluralCategories.filter((category) => category !== 'zero' && category !== 'other');

  const faults = Object.entries(texts).filter(([key, text]) => {
    const english = ENGLISH.get(key) ?? (/\s/.test(key) && { otherValue: key });
    if (!english) return true;
    if ('value' in english) return typeof text !== 'string' || !takesTheSame(text, english.value);

    if (typeof text === 'string') return !takesTheSame(text, english.otherValue);
    return text.length < neededForms.length || !text.every((form) => takesTheSame(form, english.otherValue, true));
  });
  expect(faults).toEqual([]);
});

/** Texts such as "A week" and "two weeks" may leave out the number if no other argument follows it. */
function takesTheSame(text: string, english: string, canLackCount = false) {
  const placeholders = findPlaceholders(text);
  const expected = findPlaceholders(english);
  const lacksCount = canLackCount && placeholders.length === expected.length - 1;
  return (
    placeholders.join() === expected.slice(0, lacksCount ? -1 : undefined).join() &&
    text.split('**').length === english.split('**').length
  );
}

function findPlaceholders(text: string) {
  return text.match(PLACEHOLDER) ?? [];
}
