import { fromSignedLittleBuffer } from '../bytes';
import { Api, type TlRequest } from '../tl';
import { getUploadPartSize } from '../utils';
import {
  BIG_FILE_SIZE,
  countSenders,
  enterLane,
  type Lane,
  type ProgressCallback,
  runTransfer,
  sendPart,
  type TransferClient,
  type TransferSender,
} from './transfer';
import { findLeastBusyIndex, SLOTS_PER_SENDER } from './transferSlotPool';

export type UploadSource = {
  readonly name: string;
  readonly size: number;
  slice(start: number, end: number): { arrayBuffer(): Promise<ArrayBuffer> };
};

export type UploadOptions = {
  file: UploadSource;
  onProgress?: ProgressCallback;
};

/** A multiple of every part size. */
const BLOCK_BYTES = 4_194_304;
/** Enough to keep any connection busy. More would only fill the memory, since each part exists in several copies. */
const MAX_BYTES_UNDER_WAY = 2 * BLOCK_BYTES;

/** Stores a file on the server, part by part, and gives the record that a media request refers to. */
export async function uploadFile(
  client: TransferClient,
  { file, onProgress }: UploadOptions,
): Promise<Api.InputFile | Api.InputFileBig> {
  const { name, size } = file;
  const pools = client.transferPools.uploads;
  const id = fromSignedLittleBuffer(client.surroundings.randomBytes(8));
  const isBig = size > BIG_FILE_SIZE;
  const partSize = getUploadPartSize(size) * 1024;
  const partCount = Math.ceil(size / partSize);
  const readPart = makePartReader(file, partSize);
  const senderCount = countSenders(client);
  const maxPartsUnderWay = Math.min(MAX_BYTES_UNDER_WAY / partSize, senderCount * SLOTS_PER_SENDER);
  const firstIndex = findLeastBusyIndex(pools.slice(0, senderCount));
  let progress = 0;

  const makeRequest = async (filePart: number) => {
    const bytes = await readPart(filePart * partSize);
    return isBig
      ? new Api.upload.SaveBigFilePart({ fileId: id, filePart, fileTotalParts: partCount, bytes })
      : new Api.upload.SaveFilePart({ fileId: id, filePart, bytes });
  };

  await runTransfer(client, onProgress, async (end) => {
    const { signal } = end;
    const runPart = async (filePart: number, lane: Lane, firstSender: TransferSender) => {
      let request: TlRequest<boolean> | undefined;
      try {
        const label = `Upload part ${filePart}`;
        await sendPart(client, { lane, firstSender, label, signal }, async (sender) => {
          request ??= await makeRequest(filePart);
          return sender.send(request);
        });
        if (signal.aborted) return;
        progress += 1 / partCount;
        onProgress?.(progress);
      } catch (error) {
        end.abort(error);
      }
    };

    onProgress?.(0);
    const tasks: Promise<void>[] = [];
    for (let filePart = 0; filePart < partCount && !signal.aborted; filePart++) {
      await tasks[filePart - maxPartsUnderWay];
      const senderIndex = (firstIndex + filePart) % senderCount;
      const lane = { pool: pools[senderIndex], dcId: client.mainDcId, senderIndex };
      tasks.push(runPart(filePart, lane, await enterLane(client, lane)));
    }
    await Promise.all(tasks);
  });

  return isBig
    ? new Api.InputFileBig({ id, parts: partCount, name })
    : new Api.InputFile({ id, parts: partCount, name, md5Checksum: '' });
}

/** Reads the file in large blocks: each read costs about as much time as sending a part. */
function makePartReader(file: UploadSource, partSize: number) {
  let blockStart = Number.NaN;
  let block: Promise<ArrayBuffer>;
  return async (start: number) => {
    const offset = start % BLOCK_BYTES;
    if (start - offset !== blockStart) {
      blockStart = start - offset;
      block = file.slice(blockStart, Math.min(blockStart + BLOCK_BYTES, file.size)).arrayBuffer();
    }
    const bytes = new Uint8Array(await block);
    return bytes.subarray(offset, offset + partSize);
  };
}
