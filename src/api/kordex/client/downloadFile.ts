import { limitTime } from '../surroundings';
import { Api } from '../tl';
import { getDownloadPartSize } from '../utils';
import { DownloadBuffer } from './downloadBuffer';
import {
  BIG_FILE_SIZE,
  countSenders,
  enterLane,
  type Lane,
  type ProgressCallback,
  runTransfer,
  ShortPartError,
  sendPart,
  type TransferClient,
  type TransferSender,
} from './transfer';
import { findLeastBusyIndex, SLOTS_PER_SENDER } from './transferSlotPool';

export type DownloadOptions = {
  dcId?: number;
  fileSize?: number;
  /** First byte, 0 when not given. */
  start?: number;
  /** Last byte; 0 means that none is given. */
  end?: number;
  partSizeKb?: number;
  progressCallback?: ProgressCallback;
};

export type DownloadedData = Uint8Array<ArrayBuffer> | Blob;

type Part = { offset: number; limit: number; isPrecise: boolean };

const MIN_CHUNK_SIZE = 4096;
const PART_BOUNDARY = 1_048_576;
const DEFAULT_PART_SIZE_KB = 64;
const PART_TIMEOUT_MS = 60_000;
/** How often in a row the senders may be replaced without any part arriving. */
const MAX_RENEWALS = 4;
const RENEWABLE_FAILURES = ['SESSION_REVOKED', 'CONNECTION_NOT_INITED'];

/** No data arrives, although the connection still looks open. After a network failure that can last for minutes. */
class SilentLineError extends Error {}

/** Fetches a file, or a range of it, into memory or, above the memory limit, into a file. */
export async function downloadFile(
  client: TransferClient,
  location: Api.TypeInputFileLocation,
  { dcId, fileSize, start = 0, end, partSizeKb, progressCallback }: DownloadOptions = {},
): Promise<DownloadedData> {
  const pools = client.transferPools.downloads;
  const last = findLastByte(fileSize, end);
  // If the end isn't known, the first part that is shorter than requested is the last one.
  const isSequential = last === undefined;
  const size = last === undefined ? undefined : last - start + 1;
  const partSize = findPartSize(partSizeKb, fileSize, start && size ? size : fileSize);
  client.logTransfer(`Downloading file in chunks of ${partSize} bytes`);

  const partCount = size === undefined ? 1 : Math.ceil((size + 1) / partSize);
  const senderCount = !isSequential && fileSize! >= BIG_FILE_SIZE ? countSenders(client) : 1;
  const firstIndex = senderCount > 1 ? findLeastBusyIndex(pools.slice(0, senderCount)) : 0;
  const maxPartsUnderWay = isSequential ? 1 : senderCount * SLOTS_PER_SENDER;

  const buffer = new DownloadBuffer(client.surroundings, size);
  let isOver = false;
  let progress = 0;
  let renewals = 0;

  const fetchFrom = async (sender: TransferSender, request: Api.upload.GetFile) => {
    try {
      const bytes = await fetchPart(client, sender, request, dcId);
      renewals = 0;
      return bytes;
    } catch (error) {
      // Closing the senders doesn't fail the download: parts that lose their sender are requested again.
      const isRenewable = dcId && isRenewableFailure(error) && sender.isConnected();
      if (isRenewable && ++renewals <= MAX_RENEWALS) client.cleanupExportedSenders(dcId);
      throw error;
    }
  };

  const download = async (end: AbortController) => {
    const { signal } = end;
    const runPart = async ({ offset, limit, isPrecise }: Part, lane: Lane, firstSender: TransferSender) => {
      const precise = isPrecise || undefined;
      const request = new Api.upload.GetFile({ location, offset: BigInt(offset), limit, precise });
      const label = `Download part at ${offset}`;
      try {
        const bytes = await sendPart(client, { lane, firstSender, label, signal }, async (sender) => {
          const part = await fetchFrom(sender, request);
          if (!isSequential && part.length < Math.min(limit, fileSize! - offset)) throw new ShortPartError();
          return part;
        });
        if (signal.aborted) return;
        progress += 1 / partCount;
        progressCallback?.(progress);
        if (isSequential && bytes.length < limit) isOver = true;
        buffer.write(bytes, offset - start);
      } catch (error) {
        end.abort(error);
      }
    };

    const tasks: Promise<void>[] = [];
    for (let offset = start; last === undefined || offset <= last; ) {
      // Most files of unknown size are small pictures. If the last part has completed
      // the file, no further one has to wait for a slot.
      await tasks[tasks.length - maxPartsUnderWay];
      if (isOver || signal.aborted) break;
      const part = cutPart(offset, partSize);
      const senderIndex = (firstIndex + tasks.length) % senderCount;
      const lane = { pool: pools[senderIndex], dcId, senderIndex };
      tasks.push(runPart(part, lane, await enterLane(client, lane)));
      offset += part.limit;
    }
    await Promise.all(tasks);
  };

  try {
    progressCallback?.(0);
    await buffer.init();
    await runTransfer(client, progressCallback, download);
    return await buffer.getData();
  } finally {
    await buffer.discard();
  }
}

function findLastByte(fileSize?: number, end?: number): number | undefined {
  if (!fileSize) return undefined;
  return (end && end < fileSize ? end : fileSize - 1) || undefined;
}

function findPartSize(partSizeKb?: number, fileSize?: number, rangeSize?: number): number {
  const sizeKb = partSizeKb || (fileSize && rangeSize ? getDownloadPartSize(rangeSize) : DEFAULT_PART_SIZE_KB);
  const partSize = sizeKb * 1024;
  if (partSize % MIN_CHUNK_SIZE !== 0) {
    throw new Error(`The part size must be evenly divisible by ${MIN_CHUNK_SIZE}`);
  }
  return partSize;
}

/** The server refuses a part that crosses a boundary, and an unaligned part without the flag `precise`. */
function cutPart(offset: number, partSize: number): Part {
  const untilBoundary = PART_BOUNDARY - (offset % PART_BOUNDARY);
  const limit = Math.min(partSize, untilBoundary);
  return {
    offset,
    limit,
    isPrecise: limit < partSize || offset % MIN_CHUNK_SIZE !== 0 || limit % MIN_CHUNK_SIZE !== 0,
  };
}

function isRenewableFailure(error: unknown) {
  if (error instanceof SilentLineError) return true;
  return error instanceof Error && RENEWABLE_FAILURES.some((text) => error.message.startsWith(text));
}

async function fetchPart(
  { surroundings, mainDcId, transferPools }: TransferClient,
  sender: TransferSender,
  request: Api.upload.GetFile,
  dcId = mainDcId,
): Promise<Uint8Array> {
  const silence = new SilentLineError(dcId === mainDcId ? 'USER_CANCELED' : 'SESSION_REVOKED');
  // Withdraws the request. Otherwise, it would be repeated as soon as the connection is back.
  const giveUp = new AbortController();
  const answer = sender.send(request, giveUp.signal);
  for (;;) {
    const { finishedParts } = transferPools;
    try {
      return (await limitTime(surroundings, answer, PART_TIMEOUT_MS, () => silence)).bytes;
    } catch (error) {
      // All parts share the device's internet connection. If others have arrived, it is only slow, and
      // this part waits for its turn.
      if (error === silence && finishedParts !== transferPools.finishedParts) continue;
      giveUp.abort();
      throw error;
    }
  }
}
