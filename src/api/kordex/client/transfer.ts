import { FloodWaitError } from '../errors';
import { SenderDroppedError } from '../sender/senderDroppedError';
import { pause, type Surroundings } from '../surroundings';
import type { TlRequest } from '../tl';
import { getTemporaryFailureWaitMs, isTemporaryFailure } from './invoke';
import type { TransferPools, TransferSlotPool } from './transferSlotPool';

/** Gets the progress of a transfer, from 0 to 1. Setting `isCanceled` ends the transfer. */
export type ProgressCallback = {
  (progress: number): void;
  isCanceled?: boolean;
};

export type TransferSender = {
  send<Result>(request: TlRequest<Result>, abortSignal?: AbortSignal): Promise<Result>;
  isConnected(): boolean;
};

/** What a transfer needs from the client. */
export type TransferClient = {
  readonly surroundings: Surroundings;
  readonly transferPools: TransferPools;
  readonly isPremium: boolean;
  readonly mainDcId: number;
  getSender(dcId?: number, senderIndex?: number, isPremium?: boolean): Promise<TransferSender>;
  releaseExportedSender(sender: TransferSender): void;
  cleanupExportedSenders(dcId: number): void;
  logTransfer(text: string): void;
};

const SENDERS = 3;
const SENDERS_FOR_PREMIUM = 6;
/** Attempts for each part, so that short trouble at the server doesn't fail the whole file. */
const ATTEMPTS = 5;
const DISCONNECTED_SENDER_WAIT_MS = 1000;
const SLOW_SENDER_MS = 8000;
const SLOW_ANSWER_MS = 6000;
const CANCEL_CHECK_MS = 300;

export const BIG_FILE_SIZE = 10_485_760;

export const countSenders = ({ isPremium }: TransferClient) => (isPremium ? SENDERS_FOR_PREMIUM : SENDERS);

const makeCancelledError = () => new Error('USER_CANCELED');

/** The server sent fewer bytes than the file has in this place. */
export class ShortPartError extends Error {
  constructor() {
    super('A part of the file came back short');
  }
}

/** A connection for parts, and the slots that all transfers share on it. */
export type Lane = { pool: TransferSlotPool; dcId?: number; senderIndex: number };

/** Waits for a connected sender first and for a slot second, so that others can use the slot in the meantime. */
export async function enterLane(client: TransferClient, { pool, dcId, senderIndex }: Lane): Promise<TransferSender> {
  const stopWatching = watch(client, SLOW_SENDER_MS, `Still no sender ${senderIndex} for data centre ${dcId}`);
  try {
    const sender = await client.getSender(dcId, senderIndex, client.isPremium);
    await pool.requestWorker();
    return sender;
  } finally {
    stopWatching();
  }
}

/**
 * Sends one part and repeats it after temporary failures: a lost connection, a flood wait, or trouble at the server. In
 * every case, it releases the sender and the slot.
 */
export async function sendPart<Result>(
  client: TransferClient,
  { lane, firstSender, label, signal }: { lane: Lane; firstSender: TransferSender; label: string; signal: AbortSignal },
  send: (sender: TransferSender) => Promise<Result>,
): Promise<Result> {
  let sender = firstSender;
  for (let serverFailures = 0; ; sender = await enterLane(client, lane)) {
    let waitMs = DISCONNECTED_SENDER_WAIT_MS;
    const stopWaiting = watch(client, SLOW_ANSWER_MS, `${label}: still no answer`);
    try {
      signal.throwIfAborted();
      const result = await send(sender);
      client.transferPools.finishedParts += 1;
      return result;
    } catch (error) {
      client.logTransfer(`${label} failed: ${error}`);
      if (signal.aborted) throw error;
      if (error instanceof FloodWaitError || (isPassing(error) && ++serverFailures < ATTEMPTS)) {
        waitMs = getTemporaryFailureWaitMs(error);
      } else if (!(error instanceof SenderDroppedError) && sender.isConnected()) throw error;
    } finally {
      stopWaiting();
      lane.pool.releaseWorker();
      client.releaseExportedSender(sender);
    }
    await pause(client.surroundings, waitMs);
  }
}

const isPassing = (error: unknown) => isTemporaryFailure(error) || error instanceof ShortPartError;

/** Ends a transfer as soon as it is cancelled or one part fails, even if other parts are still waiting. */
export async function runTransfer<Result>(
  { surroundings }: TransferClient,
  progressCallback: ProgressCallback | undefined,
  run: (end: AbortController) => Promise<Result>,
): Promise<Result> {
  const end = new AbortController();
  const { signal } = end;
  const ended = new Promise<never>((_resolve, reject) => {
    signal.addEventListener('abort', () => reject(signal.reason));
  });
  let stopTimer: (() => void) | undefined;
  const checkForCancel = () => {
    if (progressCallback?.isCanceled) end.abort(makeCancelledError());
    else stopTimer = surroundings.setTimer(checkForCancel, CANCEL_CHECK_MS);
  };
  if (progressCallback) checkForCancel();
  try {
    const result = await Promise.race([ended, run(end)]);
    if (progressCallback?.isCanceled) throw makeCancelledError();
    return result;
  } finally {
    stopTimer?.();
    end.abort();
  }
}

function watch(client: TransferClient, ms: number, text: string): () => void {
  return client.surroundings.setTimer(() => client.logTransfer(text), ms);
}
