/**
 * Turns what a user types for a card into the text to show, and derives the card's type from its
 * first digits. Both formatters share a helper that drops everything except digits and cuts the
 * rest into groups. A number that fits no pattern gets the default type, whose brand name is
 * empty.
 */
export enum CardType {
  Default = 0,
  Visa = 1,
  Mastercard = 2,
  Mir = 3,
}

export const CARD_BRANDS: Record<CardType, string> = {
  [CardType.Default]: '',
  [CardType.Visa]: 'visa',
  [CardType.Mastercard]: 'mastercard',
  [CardType.Mir]: 'mir',
};

/** The first matching entry is used. */
const NUMBER_STARTS: readonly [start: RegExp, type: CardType][] = [
  [/^4\d/, CardType.Visa],
  [/^220[0-4]/, CardType.Mir],
  [/^(5[1-5]|2[2-7]\d\d)/, CardType.Mastercard],
];

const LAST_MONTH = 12;

export function detectCardType(cardNumber: string) {
  const digits = cardNumber.replace(/\s/g, '');
  return NUMBER_STARTS.find(([start]) => start.test(digits))?.[1] ?? CardType.Default;
}

export function formatCardNumber(text: string) {
  return cutDigits(text, 4).join(' ');
}

/** Adds a slash between month and year. The user can still delete the slash. */
export function formatCardExpiry(text: string, previous: string) {
  // Without this return, deleting the slash of "05/" would leave "05", which would get its slash
  // back at once.
  if (previous.endsWith('/') && text.length < previous.length) return text;

  const [month = '', year] = cutDigits(text, 2);
  const shownMonth = Number(month) > LAST_MONTH ? String(LAST_MONTH) : month;
  return shownMonth.length === 2 ? `${shownMonth}/${year ?? ''}` : shownMonth;
}

/**
 * The last group may be shorter: "42424" with size 4 gives "4242" and "4". Text without digits
 * gives an empty list.
 */
function cutDigits(text: string, size: number) {
  return text.replace(/\D/g, '').match(new RegExp(`\\d{1,${size}}`, 'g')) ?? [];
}
