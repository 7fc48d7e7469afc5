/*
 * Checks the patterns that recognise public links and emoji images, and that the link prefix
 * agrees with the list of hosts.
 */
import { expect, test } from 'vitest';
import { EMOJI_IMG_REGEX, PUBLIC_LINK_HOST_REGEX, PUBLIC_LINK_HOSTS, PUBLIC_LINK_PREFIX } from './constants';

/**
 * Taken from the prefix, so the rows below follow it if it changes.
 */
const { host } = new URL(PUBLIC_LINK_PREFIX);

test.each([
  [`https://${host}/name`, true],
  [`${host.toUpperCase()}?a=1`, true],
  [host, true],
  [`http://name.${host}:443/5`, true],
  [`https://${host}.evil.example/name`, false],
  [`https://${host}evil`, false],
  [`https://${host}@evil.example/`, false],
  [`https://${host}:80@evil.example/`, false],
  [`https://${host}\\@evil.example/`, false],
  [`https://2130706433#.${host}/`, false],
  [`https://evil.example/${host}/`, false],
])('%s leads to a public link: %s', (url, expected) => {
  // After the host and an optional port, only "/", "?", "#" or the end may follow, so "@" or a
  // further label fails.
  expect(PUBLIC_LINK_HOST_REGEX.test(url)).toBe(expected);
});

test('the prefix of public links leads to one of their hosts', () => {
  expect(PUBLIC_LINK_HOSTS.has(host)).toBe(true);
});

test('only images of plain emoji are converted to text', () => {
  const html =
    '<img class="emoji" alt="😀" src="a.png">x<img data-document-id="5" alt="😁"><img alt="😂" data-document-id="6">';
  // The lookahead scans the whole tag, so the id excludes an image whether it stands before or
  // after alt.
  expect(html.replace(EMOJI_IMG_REGEX, '$1')).toBe(
    '😀x<img data-document-id="5" alt="😁"><img alt="😂" data-document-id="6">',
  );
});
