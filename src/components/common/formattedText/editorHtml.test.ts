/*
 * Fixes the exact HTML that formattedTextToEditorHtml returns for single entities, plain text and
 * emoji. The cases cover escaping, spaces, line breaks and the two forms of a code block.
 */
import { expect, test } from 'vitest';
import type { AppMessageEntity } from '../../../shared/types';
import { formattedTextToEditorHtml } from './editorHtml';

const IMAGE = '<img draggable="false" class="emoji emoji-small" src="./img-apple-64/1f600.png" alt="😀"/>';

// Leading spaces and the space after an image turn into no-break spaces, while the one before the
// image stays. A mention gets no tag, and code at the end is followed by a zero-width space.
test.each<[string, Omit<AppMessageEntity, 'length'>[], string]>([
  ['', [], ''],
  ['a<b\nc', [], 'a&lt;b<br>c'],
  ['  a 😀 b', [], `\u00a0\u00a0a ${IMAGE}\u00a0b`],
  ['a', [{ type: 'MessageEntityBold', offset: 0 }], '<b>a</b>'],
  ['a', [{ type: 'MessageEntityCode', offset: 0 }], '<code class="text-entity-code">a</code>\u200B'],
  ['@a', [{ type: 'MessageEntityMention', offset: 0 }], '@a'],
  [
    'a',
    [{ type: 'MessageEntityTextUrl', offset: 0, url: '"><script>&' } as AppMessageEntity],
    '<a class="text-entity-link" href="&quot;&gt;&lt;script&gt;&amp;" data-entity-type="MessageEntityTextUrl" dir="auto">a</a>',
  ],
  [
    'a.org',
    [{ type: 'MessageEntityUrl', offset: 0 }],
    '<a class="text-entity-link" href="a.org" data-entity-type="MessageEntityUrl" dir="auto">a.org</a>',
  ],
  [
    'Ann',
    [{ type: 'MessageEntityMentionName', offset: 0, userId: '7' } as AppMessageEntity],
    '<a class="text-entity-link" data-entity-type="MessageEntityMentionName" data-user-id="7" contenteditable="false" dir="auto">Ann</a>',
  ],
  ['a\n', [{ type: 'MessageEntityPre', offset: 0, language: 'js' } as AppMessageEntity], '```js<br/>a<br/>```<br/>'],
])('%j with %j', (text, entities, html) => {
  // The rows leave out the length because their entity covers the whole text. For 'a.org' it
  // becomes 5.
  const whole = entities.map((entity) => ({ ...entity, length: text.length }) as AppMessageEntity);
  expect(formattedTextToEditorHtml({ text, entities: whole })).toBe(html);
});

test('a short piece of code stays inside its line', () => {
  // Offset 4 and length 4 cover just 'code'. The line break after it is outside the entity and
  // stays a plain <br>.
  const entities: AppMessageEntity[] = [{ type: 'MessageEntityPre', offset: 4, length: 4 }];
  expect(formattedTextToEditorHtml({ text: 'see code\nnow', entities })).toBe('see ```code```<br>now');
});

test('a custom emoji that is not loaded yet is a placeholder image', () => {
  // The length is 2 because this emoji takes two UTF-16 units.
  const entities: AppMessageEntity[] = [{ type: 'MessageEntityCustomEmoji', offset: 0, length: 2, documentId: '5' }];
  expect(formattedTextToEditorHtml({ text: '😀', entities })).toMatch(
    /^<img class="custom-emoji emoji emoji-small placeholder" draggable="false" alt="😀" data-document-id="5" data-entity-type="MessageEntityCustomEmoji" src="[^"]+" \/>$/,
  );
});
