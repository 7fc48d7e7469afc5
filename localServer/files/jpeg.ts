/** The pixels row by row, with three bytes for each: red, green and blue. */
export type Picture = { width: number; height: number; pixels: Uint8Array };

// The quantization tables that the JPEG standard recommends.
const LUMINANCE = [
  16, 11, 10, 16, 24, 40, 51, 61, 12, 12, 14, 19, 26, 58, 60, 55, 14, 13, 16, 24, 40, 57, 69, 56, 14, 17, 22, 29, 51,
  87, 80, 62, 18, 22, 37, 56, 68, 109, 103, 77, 24, 35, 55, 64, 81, 104, 113, 92, 49, 64, 78, 87, 103, 121, 120, 101,
  72, 92, 95, 98, 112, 100, 103, 99,
];
const CHROMINANCE = [
  17, 18, 24, 47, 99, 99, 99, 99, 18, 21, 26, 66, 99, 99, 99, 99, 24, 26, 56, 99, 99, 99, 99, 99, 47, 66, 99, 99, 99,
  99, 99, 99, 99, 99, 99, 99, 99, 99, 99, 99, 99, 99, 99, 99, 99, 99, 99, 99, 99, 99, 99, 99, 99, 99, 99, 99, 99, 99,
  99, 99, 99, 99, 99, 99,
];
const ZIGZAG = [
  0, 1, 8, 16, 9, 2, 3, 10, 17, 24, 32, 25, 18, 11, 4, 5, 12, 19, 26, 33, 40, 48, 41, 34, 27, 20, 13, 6, 7, 14, 21, 28,
  35, 42, 49, 56, 57, 50, 43, 36, 29, 22, 15, 23, 30, 37, 44, 51, 58, 59, 52, 45, 38, 31, 39, 46, 53, 60, 61, 54, 47,
  55, 62, 63,
];

type HuffmanTable = { lengths: number[]; values: number[]; codes: Map<number, [code: number, bits: number]> };

const DC_VALUES = [0, 1, 2, 3, 4, 5, 6, 7, 8, 9, 10, 11];
const LUMINANCE_DC = huffman([0, 1, 5, 1, 1, 1, 1, 1, 1, 0, 0, 0, 0, 0, 0, 0], DC_VALUES);
const CHROMINANCE_DC = huffman([0, 3, 1, 1, 1, 1, 1, 1, 1, 1, 1, 0, 0, 0, 0, 0], DC_VALUES);
const LUMINANCE_AC = huffman(
  [0, 2, 1, 3, 3, 2, 4, 3, 5, 5, 4, 4, 0, 0, 1, 125],
  bytesOf(
    '01020300041105122131410613516107227114328191a1082342b1c11552d1f02433627282090a161718191a25262728292a3435363738393a' +
      '434445464748494a535455565758595a636465666768696a737475767778797a838485868788898a92939495969798999aa2a3a4a5a6a7a8a9' +
      'aab2b3b4b5b6b7b8b9bac2c3c4c5c6c7c8c9cad2d3d4d5d6d7d8d9dae1e2e3e4e5e6e7e8e9eaf1f2f3f4f5f6f7f8f9fa',
  ),
);
const CHROMINANCE_AC = huffman(
  [0, 2, 1, 2, 4, 4, 3, 4, 7, 5, 4, 4, 0, 1, 2, 119],
  bytesOf(
    '000102031104052131061241510761711322328108144291a1b1c109233352f0156272d10a162434e125f11718191a262728292a3536373839' +
      '3a434445464748494a535455565758595a636465666768696a737475767778797a82838485868788898a92939495969798999aa2a3a4a5a6a7' +
      'a8a9aab2b3b4b5b6b7b8b9bac2c3c4c5c6c7c8c9cad2d3d4d5d6d7d8d9dae2e3e4e5e6e7e8e9eaf2f3f4f5f6f7f8f9fa',
  ),
);

/** Everything that stands before the picture's own data. It is 623 bytes long for every picture. */
export function jpegHeader(width: number, height: number, quality: number): Buffer {
  return Buffer.concat([
    Buffer.from('ffd8ffe000104a46494600010100000100010000', 'hex'),
    quantisationSegment(0, scaled(LUMINANCE, quality)),
    quantisationSegment(1, scaled(CHROMINANCE, quality)),
    Buffer.from([0xff, 0xc0, 0, 17, 8, height >> 8, height & 255, width >> 8, width & 255, 3]),
    Buffer.from([1, 0x11, 0, 2, 0x11, 1, 3, 0x11, 1]),
    huffmanSegment(0x00, LUMINANCE_DC),
    huffmanSegment(0x10, LUMINANCE_AC),
    huffmanSegment(0x01, CHROMINANCE_DC),
    huffmanSegment(0x11, CHROMINANCE_AC),
    Buffer.from([0xff, 0xda, 0, 12, 3, 1, 0, 2, 0x11, 3, 0x11, 0, 63, 0]),
  ]);
}

export function encodeJpeg(picture: Picture, quality = 80): Buffer {
  return Buffer.concat([
    jpegHeader(picture.width, picture.height, quality),
    encodeScan(picture, quality),
    Buffer.from([0xff, 0xd9]),
  ]);
}

