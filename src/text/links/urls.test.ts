/*
 * Checks how addresses get a protocol, how they are decoded for a title, and whether they openly
 * show their host.
 */
import { expect, test, vi } from 'vitest';
import { ensureProtocol, getDecodedUrl, isHostEvident } from './urls';

test.each([
  ['example.org', 'https://example.org'],
  ['example.org:80/a', 'https://example.org:80/a'],
  ['HTTP://example.org', 'HTTP://example.org'],
  ['vx://resolve?domain=a', 'vx://resolve?domain=a'],
  ['javascript:alert(1)', 'https://javascript:alert(1)'],
  // Would look like a link to "example.com".
  ['https://\u202E@a.example/moc.elpmaxe', 'https://%E2%80%AE@a.example/moc.elpmaxe'],
])('%s leads to %s', (url, href) => {
  expect(ensureProtocol(url)).toBe(href);
});

test.each([
  ['xn--e1afmkfd.xn--80akhbyknj4f/a', 'https://пример.испытание/a'],
  ['https://xn--bcher-kva.example/%D0%BF?a=100%%', 'https://bücher.example/п?a=100%'],
  ['https://xn--ls8h.la', 'https://💩.la'],
  ['https://%E2%80%AE@a.example/moc.elpmaxe', 'https://%E2%80%AE@a.example/moc.elpmaxe'],
  ['https://example.org/%E0%A4%A', undefined],
  ['https://xn--99999999.example', undefined],
  ['mailto:a@example.org', undefined],
  // Would decode to "google.com".
  ['https://xn--google-.com', undefined],
])('the title of %s is %s', (url, title) => {
  vi.spyOn(console, 'error').mockImplementation(() => {});
  // `decodePunycode` alone would turn `google-` into `google`, since nothing follows the hyphen.
  // For `99999999` it throws, as the eighth digit exceeds the limit.
  expect(getDecodedUrl(url)).toBe(title);
});

test.each([
  ['Example.org/a@b', true],
  ['https://xn--e1afmkfd.example', true],
  ['mailto:a@example.org', true],
  ['https://google.com@evil.example/', false],
  ['https://:google.com@evil.example/', false],
  // A character that looks like a slash, and a Cyrillic letter.
  ['google.com\u2044login.evil.example', false],
  ['\u0430pple.com', false],
  ['\u0430pple.com/xn--pple-43d.com', false],
  ['http://2130706433/', false],
  ['https://', false],
])('%s shows where it leads: %s', (url, expected) => {
  // What stands before an `@` in the host part can pass for the host, so those rows expect
  // `false`; in the path, as in `Example.org/a@b`, it does no harm.
  expect(isHostEvident(url)).toBe(expected);
});
