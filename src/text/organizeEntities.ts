import { ApiMessageEntityTypes } from '../shared/constants';
import { objectsShallowEqual } from '../shared/equality';
import type { AppFormattedText, AppMessageEntity } from '../shared/types';

export type OrganizedText = string | OrganizedEntity;
export type OrganizedEntity = {
  entity: AppMessageEntity;
  /** All that the entity covers. */
  text: string;
  /** The same text in pieces, with the entities inside this one. Never empty. */
  content: OrganizedText[];
  /** A code block in the middle of a line. */
  isInline?: boolean;
};

type Range = { entity: AppMessageEntity; start: number; end: number };

/** More than any sender has a use for. What lies deeper is text like that around it. */
const MAX_DEPTH = 32;

/** A press on these leads to what they say, so a piece of one would lead elsewhere. */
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
 * Makes a tree of the entities of a text, in which every character has its place once and in order. Where two
 * entities cross, the one that comes second in the text ends with the first, and its rest follows as another entity.
 * A link stays whole: what ends inside it is cut where the link begins.
 *
 * A code block brings its own line break, so the text after it loses one, except (on request) after a block that
 * stands in the middle of a line.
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
 * In the order of the text. Entities that start together keep the order of their list: the first goes around the others.
 * Only a custom emoji has no room for others inside: a spoiler that comes after it in the list would hide nothing.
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
 * Cuts what crosses the end of the range at `index`; the rests take places in the list that have become free.
 * A custom emoji cannot be cut: the text that it stands for is left.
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
