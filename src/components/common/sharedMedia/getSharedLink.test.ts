/*
 * Checks the links that `getSharedLink` builds from plain text, without a web page.
 */
import { expect, test } from 'vitest';
import { makeMessage } from '../../../../test/makers';
import { getSharedLink } from './getSharedLink';

test.each([
  ['www.example.org/a', 'example.org', 'http://www.example.org/a', false],
  ['Look: https://wwwhale.example.org', 'wwwhale.example.org', 'https://wwwhale.example.org', true],
  ['ada@example.org', 'ada@example.org', 'mailto:ada@example.org', false],
])('%s', (text, siteName, url, isWithMessageText) => {
  expect(getSharedLink(makeMessage({ content: { text: { text } } }))).toMatchObject({
    siteName,
    url,
    isWithMessageText,
  });
});

test('a message without a link has no shared link', () => {
  expect(getSharedLink(makeMessage())).toBeUndefined();
});
