import type { AppMessageEntity } from '../shared/types';

type WithoutPlace<Entity> = Entity extends unknown ? Omit<Entity, 'offset' | 'length'> : never;
/** An entity without its position in the text. */
export type EntityMeaning = WithoutPlace<AppMessageEntity>;

export type Mark = { entity: EntityMeaning; start: number; end: number };
/** A text that is being built. Marks are sorted by their start, and outer marks come before inner ones. */
export type MarkedText = { text: string; marks: Mark[] };
export type TextRange = readonly [start: number, end: number];

/** Removes ranges from the text, together with the marks that would become empty. The ranges have to be sorted. */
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

/** Marks with the same start are sorted by length, the longest first. Those of the same length keep their order. */
export function addMarks(marks: readonly Mark[], added: readonly Mark[]) {
  return [...marks, ...added].sort((a, b) => a.start - b.start || b.end - a.end);
}
