import type { Contents } from './fileStore';

const RATE = 8000;
const BYTES_A_SAMPLE = 2;
const HEADER_BYTES = 44;
const NOTE_SECONDS = 0.5;
const LOUDEST = 9000;

/** A recording of any length that needs no space, since each part is computed when somebody asks for it. */
export function recordingContents(seconds: number): Contents {
  const header = waveHeader(seconds * RATE * BYTES_A_SAMPLE);
  const size = recordingSize(seconds);
  return {
    size,
    read(offset, length) {
      const end = Math.min(size, offset + length);
      const bytes = Buffer.alloc(Math.max(0, end - offset));
      if (offset < HEADER_BYTES) header.copy(bytes, 0, offset, end);
      const firstSample = Math.max(0, Math.floor((offset - HEADER_BYTES) / BYTES_A_SAMPLE));
      for (let sample = firstSample; ; sample++) {
        const position = HEADER_BYTES + sample * BYTES_A_SAMPLE - offset;
        if (position >= bytes.length) return bytes;
        const value = sampleAt(sample);
        // The requested part may begin or end in the middle of a sample.
        if (position >= 0) bytes[position] = value & 0xff;
        if (position + 1 < bytes.length) bytes[position + 1] = (value >> 8) & 0xff;
      }
    },
  };
}

export function recordingSize(seconds: number): number {
  return HEADER_BYTES + seconds * RATE * BYTES_A_SAMPLE;
}

/** Plucked notes that get higher with each minute, so that a listener can tell the position in the recording. */
function sampleAt(sample: number): number {
  const time = sample / RATE;
  const note = Math.floor(time / NOTE_SECONDS);
  const steps = ((note * 5) % 12) + (Math.floor(time / 60) % 12);
  const sinceNote = time - note * NOTE_SECONDS;
  return Math.round(LOUDEST * Math.exp(-4 * sinceNote) * Math.sin(2 * Math.PI * 165 * 2 ** (steps / 12) * sinceNote));
}

function waveHeader(dataBytes: number): Buffer {
  const header = Buffer.alloc(HEADER_BYTES);
  header.write('RIFF', 0);
  header.writeUInt32LE(HEADER_BYTES - 8 + dataBytes, 4);
  header.write('WAVEfmt ', 8);
  header.writeUInt32LE(16, 16);
  header.writeUInt16LE(1, 20);
  header.writeUInt16LE(1, 22);
  header.writeUInt32LE(RATE, 24);
  header.writeUInt32LE(RATE * BYTES_A_SAMPLE, 28);
  header.writeUInt16LE(BYTES_A_SAMPLE, 32);
  header.writeUInt16LE(BYTES_A_SAMPLE * 8, 34);
  header.write('data', 36);
  header.writeUInt32LE(dataBytes, 40);
  return header;
}
