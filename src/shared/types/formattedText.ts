/** An entity without data of its own. Offsets and lengths count UTF-16 code units. */
export interface AppPlainEntity {
  type:
    | 'MessageEntityBlockquote'
    | 'MessageEntityBold'
    | 'MessageEntityBotCommand'
    | 'MessageEntityCashtag'
    | 'MessageEntityCode'
    | 'MessageEntityEmail'
    | 'MessageEntityHashtag'
    | 'MessageEntityItalic'
    | 'MessageEntityMention'
    | 'MessageEntityPhone'
    | 'MessageEntitySpoiler'
    | 'MessageEntityStrike'
    | 'MessageEntityUnderline'
    | 'MessageEntityUnknown'
    | 'MessageEntityUrl';
  /**
   * In a text of one two-unit emoji, a space and "hi", the entity for "hi" has offset 3 and length
   * 2, which matches `text.slice(3, 5)`.
   */
  offset: number;
  length: number;
}

export interface AppMentionNameEntity {
  type: 'MessageEntityMentionName';
  offset: number;
  length: number;
  userId: string;
}

export interface AppTextUrlEntity {
  type: 'MessageEntityTextUrl';
  offset: number;
  length: number;
  url: string;
}

export interface AppPreEntity {
  type: 'MessageEntityPre';
  offset: number;
  length: number;
  language?: string;
}

export interface AppCustomEmojiEntity {
  type: 'MessageEntityCustomEmoji';
  offset: number;
  length: number;
  documentId: string;
}

/**
 * `type` tells the members apart, so checking it gives access to `userId` or `url`. A kind that
 * gets its own interface must leave the list in `AppPlainEntity`, or the check no longer narrows
 * to one member.
 */
export type AppMessageEntity =
  AppPlainEntity | AppMentionNameEntity | AppTextUrlEntity | AppPreEntity | AppCustomEmojiEntity;

/**
 * Entities refer to `text` by position only, so inserting or trimming characters means shifting
 * them too.
 */
export interface AppFormattedText {
  text: string;
  entities?: AppMessageEntity[];
}
