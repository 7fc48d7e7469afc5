/*
 * Converts a protocol text and its entities into the page's record, with offsets and lengths
 * unchanged.
 */
import type { AppFormattedText, AppMessageEntity, AppPlainEntity } from '../../../shared/types';
import { Api } from '../../kordex';
import { peerIdOf } from '../peerIds';

/** Texts written by people stay far below this. The page makes an element for each entity: thousands would block it. */
const MAX_ENTITIES = 1000;

export function toAppMessageEntity(entity: Api.TypeMessageEntity): AppMessageEntity {
  const { offset, length } = entity;

  if (entity instanceof Api.MessageEntityMentionName) {
    return { type: 'MessageEntityMentionName', offset, length, userId: peerIdOf(entity.userId, 'user') };
  }
  if (entity instanceof Api.MessageEntityTextUrl) {
    return { type: 'MessageEntityTextUrl', offset, length, url: entity.url };
  }
  if (entity instanceof Api.MessageEntityPre) {
    return { type: 'MessageEntityPre', offset, length, language: entity.language };
  }
  if (entity instanceof Api.MessageEntityCustomEmoji) {
    return { type: 'MessageEntityCustomEmoji', offset, length, documentId: entity.documentId.toString() };
  }
  // The other classes are passed on with their range alone, so the class name is enough. A class
  // with data of its own needs a branch above, or the data is lost.
  return { type: entity.className as AppPlainEntity['type'], offset, length };
}

export function toAppFormattedText(text: string, entities?: readonly Api.TypeMessageEntity[]): AppFormattedText {
  // The cut affects the entities, not the text: of 1200, the first 1000 stay. Without a list, the
  // entities key is missing.
  return entities ? { text, entities: entities.slice(0, MAX_ENTITIES).map(toAppMessageEntity) } : { text };
}
