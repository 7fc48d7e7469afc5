import { Api } from '../schema';

type Kind = { readonly pattern: RegExp; make(offset: number, length: number): Api.TypeMessageEntity };

// In this order: what an earlier kind has taken, a later one leaves alone.
const KINDS: Kind[] = [
  {
    pattern: /[\w.+-]+@[\w-]+\.[a-z]{2,}/giu,
    make: (offset, length) => new Api.MessageEntityEmail({ offset, length }),
  },
  {
    pattern:
      /(?:https?:\/\/[^\s<>"]+|(?<![\w@./])(?:[a-z0-9-]+\.)+(?:com|org|net|io|dev|me|info|example)(?:\/[^\s<>"]*)?)/giu,
    make: (offset, length) => new Api.MessageEntityUrl({ offset, length }),
  },
  {
    pattern: /(?<![\w@/])@[a-z]\w{3,31}/giu,
    make: (offset, length) => new Api.MessageEntityMention({ offset, length }),
  },
  {
    pattern: /(?<![\w#])#[\p{L}_][\p{L}\d_]*/giu,
    make: (offset, length) => new Api.MessageEntityHashtag({ offset, length }),
  },
  {
    pattern: /(?<![\w$])\$[A-Z]{1,8}(?!\w)/gu,
    make: (offset, length) => new Api.MessageEntityCashtag({ offset, length }),
  },
  {
    // Not the end of a tag, as in </b>.
    pattern: /(?<![\w/<])\/[a-z]\w*(?:@\w+)?/giu,
    make: (offset, length) => new Api.MessageEntityBotCommand({ offset, length }),
  },
  {
    pattern: /(?<![\w+])\+\d[\d -]{7,15}\d/gu,
    make: (offset, length) => new Api.MessageEntityPhone({ offset, length }),
  },
];

const TRAILING_MARKS = /[.,!?:;)]+$/;

/** Clients send only what their users formatted; links, names and tags are found here. */
export function completeEntities(text: string, given: Api.TypeMessageEntity[] = []): Api.TypeMessageEntity[] {
  // A client marks what it found itself as unknown; the patterns decide.
  const entities: Api.TypeMessageEntity[] = given
    .filter((entity) => !(entity instanceof Api.MessageEntityUnknown))
    .map(toStoredEntity);
  const isTaken = (start: number, end: number) =>
    entities.some(
      ({ className, offset, length }) =>
        start < offset + length && end > offset && !/Bold|Italic|Underline|Strike|Spoiler|Blockquote/.test(className),
    );

  for (const { pattern, make } of KINDS) {
    for (const match of text.matchAll(pattern)) {
      const length = match[0].replace(TRAILING_MARKS, '').length;
      if (length && !isTaken(match.index, match.index + length)) entities.push(make(match.index, length));
    }
  }
  return entities.sort((a, b) => a.offset - b.offset);
}

/** Requests name a user together with the right to name them; messages only say who it is. */
function toStoredEntity(entity: Api.TypeMessageEntity): Api.TypeMessageEntity {
  if (!(entity instanceof Api.InputMessageEntityMentionName)) return entity;
  const { offset, length, userId } = entity;
  return new Api.MessageEntityMentionName({
    offset,
    length,
    userId: userId instanceof Api.InputUser ? userId.userId : 0n,
  });
}

export function textOf(text: string, { offset, length }: { offset: number; length: number }): string {
  return text.slice(offset, offset + length);
}
