import { Api } from '../../schema';
import { FOREIGN_PHRASES } from '../../seed/phrases';
import { badRequest } from '../failure';

/**
 * There is no real translator here. Some phrases have a translation, and any other text comes back marked with the new
 * language.
 */
export function translate({ text, entities }: Api.TextWithEntities, language: string): Api.TextWithEntities {
  if (!/^[a-z]{2,3}(-[a-z]+)?$/i.test(language)) throw badRequest('TO_LANG_INVALID');
  const phrase = FOREIGN_PHRASES.find(({ original }) => original === text);
  if (phrase && language === 'en') return new Api.TextWithEntities({ text: phrase.english, entities: [] });
  return new Api.TextWithEntities({ text: `${text} [${language}]`, entities });
}
