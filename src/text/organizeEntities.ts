import { ApiMessageEntityTypes } from '../shared/constants';
import { objectsShallowEqual } from '../shared/equality';
import type { AppFormattedText, AppMessageEntity } from '../shared/types';

export type OrganizedText = string | OrganizedEntity;
export type OrganizedEntity = {
  entity: AppMessageEntity;
  /** The whole text of the entity. */
  text: string;
  /** The same text, split by the entities inside this one. Never empty. */
  content: OrganizedText[];
  /** Whether this is a code block in the middle of a line. */
  isInline?: boolean;
};

type Range = { entity: AppMessageEntity; start: number; end: number };

/** Limits how deep entities can be nested. Deeper ones are shown as plain text. */
const MAX_DEPTH = 32;

/** A press on these opens the text itself, so a part of the text would open something else. */
const LINK_TYPES = new Set<string>([
  ApiMessageEntityTypes.BotCommand,
  ApiMessageEntityTypes.Cashtag,
  ApiMessageEntityTypes.Email,
  ApiMessageEntityTypes.Hashtag,
  ApiMessageEntityTypes.Mention,
  ApiMessageEntityTypes.MentionName,
  ApiMessageEntityTypes.Phone,
  ApiMessageEntityTypes.TextUrl,
  ApiMessageEntityTypes.Url,
]);

/**
 * Builds a tree from the entities of a text. Every character of the text is in it once, in
 * order. If two entities overlap, the later one is split at the end of the earlier one.
 * Links are never split: an entity that ends inside a link is cut where the link starts.
 *
 * A code block has its own line break, so the text after it loses one.
 * With `canKeepBlocksInline`, blocks in the middle of a line are excepted.
 */
export function organizeEntities({ text, entities }: AppFormattedText, canKeepBlocksInline = false): OrganizedText[] {
  let isAfterCodeBlock = false;
  return entities?.length ? organize(pickRanges(text, entities), 0, text.length) : cut(0, text.length);

  function organize(ranges: Range[], start: number, end: number) {
    const parts: OrganizedText[] = [];
    let position = start;
    for (let i = 0; i < ranges.length; ) {
      const outer = ranges[i];
      const { inner, next } = takeInnerRanges(ranges, i);
      parts.push(...cut(position, outer.start));

      const content = organize(inner, outer.start, outer.end);
      if (content.length) parts.push(makeEntity(outer, content));
      position = outer.end;
      i = next;
    }
    parts.push(...cut(position, end));
    return parts;
  }

  function cut(start: number, end: number) {
    if (start >= end) return [];

    const shouldSkipBreak = isAfterCodeBlock && text[start] === '\n';
    isAfterCodeBlock = false;
    return shouldSkipBreak && start + 1 === end ? [] : [text.slice(shouldSkipBreak ? start + 1 : start, end)];
  }

  function makeEntity({ entity, start, end }: Range, content: OrganizedText[]): OrganizedEntity {
    const ownText = content.map((part) => (typeof part === 'string' ? part : part.text)).join('');
    if (entity.type !== ApiMessageEntityTypes.Pre) return { entity, text: ownText, content };

    const isInline = canKeepBlocksInline && !entity.language && isInsideLine(text, start, end);
    isAfterCodeBlock = !isInline;
    return { entity, text: ownText, content, isInline };
  }
}

/**
 * Returns the ranges sorted by start. Ranges with the same start keep the order of the
 * list: the first one goes around the others. The exception are custom emoji, which
 * can't contain other entities: a spoiler after them in the list would not hide them.
 */
function pickRanges(text: string, entities: readonly AppMessageEntity[]) {
  const sorted = entities
    .map((entity): Range => {
      const start = Math.max(entity.offset, 0);
      return { entity, start, end: Math.min(entity.offset + entity.length, text.length) };
    })
    .filter(({ start, end }) => start < end)
    .sort((a, b) => a.start - b.start || Number(isCustomEmoji(a)) - Number(isCustomEmoji(b)));

  const ranges: Range[] = [];
  let around: Range[] = [];
  for (const range of sorted) {
    const { start, end } = range;
    around = around.filter((other) => other.end > start);
    const isNeedless = around.some(({ entity }) => objectsShallowEqual(entity, range.entity));
    if (isNeedless || around.length === MAX_DEPTH) continue;

    const isLink = LINK_TYPES.has(range.entity.type);
    const crossing = isLink ? around.filter((other) => other.end < end && !isCustomEmoji(other)) : [];
    const added = [range, ...crossing.map((other) => ({ ...other, start }))];
    for (const other of crossing) other.end = start;
    ranges.push(...added);
    around.push(...added);
  }
  return ranges.filter(({ start, end }) => start < end);
}

/**
 * Splits the ranges that cross the end of the range at `index`. The second parts replace entries
 * of the list that have been handled. Custom emoji can't be split: their text becomes plain text.
 */
function takeInnerRanges(ranges: Range[], index: number) {
  const { end } = ranges[index];
  const inner: Range[] = [];
  const rests: Range[] = [];
  let next = index + 1;
  for (; next < ranges.length && ranges[next].start < end; next++) {
    const range = ranges[next];
    if (range.end <= end) {
      inner.push(range);
    } else if (!isCustomEmoji(range)) {
      inner.push({ ...range, end });
      rests.push({ ...range, start: end });
    }
  }
  next -= rests.length;
  ranges.splice(next, rests.length, ...rests);
  return { inner, next };
}

function isCustomEmoji({ entity }: Range) {
  return entity.type === ApiMessageEntityTypes.CustomEmoji;
}

function isInsideLine(text: string, start: number, end: number) {
  const hasTextBefore = start > 0 && text[start - 1] !== '\n';
  const hasTextAfter = end < text.length && text[end] !== '\n';
  return (hasTextBefore || hasTextAfter) && !/[\n`]/.test(text.slice(start, end));
}
