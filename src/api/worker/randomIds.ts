import { helpers } from '../kordex';

/** Tells the server's answers to several requests of a kind apart, and a repeated request from a new one. */
export function randomLong(): bigint {
  return helpers.generateRandomLong();
}

/** The page may have chosen one already. */
export const toRandomId = (text: string | undefined) => (text ? BigInt(text) : randomLong());

export function randomInt(): number {
  return Number(helpers.readBigIntFromBuffer(helpers.generateRandomBytes(4), true, true));
}
