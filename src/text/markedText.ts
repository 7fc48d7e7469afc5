import type { AppMessageEntity } from '../shared/types';

type WithoutPlace<Entity> = Entity extends unknown ? Omit<Entity, 'offset' | 'length'> : never;
/** What an entity says, whatever part of the text it stands for. */
export type EntityMeaning = WithoutPlace<AppMessageEntity>;

export type Mark = { entity: EntityMeaning; start: number; end: number };
/** A text in the making. Marks are in the order of the text, and those around others come first. */
export type MarkedText = { text: string; marks: Mark[] };
export type TextRange = readonly [start: number, end: number];

/** Takes ranges out of the text, and with them the marks that cover nothing else. The ranges come in order. */
export function cutText({ text, marks }: MarkedText, ranges: readonly TextRange[]): MarkedText {
  if (!ranges.length) return { text, marks };

  const newPlaces = new Uint32Array(text.length + 1);
  let newText = '';
  let position = 0;
  for (const [start, end] of [...ranges, [text.length, text.length]]) {
    for (let place = position; place < start; place++) newPlaces[place] = newText.length + place - position;
    newText += text.slice(position, start);
    newPlaces.fill(newText.length, start, end + 1);
    position = end;
  }

  const newMarks = marks.map(({ entity, start, end }) => ({ entity, start: newPlaces[start], end: newPlaces[end] }));
  return { text: newText, marks: newMarks.filter(({ start, end }) => start < end) };
}

/** Marks that begin together keep their order, unless one of them is longer. */
export function addMarks(marks: readonly Mark[], added: readonly Mark[]) {
  return [...marks, ...added].sort((a, b) => a.start - b.start || b.end - a.end);
}
