import { Api } from '../schema';

type Kind = { readonly pattern: RegExp; make(offset: number, length: number): Api.TypeMessageEntity };

// The order matters: a part of the text that one kind has matched is left out by the kinds below it.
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
    // The slash must not belong to a closing tag, as in </b>.
    pattern: /(?<![\w/<])\/[a-z]\w*(?:@\w+)?/giu,
    make: (offset, length) => new Api.MessageEntityBotCommand({ offset, length }),
  },
  {
    pattern: /(?<![\w+])\+\d[\d -]{7,15}\d/gu,
    make: (offset, length) => new Api.MessageEntityPhone({ offset, length }),
  },
];

const TRAILING_MARKS = /[.,!?:;)]+$/;

/**
 * Adds links, mentions and hashtags to the formatting from the client, which only sends what the user has formatted.
 */
export function completeEntities(text: string, given: Api.TypeMessageEntity[] = []): Api.TypeMessageEntity[] {
  // Clients mark links that they have found themselves as unknown. The patterns below decide about those.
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

/** In requests, a mention contains the access hash of the user. Stored messages only need the id. */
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
