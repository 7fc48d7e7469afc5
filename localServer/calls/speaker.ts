import { readFileSync } from 'node:fs';

const PACKET_MS = 20;
const SAMPLES_IN_PACKET = 960;
const PAYLOAD_TYPE = 111;
/** How many packets a speaker sends before each pause, and how many the pause lasts. */
export type Turns = { spoken: number; pause: number };

const WHOLE_RECORDING: Turns = { spoken: Infinity, pause: 100 };

/** Sends a recording to a voice chat, again and again, like a participant who speaks. */
export class Speaker {
  private timer?: ReturnType<typeof setInterval>;
  private packets?: Buffer[];

  constructor(
    readonly source: number,
    private recording: URL,
    private turns = WHOLE_RECORDING,
  ) {}

  start(send: (packet: Buffer) => void): void {
    this.packets ??= readOpusPackets(readFileSync(this.recording)).slice(0, this.turns.spoken);
    const { packets } = this;
    const round = packets.length + this.turns.pause;
    const startedAt = performance.now();
    let count = 0;
    this.timer = setInterval(() => {
      // On a busy machine the timer is late, so each run sends all packets that are due by now.
      for (const due = (performance.now() - startedAt) / PACKET_MS; count < due; count++) {
        const packet = packets[count % round];
        if (packet) send(Buffer.concat([this.makeHeader(count), packet]));
      }
    }, PACKET_MS);
  }

  stop(): void {
    clearInterval(this.timer);
  }

  private makeHeader(count: number): Buffer {
    const header = Buffer.alloc(12);
    header[0] = 0x80;
    header[1] = PAYLOAD_TYPE;
    header.writeUInt16BE(count & 0xffff, 2);
    header.writeUInt32BE((count * SAMPLES_IN_PACKET) >>> 0, 4);
    header.writeUInt32BE(this.source, 8);
    return header;
  }
}

/** Reads the packets of sound from an Ogg file, without the first two, which only describe it. */
function readOpusPackets(file: Buffer): Buffer[] {
  const packets: Buffer[] = [];
  let parts: Buffer[] = [];
  for (let page = 0; page < file.length; ) {
    const segmentCount = file[page + 26];
    let position = page + 27 + segmentCount;
    for (const length of file.subarray(page + 27, position)) {
      parts.push(file.subarray(position, position + length));
      position += length;
      // A segment of 255 bytes is continued by the next one.
      if (length === 255) continue;
      packets.push(Buffer.concat(parts));
      parts = [];
    }
    page = position;
  }
  return packets.slice(2);
}
