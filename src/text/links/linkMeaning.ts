import { ApiMessageEntityTypes } from '../../shared/constants';
import type { EntityMeaning } from '../markedText';

/** What a link in a text is: an address that stands there as it is, or one behind other words. */
export function getLinkMeaning(address: string, text: string): EntityMeaning {
  if (/^mailto:/i.test(address)) return { type: ApiMessageEntityTypes.Email };
  if (/^tel:/i.test(address)) return { type: ApiMessageEntityTypes.Phone };

  const url = resolveAddress(address);
  return url === text ? { type: ApiMessageEntityTypes.Url } : { type: ApiMessageEntityTypes.TextUrl, url };
}

function resolveAddress(address: string) {
  return URL.canParse(address, document.baseURI) ? new URL(address, document.baseURI).href : address;
}
