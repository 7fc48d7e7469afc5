export function readBigEndian(bytes: Uint8Array): bigint {
  return bytes.length ? BigInt(`0x${Buffer.from(bytes).toString('hex')}`) : 0n;
}

/** Writes a number with the highest byte first: with zeros up to `length`, or as short as possible. */
export function writeBigEndian(value: bigint, length?: number): Buffer {
  const digits = value.toString(16);
  const bytes = Buffer.from(digits.length % 2 ? `0${digits}` : digits, 'hex');
  if (length === undefined || bytes.length === length) return bytes;
  if (bytes.length > length) throw new Error(`A number of ${bytes.length} bytes does not fit into ${length}.`);
  return Buffer.concat([Buffer.alloc(length - bytes.length), bytes]);
}

/** Writes the schema's integers of 64, 128 and 256 bits: in two's complement, with the lowest byte first. */
export function writeLittleEndian(value: bigint, length: number): Buffer {
  return writeBigEndian(BigInt.asUintN(length * 8, value), length).reverse();
}

export function readLittleEndianSigned(bytes: Uint8Array): bigint {
  return BigInt.asIntN(bytes.length * 8, readBigEndian(Buffer.from(bytes).reverse()));
}

export function raiseModulo(base: bigint, exponent: bigint, modulus: bigint): bigint {
  const squares = exponent.toString(2);
  let result = 1n;
  const factor = base % modulus;
  for (const bit of squares) {
    result = (result * result) % modulus;
    if (bit === '1') result = (result * factor) % modulus;
  }
  return result;
}

export function modulo(value: bigint, modulus: bigint): bigint {
  const rest = value % modulus;
  return rest < 0n ? rest + modulus : rest;
}
