import { modExp, readBigIntFromBuffer } from '../bytes';
import { SecurityError } from '../errors';
import { type Random, realSurroundings } from '../surroundings';

type Factors = { p: bigint; q: bigint };

const MAX_PRODUCT = 2n ** 64n;

// How many steps are made before the divisor is checked, since one division costs as much as many multiplications.
const MAX_BATCH = 128n;

export const PqFactorizer = { factorize, gcd };

/**
 * Splits the product of two primes (Pollard's rho, Brent's variant).
 * The number comes from a server that has not proven who it is, so one that can't be split fails.
 */
function factorize(pq: bigint, random: Random = realSurroundings): Factors {
  if (pq < 4n || pq >= MAX_PRODUCT || isProbablyPrime(pq)) throw new SecurityError('The number has no two factors');
  if (pq % 2n === 0n) return inOrder(2n, pq / 2n);
  for (;;) {
    const factor = findFactor(pq, random);
    // The factor is the product itself if the search finds both primes in the same step. Another start separates them.
    if (factor !== pq) return inOrder(factor, pq / factor);
  }
}

function findFactor(pq: bigint, random: Random): bigint {
  let y = drawBelow(pq, random);
  const c = drawBelow(pq, random);
  const step = (value: bigint) => (value * value + c) % pq;

  let x = y;
  let batchStart = y;
  let divisor = 1n;
  let product = 1n;
  for (let length = 1n; divisor === 1n; length *= 2n) {
    x = y;
    for (let i = 0n; i < length; i++) y = step(y);
    for (let done = 0n; done < length && divisor === 1n; done += MAX_BATCH) {
      batchStart = y;
      const batch = length - done < MAX_BATCH ? length - done : MAX_BATCH;
      for (let i = 0n; i < batch; i++) {
        y = step(y);
        product = (product * distance(x, y)) % pq;
      }
      divisor = gcd(product, pq);
    }
  }

  if (divisor === pq) {
    do {
      batchStart = step(batchStart);
      divisor = gcd(distance(x, batchStart), pq);
    } while (divisor === 1n);
  }
  return divisor;
}

function gcd(a: bigint, b: bigint): bigint {
  while (b) [a, b] = [b, a % b];
  return a;
}

function distance(a: bigint, b: bigint): bigint {
  return a > b ? a - b : b - a;
}

function inOrder(a: bigint, b: bigint): Factors {
  return a <= b ? { p: a, q: b } : { p: b, q: a };
}

/** Draws a number from 1 to limit - 1. For a starting point, it need not be perfectly uniform. */
function drawBelow(limit: bigint, { randomBytes }: Random): bigint {
  return (readBigIntFromBuffer(randomBytes(8)) % (limit - 1n)) + 1n;
}

// With these bases, the test is exact for all numbers below 2^64.
const WITNESSES = [2n, 3n, 5n, 7n, 11n, 13n, 17n, 19n, 23n, 29n, 31n, 37n];

function isProbablyPrime(value: bigint): boolean {
  if (WITNESSES.includes(value)) return true;
  if (WITNESSES.some((prime) => value % prime === 0n)) return false;
  let odd = value - 1n;
  let halvings = 0;
  while (odd % 2n === 0n) {
    odd /= 2n;
    halvings++;
  }
  return WITNESSES.every((witness) => {
    let power = modExp(witness, odd, value);
    if (power === 1n || power === value - 1n) return true;
    for (let i = 1; i < halvings; i++) {
      power = (power * power) % value;
      if (power === value - 1n) return true;
    }
    return false;
  });
}
