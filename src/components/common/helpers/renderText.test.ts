/*
 * Checks what `renderText` returns for each filter and for filters in combination. `describe`
 * turns each node into a short string, so that a whole result can be compared as a list of
 * strings.
 */
import { expect, test } from 'vitest';
import { ElementKind, type VexelNode, type VirtualElement } from '../../../framework/vexel/elements';
import { renderText, type TextFilter } from './renderText';

// The columns are the name of the case, the filters, the text and the described nodes. An element
// is written as its tag, its classes with dots, and its text or image path, such as "b a" for a
// bold "a". Plain strings stand for themselves.
test.each<[string, TextFilter[], string, string[]]>([
  ['a small image for each emoji', ['emoji'], 'a😀b', ['a', 'img.emoji.emoji-small ./img-apple-64/1f600.png', 'b']],
  ['a large image for each emoji', ['hq_emoji'], '😀', ['img.emoji ./img-apple-160/1f600.png']],
  ['an image under its name without selector', ['emoji'], '☺\ufe0f', ['img.emoji.emoji-small ./img-apple-64/263a.png']],
  [
    'an image for a sequence typed without selector',
    ['emoji'],
    '🏳\u200d🌈',
    ['img.emoji.emoji-small ./img-apple-64/1f3f3-fe0f-200d-1f308.png'],
  ],
  [
    'an image for a sequence at the end of the text',
    ['emoji'],
    '🤷\u200d♂',
    ['img.emoji.emoji-small ./img-apple-64/1f937-200d-2642-fe0f.png'],
  ],
  ['a lone selector as text', ['emoji'], 'a\ufe0f', ['a', '\ufe0f']],
  ['line breaks, with the blanks after them', ['br'], ' a\n  b\r\n', [' a', 'br', '\u00a0\u00a0b', 'br']],
  ['text as HTML', ['escape_html'], '1 < 2 & 3\n4', ['1 &lt; 2 &amp; 3<br>4']],
  ['the first match only, as it is written', ['highlight'], 'xabyAb', ['x', 'span.matching-text-highlight ab', 'yAb']],
  [
    'the right letters behind one that grows in lower case',
    ['highlight'],
    'İ ab',
    ['İ ', 'span.matching-text-highlight ab'],
  ],
  [
    'a match with other accents, as it is written',
    ['highlight'],
    'Ziya\u0308b\u0323 a',
    ['Ziy', 'span.matching-text-highlight a\u0308b\u0323', ' a'],
  ],
  [
    'a URL without the question mark of its sentence',
    ['links'],
    'see example.org?',
    ['see ', 'SafeLink example.org', '?'],
  ],
  [
    'a URL and an e-mail address without the punctuation after them',
    ['links'],
    'Shop: example.org, E-mail:me@example.org.',
    ['Shop: ', 'SafeLink example.org', ', E-mail:', 'a.text-entity-link me@example.org', '.'],
  ],
  [
    'a URL with its own parentheses only',
    ['links'],
    '(see example.org/a_(b))',
    ['(see ', 'SafeLink example.org/a_(b)', ')'],
  ],
  ['a mention', ['links'], 'by @ada!', ['by ', 'MentionLink @ada', '!']],
  ['the light markdown', ['simple_markdown'], '**a** and __b__', ['b a', ' and ', 'i b']],
  ['no markdown over line breaks', ['simple_markdown'], '**a\nb**', ['**a\nb**']],
  ['filters in order, each for the remaining text', ['simple_markdown', 'br'], '**a**\nb', ['b a', 'br', 'b']],
  [
    'HTML for the editor',
    ['escape_html', 'emoji_html', 'br_html'],
    '<😀',
    ['&lt;', '<img draggable="false" class="emoji emoji-small" src="./img-apple-64/1f600.png" alt="😀"/>'],
  ],
  ['nothing for no text', ['emoji'], '', []],
])('%s', (_, filters, text, expected) => {
  // All cases get the same query, but only the filter "highlight" uses it. Its capitals also show
  // that the search ignores case.
  expect(renderText(text, filters, { highlight: 'AB' }).map(describe)).toEqual(expected);
});

// Empty strings are dropped from a filtered text, but a value that isn't a string is returned
// before that step, even if it's undefined.
test('other content than text is not changed', () => {
  expect(renderText(undefined)).toEqual([undefined]);
});

/**
 * Two nodes with the same description count as equal here, so a new property that a test should
 * notice has to be added to the description.
 */
function describe(node: VexelNode) {
  if (typeof node === 'string') return node;

  const element = node as VirtualElement;
  // Components aren't rendered, so they are told apart by their props: a link has a `url`, and a
  // mention has a `username`.
  if (element.type === ElementKind.Component) {
    const props = element.props as { url?: string; username?: string };
    return props.url ? `SafeLink ${props.url}` : `MentionLink ${props.username}`;
  }
  // Fails loudly for other kinds of nodes instead of describing them wrongly.
  if (element.type !== ElementKind.Tag) throw new Error('Not expected in a text');

  const { tag, children, props } = element;
  // Classes from "opacity-transition" on are cut off. Then a dot replaces each space and goes
  // before the first class, if there is one: "emoji emoji-small" becomes ".emoji.emoji-small", and
  // no class stays an empty string.
  const classes = String(props.className ?? '')
    .replace(/ opacity-transition.*/, '')
    .replace(/^(?=.)| /g, '.');
  // Images have no text, so their path is used. A line break has neither and is described by its
  // tag alone.
  const content = children.map((child) => child.type === ElementKind.Text && child.value).join('') || props.src;
  return `${tag}${classes}${content ? ` ${content}` : ''}`;
}
