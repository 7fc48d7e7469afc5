import { concatBytes } from '../bytes';
import type { DownloadFile, Surroundings } from '../surroundings';

const DOWNLOADS_DIRECTORY = 'downloads';
const RANDOM_NAME_BYTES = 6;

let maxBufferSize = Number.POSITIVE_INFINITY;

/** Larger downloads are written to a file part by part. The limit depends on the platform. */
export function setMaxBufferSize(size: number): void {
  maxBufferSize = size;
}

/** Where the parts of one download come together. */
export class DownloadBuffer {
  readonly type: 'memory' | 'opfs';
  private bytes = new Uint8Array(0);
  private pieces: Uint8Array[] = [];
  private file?: DownloadFile;
  private isClosed = false;

  /** @param size bytes of the range, or nothing when only the last part tells */
  constructor(
    private readonly surroundings: Surroundings,
    readonly size?: number,
  ) {
    this.type = size !== undefined && size > maxBufferSize ? 'opfs' : 'memory';
  }

  async init(): Promise<void> {
    if (this.type === 'opfs') {
      this.file = await this.surroundings.openDownloadFile(DOWNLOADS_DIRECTORY, this.makeFileName());
    } else if (this.size) {
      this.bytes = new Uint8Array(this.size);
    }
  }

  write(data: Uint8Array, offset: number): void {
    // Parts that were under way when the download failed may still arrive.
    if (this.isClosed) return;
    if (!this.size) {
      this.pieces.push(data);
      return;
    }
    // The server's parts are aligned and may reach beyond the range that was asked for.
    const fitting = data.subarray(0, Math.max(0, this.size - offset));
    if (this.file) this.file.write(fitting, offset);
    else if (fitting.length) this.bytes.set(fitting, offset);
  }

  async getData(): Promise<Uint8Array<ArrayBuffer> | Blob> {
    const { file } = this;
    file?.close();
    this.isClosed = true;
    if (file) return file.getFile();
    return this.size ? this.bytes : concatBytes(...this.pieces);
  }

  /** Without effect once the data has been given out. What stays of a large file could fill the disk. */
  async discard(): Promise<void> {
    if (this.isClosed) return;
    this.isClosed = true;
    // Some part may still wait for its connection, and holds the buffer.
    this.bytes = new Uint8Array(0);
    this.pieces = [];
    // What cannot be removed now goes at the next start.
    await this.file?.remove().catch(() => undefined);
  }

  private makeFileName(): string {
    const random = this.surroundings.randomBytes(RANDOM_NAME_BYTES);
    const fraction = random.reduce((rest, byte) => (rest + byte) / 256, 0);
    return String(fraction);
  }
}
