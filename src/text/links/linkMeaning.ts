import { ApiMessageEntityTypes } from '../../shared/constants';
import type { EntityMeaning } from '../markedText';

/** Returns the entity for a link: a plain address if that is the visible text, otherwise a link behind a text. */
export function getLinkMeaning(address: string, text: string): EntityMeaning {
  if (/^mailto:/i.test(address)) return { type: ApiMessageEntityTypes.Email };
  if (/^tel:/i.test(address)) return { type: ApiMessageEntityTypes.Phone };

  const url = resolveAddress(address);
  return url === text ? { type: ApiMessageEntityTypes.Url } : { type: ApiMessageEntityTypes.TextUrl, url };
}

function resolveAddress(address: string) {
  return URL.canParse(address, document.baseURI) ? new URL(address, document.baseURI).href : address;
}
