/*
 * Runs pasted HTML through `cleanPastedHtml` and `formattedTextFromHtml`, the same two steps as a
 * real paste, and compares the text and entities that come out. The table covers foreign HTML
 * passed without plain text, and the later tests cover the plain text as a hint and the round trip
 * of a copied message.
 */
import { expect, test } from 'vitest';
import type { AppFormattedText } from '../../../shared/types';
import { formattedTextToCopiedHtml } from '../../../text/copiedHtml';
import { formattedTextFromHtml } from '../../../text/formattedTextFromHtml';
import { cleanPastedHtml } from './cleanPastedHtml';

/**
 * Offsets and lengths count UTF-16 units, so 😀 has length 2.
 */
const bold = (offset: number, length: number) => ({ type: 'MessageEntityBold', offset, length });

test.each([
  [
    'blocks on lines of their own',
    '<b>Title</b>\n<ul>\n  <li>one </li>\n  <li>two  <i></i>three</li>\n</ul>',
    'Title\none\ntwo three',
    [bold(0, 5)],
  ],
  [
    'empty lines of a word processor',
    '<p class="MsoNormal"><b>a</b></p>\n<p class="MsoNormal"><o:p>&nbsp;</o:p></p>\n<p class="MsoNormal">b</p>',
    'a\n\nb',
    [bold(0, 1)],
  ],
  [
    'table cells apart',
    '<table><tr><td><b>a</b></td><td>b</td></tr><tr><td>c</td></tr></table>',
    'a b\nc',
    [bold(0, 1)],
  ],
  [
    'links, but no scripts',
    '<a href="https://a.org/"><span style="color:red">a</span></a> <a href="javascript:alert(1)">b</a>',
    'a b',
    [{ type: 'MessageEntityTextUrl', url: 'https://a.org/', offset: 0, length: 1 }],
  ],
  [
    'code as it is',
    '<pre><code>if (a)\n  <b>b</b></code></pre>',
    'if (a)\n  b',
    [{ type: 'MessageEntityPre', offset: 0, length: 10 }],
  ],
  [
    'only the text of a copied message',
    '<div class="message-title"><b>Ada</b></div><div class="text-content">a<br><b>b</b> <img alt="😀" src="x">' +
      '<span data-ignore-on-paste>12:00</span></div>',
    'a\nb 😀',
    [bold(2, 1)],
  ],
  [
    'custom emoji with a proper id',
    '<div data-entity-type="MessageEntityCustomEmoji" data-document-id="12" data-alt="😀"><img></div>' +
      '<img data-entity-type="MessageEntityCustomEmoji" data-document-id="x" alt="😎" onerror="globalThis.hasRun = true">',
    '😀😎',
    [{ type: 'MessageEntityCustomEmoji', documentId: '12', offset: 0, length: 2 }],
  ],
  [
    'the styles of an online document',
    '<b style="font-weight:normal" id="docs-internal-guid-1"><p><span style="font-weight:700">a</span> b</p></b>',
    'a b',
    [bold(0, 1)],
  ],
])('keeps %s', (_case, html, text, entities) => {
  expect(formattedTextFromHtml(cleanPastedHtml(html), false, true)).toEqual({ text, entities });
  // Only the `onerror` handler in the emoji case sets `hasRun`. That picture's id isn't a number,
  // so just its `alt` text is carried over.
  expect('hasRun' in globalThis).toBe(false);
});

test('line breaks copied from a message input in Firefox are kept', () => {
  const html = '<b>one\ntwo</b>';
  // The plain text has the same line break as the HTML, so the break is kept as text. With a space
  // there instead, it counts as ordinary HTML whitespace and collapses.
  expect(formattedTextFromHtml(cleanPastedHtml(html, 'one\ntwo'), false, true).text).toBe('one\ntwo');
  expect(formattedTextFromHtml(cleanPastedHtml(html, 'one two'), false, true).text).toBe('one two');
});

test('a copied message is pasted unchanged', () => {
  // The quote covers units 10 to 20, and the line break after it belongs to the text. A quote
  // treated as a block would change that.
  const text: AppFormattedText = {
    text: 'Said she:\n  "a  b 😀"\nand left',
    entities: [
      { type: 'MessageEntityBlockquote', offset: 10, length: 11 },
      { type: 'MessageEntityCustomEmoji', documentId: '12', offset: 18, length: 2 },
    ],
  };
  // No plain text is passed, so the double spaces must survive through the markup alone.
  expect(formattedTextFromHtml(cleanPastedHtml(formattedTextToCopiedHtml(text)), false, true)).toEqual(text);
});
