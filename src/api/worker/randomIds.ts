import { helpers } from '../kordex';

/** Requests contain such ids so that answers can be matched, and so that the server recognizes a repeated request. */
export function randomLong(): bigint {
  return helpers.generateRandomLong();
}

/** Uses the id that the page has chosen, if there is one. */
export const toRandomId = (text: string | undefined) => (text ? BigInt(text) : randomLong());

export function randomInt(): number {
  return Number(helpers.fromSignedLittleBuffer(helpers.generateRandomBytes(4)));
}
