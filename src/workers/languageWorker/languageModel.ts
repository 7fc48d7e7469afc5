import { makeSubwordIds, NO_WORD } from './subwords';

/**
 * A compressed table. Each row is cut into pieces, and for each piece the
 * table has the index of a similar one in `typical`.
 */
type Pieces = { count: number; size: number; lastSize: number; typical: Float32Array };

export type LabelProbability = { label: string; prob: number };

const FILE_MARK = 793712314;
const FILE_VERSION = 12;
const TYPICAL_PIECES = 256;
const LABEL_PREFIX = '__label__';
const END_OF_LINE = '</s>';

/**
 * Reads a compressed language model of fastText. Its official code for browsers can't be used: it creates functions
 * from text, which the content policy forbids.
 */
export function readLanguageModel(file: ArrayBuffer) {
  const reader = new FileReader(file);
  if (reader.int() !== FILE_MARK || reader.int() !== FILE_VERSION) throw new Error('Not a language model');

  const [dimension, , , , , , , , bucketCount, minLength, maxLength] = Array.from({ length: 12 }, () => reader.int());
  reader.skip(8);

  const { wordIds, labels, prunedIds } = readDictionary(reader);
  const addRow = readCompressedRows(reader);
  const output = readPlainRows(reader);
  const tree = buildTree(labels.map(({ count }) => count));
  const listSubwords = makeSubwordIds({ bucketCount, minLength, maxLength, firstId: wordIds.size, prunedIds });

  /** Returns the mean of the rows of all words and subwords in the text. */
  function summarize(text: string) {
    const sum = new Float32Array(dimension);
    let count = 0;
    const add = (row: number) => {
      addRow(sum, row);
      count++;
    };

    for (const word of [...text.split(/[\s\0]+/).filter(Boolean), END_OF_LINE]) {
      const id = wordIds.get(word) ?? NO_WORD;
      if (id !== NO_WORD) add(id);
      if (word !== END_OF_LINE) listSubwords(word).forEach(add);
    }
    return count ? sum.map((value) => value / count) : sum;
  }

  /** Returns the most probable labels, the best first. */
  return (text: string, count: number, threshold: number): LabelProbability[] => {
    const summary = summarize(text);
    const found: LabelProbability[] = [];

    // Each node of the tree decides between two branches. Improbable branches are skipped.
    function follow(node: number, prob: number) {
      if (prob < threshold) return;
      if (node < labels.length) {
        found.push({ label: labels[node].name, prob });
        return;
      }
      const toRight = 1 / (1 + Math.exp(-output(summary, node - labels.length)));
      const [left, right] = tree[node - labels.length];
      follow(left, prob * (1 - toRight));
      follow(right, prob * toRight);
    }
    follow(labels.length + tree.length - 1, 1);
    return found.sort((a, b) => b.prob - a.prob).slice(0, count);
  };
}

function readDictionary(reader: FileReader) {
  const size = reader.int();
  reader.skip(4 + 4 + 8);
  const prunedCount = reader.long();

  const wordIds = new Map<string, number>();
  const labels: { name: string; count: number }[] = [];
  for (let index = 0; index < size; index++) {
    const name = reader.text();
    const count = reader.long();
    if (reader.byte()) labels.push({ name: name.slice(LABEL_PREFIX.length), count });
    else wordIds.set(name, index);
  }

  // The model contains only the most useful subwords. This maps their original ids to the new ones.
  const prunedIds = new Map<number, number>();
  for (let index = 0; index < prunedCount; index++) prunedIds.set(reader.int(), reader.int());
  return { wordIds, labels, prunedIds };
}

function readCompressedRows(reader: FileReader) {
  if (!reader.byte()) throw new Error('The language model is not compressed');

  const hasNorms = reader.byte();
  const rowCount = reader.long();
  reader.skip(8);
  const codes = reader.bytes(reader.int());
  const pieces = readPieces(reader);
  const normCodes = hasNorms ? reader.bytes(rowCount) : undefined;
  const norms = hasNorms ? readPieces(reader).typical : undefined;
  const { count, size, lastSize, typical } = pieces;

  return (sum: Float32Array, row: number) => {
    const norm = norms ? norms[normCodes![row]] : 1;
    for (let piece = 0; piece < count; piece++) {
      const code = codes[row * count + piece];
      const width = piece === count - 1 ? lastSize : size;
      const start = piece * TYPICAL_PIECES * size + code * width;
      for (let index = 0; index < width; index++) sum[piece * size + index] += norm * typical[start + index];
    }
  };
}

function readPieces(reader: FileReader): Pieces {
  const dimension = reader.int();
  const count = reader.int();
  const size = reader.int();
  const lastSize = reader.int();
  return { count, size, lastSize, typical: reader.floats(dimension * TYPICAL_PIECES) };
}

function readPlainRows(reader: FileReader) {
  if (reader.byte()) throw new Error('The labels of the language model are compressed');

  const rowCount = reader.long();
  const width = reader.long();
  const values = reader.floats(rowCount * width);
  return (vector: Float32Array, row: number) =>
    vector.reduce((sum, value, index) => sum + value * values[row * width + index], 0);
}

/**
 * Builds the tree that leads to the labels. Frequent labels are reached in few steps. `labelCounts` has
 * to be in descending order.
 */
function buildTree(labelCounts: readonly number[]) {
  const counts = [...labelCounts];
  const branches: [number, number][] = [];
  let label = labelCounts.length - 1;
  let branch = labelCounts.length;

  const takeRarest = () => (label >= 0 && !(counts[label] >= counts[branch]) ? label-- : branch++);
  while (branches.length < labelCounts.length - 1) {
    const pair: [number, number] = [takeRarest(), takeRarest()];
    branches.push(pair);
    counts.push(counts[pair[0]] + counts[pair[1]]);
  }
  return branches;
}

/** Reads the values of the model's file, which are little-endian. */
class FileReader {
  readonly #view: DataView;

  #position = 0;

  constructor(readonly file: ArrayBuffer) {
    this.#view = new DataView(file);
  }

  skip(length: number) {
    this.#position += length;
    return this.#position - length;
  }

  byte() {
    return this.#view.getUint8(this.skip(1));
  }

  int() {
    return this.#view.getInt32(this.skip(4), true);
  }

  long() {
    return Number(this.#view.getBigInt64(this.skip(8), true));
  }

  bytes(length: number) {
    return new Uint8Array(this.file, this.skip(length), length);
  }

  /** Copies the bytes, because a `Float32Array` can't begin at every position of a buffer. */
  floats(length: number) {
    const start = this.skip(length * 4);
    return new Float32Array(this.file.slice(start, start + length * 4));
  }

  /** Reads a text that ends with a zero. */
  text() {
    const start = this.#position;
    const end = new Uint8Array(this.file).indexOf(0, start);
    this.#position = end + 1;
    return new TextDecoder().decode(new Uint8Array(this.file, start, end - start));
  }
}
