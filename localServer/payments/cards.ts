/** What happens when somebody pays with the card. */
type CardFate = 'paid' | 'declined' | 'asksBank';

export type CardInput = { number: string; month: string; year: string; code: string };

type CardRefusal = { code: string; param: string; message: string };

export type CardToken = { title: string; fate: CardFate; provider: 'stripe' | 'smartglocal' };

/**
 * The keys are bare digits, so a number must arrive without spaces to match. `describeCard` treats
 * numbers that aren't listed here as 'paid'.
 */
const FATES: Partial<Record<string, CardFate>> = {
  '4000000000000002': 'declined',
  '4000000000003220': 'asksBank',
};
/** Cards that the provider refuses whatever else the user has entered. `param` names the field that it blames. */
const REFUSALS: Partial<Record<string, CardRefusal>> = {
  '4000000000000069': { code: 'expired_card', param: 'exp_month', message: 'Your card has expired.' },
  '4000000000000127': { code: 'incorrect_cvc', param: 'cvc', message: 'The security code is wrong.' },
  '4000000000000119': { code: 'processing_error', param: '', message: 'The card could not be checked. Try again.' },
};

/**
 * Returns the first reason to refuse the card, or undefined if it is accepted. The fixed refusals
 * come first, so those numbers give the same answer whatever the other fields hold.
 */
export function refuseCard({ number, month, year, code }: CardInput, now: Date): CardRefusal | undefined {
  const refusal = REFUSALS[number];
  if (refusal) return refusal;
  if (!isCardNumber(number)) return { code: 'invalid_number', param: 'number', message: 'This is no card number.' };
  if (!(Number(month) >= 1 && Number(month) <= 12)) {
    return { code: 'invalid_expiry_month', param: 'exp_month', message: 'There is no such month.' };
  }
  // `Date` counts months from 0, so the card's month points to the first day of the next one: 12
  // and 30 give 1 January 2031, and the card works through December. A year such as "ab" gives an
  // invalid date, which never compares as earlier, so the pattern below has to catch it.
  const lastDay = new Date(2000 + Number(year), Number(month));
  if (!/^\d\d$/.test(year) || lastDay < now) {
    return { code: 'invalid_expiry_year', param: 'exp_year', message: 'The card has expired.' };
  }
  if (code.length < 3) return { code: 'invalid_cvc', param: 'cvc', message: 'The security code is too short.' };
  return undefined;
}

/**
 * The number 4000000000003220 becomes "Visa *3220" with the fate 'asksBank'. Only the last four
 * digits are kept.
 */
export function describeCard({ number }: CardInput, provider: CardToken['provider']): CardToken {
  const brand = number.startsWith('4') ? 'Visa' : 'Card';
  return { title: `${brand} *${number.slice(-4)}`, fate: FATES[number] ?? 'paid', provider };
}

/** Checks the last digit, which is calculated from the others. */
function isCardNumber(number: string) {
  // Counted from the right, every second digit is doubled, and 9 is taken off results above 9. For
  // 4000000000000002 that is 2 + 8 = 10, which divides by 10.
  const sum = [...number].reverse().reduce((result, digit, i) => {
    const value = Number(digit) * (i % 2 ? 2 : 1);
    return result + (value > 9 ? value - 9 : value);
  }, 0);
  return /^\d{12,19}$/.test(number) && sum % 10 === 0;
}
