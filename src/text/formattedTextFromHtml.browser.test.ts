/*
 * Checks which text and entities come out of the message input's HTML, in a page because the
 * parser and the script test need a DOM. `describeText` flattens a result into one array, the text
 * first and then a string for each entity, so a table row is just HTML followed by the expected
 * strings. The helpers `url` and `emoji` build the longer elements for these rows.
 */
import { afterEach, expect, test, vi } from 'vitest';
import { loadImageElement } from '../framework';
import { formattedTextFromHtml } from './formattedTextFromHtml';

// The spy on `alert` would otherwise outlast its test, also when an expectation fails halfway.
afterEach(() => {
  vi.restoreAllMocks();
});

/** Describes each entity as "Bold 0/2" (type, offset, length), followed by its other values. */
function describeText(html: string, ...flags: boolean[]) {
  // The flags are `withMarkdownLinks` and `skipMarkdown`, in this order. An empty value, such as a
  // blank language, leaves no trace in the description because of the `trimEnd`.
  const { text, entities } = formattedTextFromHtml(html, ...flags);
  const descriptions = entities?.map(({ type, offset, length, ...data }) =>
    [type.replace('MessageEntity', ''), `${offset}/${length}`, ...Object.values(data)].join(' ').trimEnd(),
  );
  // A text without entities has no `entities` property, and only the text remains.
  return [text, ...(descriptions ?? [])];
}

/**
 * The type follows from the arguments: one argument gives a `Url`, a different text a `TextUrl`.
 * Both are inserted unescaped, so they must not contain double quotes.
 */
const url = (address: string, text = address) =>
  `<a class="text-entity-link" href="${address}" data-entity-type="MessageEntity${text === address ? 'Url' : 'TextUrl'}">${text}</a>`;
/**
 * There is no document id, so the reader puts the `alt` text in place of the image.
 */
const emoji = (text: string) => `<img class="emoji" alt="${text}">`;

