import { concatBytes } from '../bytes';
import type { DownloadFile, Surroundings } from '../surroundings';

const DOWNLOADS_DIRECTORY = 'downloads';
const RANDOM_NAME_BYTES = 6;

let maxBufferSize = Number.POSITIVE_INFINITY;

/** Larger downloads are written to a file part by part. The limit depends on the platform. */
export function setMaxBufferSize(size: number): void {
  maxBufferSize = size;
}

/** Puts the parts of one download together. */
export class DownloadBuffer {
  readonly type: 'memory' | 'opfs';
  private bytes = new Uint8Array(0);
  private pieces: Uint8Array[] = [];
  private file?: DownloadFile;
  private isClosed = false;

  /** @param size bytes of the range; without it, the last part tells where the file ends */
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
    // Parts may still arrive after the download has failed.
    if (this.isClosed) return;
    if (!this.size) {
      this.pieces.push(data);
      return;
    }
    // The server's parts are aligned, so they may reach beyond the requested range.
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

  /**
   * Deletes the data, unless `getData` has returned it already. Otherwise the
   * files of failed downloads could fill the disk.
   */
  async discard(): Promise<void> {
    if (this.isClosed) return;
    this.isClosed = true;
    // A part that still waits for its connection may hold this buffer.
    this.bytes = new Uint8Array(0);
    this.pieces = [];
    // If the file can't be deleted now, the next start of the page deletes it.
    await this.file?.remove().catch(() => undefined);
  }

  private makeFileName(): string {
    const random = this.surroundings.randomBytes(RANDOM_NAME_BYTES);
    const fraction = random.reduce((rest, byte) => (rest + byte) / 256, 0);
    return String(fraction);
  }
}
