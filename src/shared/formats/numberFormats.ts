import type { TranslateFunction } from '../translateFunction';
import { getNumberFormatter } from './intlFormatters';

const SIZE_UNITS = ['B', 'KB', 'MB', 'GB'];

/** The number of decimal places of currencies that don't have two. */
const CURRENCY_EXPONENTS: Record<string, number> = {
  CLF: 4,
  ...sharing(3, 'BHD IQD JOD KWD LYD OMR TND'),
  MRO: 1,
  ...sharing(0, 'BIF BYR CLP CVE DJF GNF ISK JPY KMF KRW MGA PYG RWF UGX UYI VND VUV XAF XOF XPF'),
};

/**
 * Uses no-break spaces: with ordinary ones, the number could be
 * wrapped, and its groups would be reversed in right-to-left texts.
 */
export function formatInteger(value: number) {
  return String(value).replace(/\d(?=(?:\d{3})+$)/g, '$&\u00a0');
}

export function padToTwoDigits(value: number) {
  return String(value).padStart(2, '0');
}

export function formatIntegerCompact(value: number) {
  if (value < 1000) return String(value);
  return value < 1e6 ? `${formatShort(value / 1000)}K` : `${formatShort(value / 1e6)}M`;
}

function formatShort(value: number) {
  return value.toFixed(1).replace('.0', '').replace('.', ',');
}

export function formatLocalizedFileSize(translate: TranslateFunction, bytes: number, decimals = 1) {
  if (!bytes) return translate('FileSize.B', 0);

  let value = bytes;
  let unit = 0;
  while (value >= 1024 && unit < SIZE_UNITS.length - 1) {
    value /= 1024;
    unit++;
  }
  return translate(`FileSize.${SIZE_UNITS[unit]}`, value.toFixed(Math.max(decimals, 0)));
}

/** The amount is in the currency's smallest unit. */
export function formatCurrency(amount: number, currency: string, locale = 'en', noFractionForWhole = false) {
  // Invoices of bots can contain any text as currency, and the formatter throws if it isn't a code of three letters.
  if (!/^[a-z]{3}$/i.test(currency)) return `${amount / 100} ${currency}`;

  const value = amount / 10 ** (CURRENCY_EXPONENTS[currency] ?? 2);
  const fractionDigits = noFractionForWhole && Number.isInteger(value) ? 0 : undefined;
  const text = getNumberFormatter(locale, {
    style: 'currency',
    currency,
    minimumFractionDigits: fractionDigits,
    maximumFractionDigits: fractionDigits,
  }).format(value);
  // In right-to-left texts, "US$" would otherwise be split.
  return text.startsWith('\u200f') ? text.replace(/[A-Z]+\p{Sc}/u, '\u2066$&\u2069') : text;
}

function sharing(exponent: number, currencies: string) {
  return Object.fromEntries(currencies.split(' ').map((currency) => [currency, exponent]));
}