// Offsets and lengths count UTF-16 units, so 😀 has length 2. In `a<b><div>b</div></b>` the bold
// mark opens at 1, but the line break of the `<div>` is only written before "b" and moves the
// start to 2, hence `Bold 2/1`.
test.each<[html: string, ...expected: string[]]>([
  ['', ''],
  ['<div><br></div> &nbsp;', ''],
  ['a &lt;b&gt; &amp;amp;', 'a <b> &amp;'],

  // Line breaks
  ['a<br>b<br><br>c', 'a\nb\n\nc'],
  ['a<div>b</div><div><br></div><div>c</div>', 'a\nb\n\nc'],
  ['<div>a</div>b<div>c<br></div><div>d</div>', 'a\nb\nc\nd'],
  ['a<b><div>b</div></b>', 'a\nb', 'Bold 2/1'],

  // Markdown
  ['**one** two', 'one two', 'Bold 0/3'],
  ['__a__ ~~b~~ ||c||', 'a b c', 'Italic 0/1', 'Strike 2/1', 'Spoiler 4/1'],
  ['**a `b` c** __d__', 'a b c d', 'Bold 0/5', 'Code 2/1', 'Italic 6/1'],
  ['**__a__**', 'a', 'Bold 0/1', 'Italic 0/1'],
  ['<i>**a**</i>', 'a', 'Italic 0/1', 'Bold 0/1'],
  ['**a <i>b</i>** c', 'a b c', 'Bold 0/3', 'Italic 2/1'],
  ['**a<br>b**', '**a\nb**'],
  ['** ** ``` ```', '** ** ``` ```'],
  ['my__var__name', 'myvarname', 'Italic 2/3'],
  ['```js<br>let a;<br>```', 'let a;', 'Pre 0/6 js'],
  ['```<br>a<br>```<br>after', 'a\n\nafter', 'Pre 0/2'],
  ['see ```code``` now', 'see code now', 'Pre 4/4'],
  ['```ls``` lists<br>then<br>```pwd```', 'ls lists\nthen\npwd', 'Pre 0/2', 'Pre 14/3'],
  ['[😀](customEmoji:123)', '😀', 'CustomEmoji 0/2 123'],
  [`[${emoji('😀')}](customEmoji:123)`, '😀', 'CustomEmoji 0/2 123'],
  ['[a](b.org)', '[a](b.org)'],

  // Text that must not be changed
  ['`**a**`', '**a**', 'Code 0/5'],
  [`\`**a** ${emoji('😀')}\``, '**a** 😀', 'Code 0/8'],
  ['<code>a **b</code> c** ||d||', 'a **b c** d', 'Code 0/5', 'Spoiler 10/1'],
  [url('https://ex.com/a__b__c', 'here'), 'here', 'TextUrl 0/4 https://ex.com/a__b__c'],
  [url('https://ex.com/||x||', 'here'), 'here', 'TextUrl 0/4 https://ex.com/||x||'],
  [`${url('ex.com/__a__')} __b__`, 'ex.com/__a__ b', 'Url 0/12', 'Italic 13/1'],
  ['https://ex.com/__main__.html and __init__', 'https://ex.com/__main__.html and init', 'Italic 33/4'],
  ['__https://x.com__', 'https://x.com', 'Italic 0/13'],

  // Offsets count the text after trimming
  ['  <b>a</b> ', 'a', 'Bold 0/1'],
  ['\u200Ba <b>b</b>', 'a b', 'Bold 2/1'],
  [
    '<span data-entity-type="MessageEntitySpoiler"><b><i><u>x</u></i></b></span> <i>x</i>',
    'x x',
    'Spoiler 0/1',
    'Bold 0/1',
    'Italic 0/1',
    'Underline 0/1',
    'Italic 2/1',
  ],

  // Links from the text formatter
  ['<a href="https://a.org/">https://a.org/</a>', 'https://a.org/', 'Url 0/14'],
  ['<a href="https://a.org">b</a>', 'b', 'TextUrl 0/1 https://a.org/'],
  ['<a href="mailto:a@b.org">a</a><a href="tel:+1">b</a>', 'ab', 'Email 0/1', 'Phone 1/1'],
  ['<a data-entity-type="MessageEntityMentionName" data-user-id="7">__A__</a>', '__A__', 'MentionName 0/5 7'],
])('%j', (html, ...expected) => {
  // The order of the entities counts, too: for the same range, the outer format comes first.
  expect(describeText(html)).toEqual(expected);
});

test('links in markdown are only read on request, and markdown can be ignored', () => {
  const text = '**[a](b.org)** [c](d@e.org)';
  // `b.org` comes back as a full address, while the email entity carries no value because its text
  // is the address.
  expect(describeText(text, true)).toEqual(['a c', 'Bold 0/1', 'TextUrl 0/1 https://b.org/', 'Email 2/1']);
  // Only typed signs stay as they are; the `<b>` tag still gives its entity.
  expect(describeText(`<b>*</b>${text}`, false, true)).toEqual([`*${text}`, 'Bold 0/1']);
});

test("texts can't add attributes or scripts to the page", async () => {
  // Records a call instead of opening a dialog.
  const spy = vi.spyOn(window, 'alert').mockImplementation(() => undefined);
  const text = '[x" src="nope://x" onerror="alert()](customEmoji:1)';
  // The 34 characters between the brackets must come back as plain text, quotes included.
  expect(describeText(text)).toEqual(['x" src="nope://x" onerror="alert()', 'CustomEmoji 0/34 1']);
  expect(describeText('<img src="nope://x" onerror="alert()" alt="a">')).toEqual(['a']);
  // Images load in order: if the HTML had created one, its `onerror` would have run before this image fails.
  await expect(loadImageElement('nope://x')).rejects.toBeDefined();
  expect(spy).not.toHaveBeenCalled();
});
