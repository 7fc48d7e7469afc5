import { readBigIntFromBuffer } from '../bytes';
import { Api } from '../tl';
import { getUploadPartSize } from '../utils';
import {
  BIG_FILE_SIZE,
  countSenders,
  makeCancelledError,
  type ProgressCallback,
  sendPart,
  type TransferClient,
} from './transfer';
import { findLeastBusyIndex } from './transferSlotPool';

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
/** Keeps any line busy. More of the largest parts would only fill the memory, several times over with their copies. */
const MAX_BYTES_UNDER_WAY = 2 * BLOCK_BYTES;

/** Stores a file on the server, part by part, and gives the record that a media request refers to. */
export async function uploadFile(
  client: TransferClient,
  { file, onProgress }: UploadOptions,
): Promise<Api.InputFile | Api.InputFileBig> {
  const { name, size } = file;
  const pools = client.transferPools.uploads;
  const id = readBigIntFromBuffer(client.surroundings.randomBytes(8), true, true);
  const isBig = size > BIG_FILE_SIZE;
  const partSize = getUploadPartSize(size) * 1024;
  const partCount = Math.ceil(size / partSize);
  const maxPartsUnderWay = MAX_BYTES_UNDER_WAY / partSize;
  const readPart = makePartReader(file, partSize);
  const senderCount = countSenders(client);
  const firstIndex = findLeastBusyIndex(pools.slice(0, senderCount));

  const tasks: Promise<void>[] = [];
  let hasFailed = false;
  let progress = 0;

  const runPart = async (filePart: number, senderIndex: number) => {
    try {
      const bytes = await readPart(filePart * partSize);
      const request = isBig
        ? new Api.upload.SaveBigFilePart({ fileId: id, filePart, fileTotalParts: partCount, bytes })
        : new Api.upload.SaveFilePart({ fileId: id, filePart, bytes });
      await sendPart(
        client,
        { dcId: client.mainDcId, senderIndex, label: `Upload part ${filePart}` },
        (sender) => sender.send<boolean>(request),
        onProgress,
      );
      if (onProgress?.isCanceled) throw makeCancelledError();
      progress += 1 / partCount;
      onProgress?.(progress);
    } catch (error) {
      hasFailed = true;
      throw error;
    } finally {
      pools[senderIndex].releaseWorker();
    }
  };

  onProgress?.(0);
  for (let filePart = 0; filePart < partCount; filePart++) {
    const senderIndex = (firstIndex + filePart) % senderCount;
    await tasks[filePart - maxPartsUnderWay]?.catch(() => undefined);
    await pools[senderIndex].requestWorker();
    if (hasFailed || onProgress?.isCanceled) {
      pools[senderIndex].releaseWorker();
      break;
    }
    const task = runPart(filePart, senderIndex);
    // The failure is dealt with below, once every part has been started.
    task.catch(() => undefined);
    tasks.push(task);
  }

  await Promise.all(tasks);
  // Cancelled while no part was under way: the server holds only a piece of the file.
  if (tasks.length < partCount) throw makeCancelledError();

  return isBig
    ? new Api.InputFileBig({ id, parts: partCount, name })
    : new Api.InputFile({ id, parts: partCount, name, md5Checksum: '' });
}

/** Parts are asked for one after the other, and each look into a file costs as much as sending a part of it. */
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
