/*
 * Draws a real selection over three rendered messages, once downwards and once upwards, and
 * expects the ids of all three.
 */
import { expect, test } from 'vitest';
import { getMessageIdsFromSelection } from './markedMessages';

test.each([
  ['down', [0, 2]],
  ['up', [2, 0]],
])('all messages of a selection that was drawn %swards are copied', (_, [from, to]) => {
  const texts = ['Compost', 'Seeds', 'Rain'];
  const messages = texts.map((text, index) => {
    return `<div class="Message" data-message-id="${index + 1}"><p class="message-content">${text}</p></div>`;
  });
  document.body.innerHTML = `<div>${messages.join('')}</div>`;

  const nodes = Array.from(document.querySelectorAll('.message-content'), ({ firstChild }) => firstChild!);
  // The selection touches "Rain" at offset 4, its end. At offset 0 the third id would be dropped.
  const offsets = [0, 0, texts[2].length];
  document.getSelection()!.setBaseAndExtent(nodes[from], offsets[from], nodes[to], offsets[to]);
  expect(getMessageIdsFromSelection()).toEqual([1, 2, 3]);
});