/** Encodes the picture's own data, as a baseline scan with one block of each component in turn. */
export function encodeScan({ width, height, pixels }: Picture, quality: number): Buffer {
  const bits = new BitWriter();
  const quantisers = [scaled(LUMINANCE, quality), scaled(CHROMINANCE, quality), scaled(CHROMINANCE, quality)];
  const lastDc = [0, 0, 0];
  const blocks = [new Float64Array(64), new Float64Array(64), new Float64Array(64)];

  for (let top = 0; top < height; top += 8) {
    for (let left = 0; left < width; left += 8) {
      for (let i = 0; i < 64; i++) {
        const x = Math.min(left + (i & 7), width - 1);
        const y = Math.min(top + (i >> 3), height - 1);
        const at = (y * width + x) * 3;
        const [r, g, b] = [pixels[at], pixels[at + 1], pixels[at + 2]];
        blocks[0][i] = 0.299 * r + 0.587 * g + 0.114 * b - 128;
        blocks[1][i] = -0.168736 * r - 0.331264 * g + 0.5 * b;
        blocks[2][i] = 0.5 * r - 0.418688 * g - 0.081312 * b;
      }
      for (let component = 0; component < 3; component++) {
        const isLuminance = component === 0;
        lastDc[component] = encodeBlock(
          bits,
          transform(blocks[component]),
          quantisers[component],
          lastDc[component],
          isLuminance ? LUMINANCE_DC : CHROMINANCE_DC,
          isLuminance ? LUMINANCE_AC : CHROMINANCE_AC,
        );
      }
    }
  }
  return bits.finish();
}

const COSINES = Array.from({ length: 64 }, (_, i) => {
  const [frequency, position] = [i >> 3, i & 7];
  return Math.cos(((2 * position + 1) * frequency * Math.PI) / 16) * (frequency ? 0.5 : Math.SQRT1_2 / 2);
});
const rows = new Float64Array(64);
const result = new Float64Array(64);

/** The discrete cosine transform of a block, first along its rows, then along its columns. */
function transform(block: Float64Array): Float64Array {
  for (let y = 0; y < 8; y++) {
    for (let u = 0; u < 8; u++) {
      let sum = 0;
      for (let x = 0; x < 8; x++) sum += block[y * 8 + x] * COSINES[u * 8 + x];
      rows[y * 8 + u] = sum;
    }
  }
  for (let v = 0; v < 8; v++) {
    for (let u = 0; u < 8; u++) {
      let sum = 0;
      for (let y = 0; y < 8; y++) sum += rows[y * 8 + u] * COSINES[v * 8 + y];
      result[v * 8 + u] = sum;
    }
  }
  return result;
}

function encodeBlock(
  bits: BitWriter,
  coefficients: Float64Array,
  quantiser: number[],
  previousDc: number,
  dcTable: HuffmanTable,
  acTable: HuffmanTable,
): number {
  const dc = Math.round(coefficients[0] / quantiser[0]);
  writeValue(bits, dcTable, 0, dc - previousDc);

  let zeros = 0;
  for (let i = 1; i < 64; i++) {
    const value = Math.round(coefficients[ZIGZAG[i]] / quantiser[ZIGZAG[i]]);
    if (!value) {
      zeros++;
      continue;
    }
    for (; zeros > 15; zeros -= 16) bits.writeCode(acTable, 0xf0);
    writeValue(bits, acTable, zeros, value);
    zeros = 0;
  }
  if (zeros) bits.writeCode(acTable, 0);
  return dc;
}

function writeValue(bits: BitWriter, table: HuffmanTable, zeros: number, value: number): void {
  const size = value ? 32 - Math.clz32(Math.abs(value)) : 0;
  bits.writeCode(table, (zeros << 4) | size);
  if (size) bits.write(value < 0 ? value + (1 << size) - 1 : value, size);
}

class BitWriter {
  private bytes: number[] = [];
  private held = 0;
  private count = 0;

  writeCode(table: HuffmanTable, symbol: number): void {
    const [code, length] = table.codes.get(symbol)!;
    this.write(code, length);
  }

  /** Writes up to 16 bits. */
  write(value: number, length: number): void {
    this.held = (this.held << length) | value;
    this.count += length;
    while (this.count >= 8) {
      this.count -= 8;
      const byte = (this.held >> this.count) & 0xff;
      this.bytes.push(byte);
      // Without the zero, a byte of 0xff would be read as the beginning of a marker.
      if (byte === 0xff) this.bytes.push(0);
    }
    this.held &= (1 << this.count) - 1;
  }

  finish(): Buffer {
    if (this.count) this.write((1 << (8 - this.count)) - 1, 8 - this.count);
    return Buffer.from(this.bytes);
  }
}

function scaled(table: number[], quality: number): number[] {
  const scale = quality < 50 ? 5000 / quality : 200 - quality * 2;
  return table.map((value) => Math.min(255, Math.max(1, Math.floor((value * scale + 50) / 100))));
}

function quantisationSegment(id: number, table: number[]): Buffer {
  return Buffer.from([0xff, 0xdb, 0, 67, id, ...ZIGZAG.map((index) => table[index])]);
}

function huffmanSegment(id: number, { lengths, values }: HuffmanTable): Buffer {
  const length = 3 + lengths.length + values.length;
  return Buffer.from([0xff, 0xc4, length >> 8, length & 255, id, ...lengths, ...values]);
}

function huffman(lengths: number[], values: number[]): HuffmanTable {
  const codes = new Map<number, [number, number]>();
  let code = 0;
  let index = 0;
  lengths.forEach((count, i) => {
    for (let used = 0; used < count; used++) codes.set(values[index++], [code++, i + 1]);
    code <<= 1;
  });
  return { lengths, values, codes };
}

function bytesOf(hex: string): number[] {
  return [...Buffer.from(hex, 'hex')];
}
