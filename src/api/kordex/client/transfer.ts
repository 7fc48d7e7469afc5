import { FloodWaitError } from '../errors';
import { SenderDroppedError } from '../sender/senderDroppedError';
import { pause, type Surroundings } from '../surroundings';
import type { TlRequest } from '../tl';
import { getTemporaryFailureWaitMs, isTemporaryFailure } from './invoke';
import type { TransferPools } from './transferSlotPool';

/** Follows a transfer from 0 to 1. Its owner sets the flag to end the transfer. */
export type ProgressCallback = {
  (progress: number): void;
  isCanceled?: boolean;
};

export type TransferSender = {
  send<Result>(request: TlRequest<Result>, abortSignal?: AbortSignal): Promise<Result>;
  isConnected(): boolean;
};

/** What a transfer needs of the client. */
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
/** For a server that has trouble of its own. It must not cost the whole file. */
const ATTEMPTS = 5;
const DISCONNECTED_SENDER_WAIT_MS = 1000;
const SLOW_SENDER_MS = 8000;
const SLOW_ANSWER_MS = 6000;

export const BIG_FILE_SIZE = 10_485_760;

export const countSenders = ({ isPremium }: TransferClient) => (isPremium ? SENDERS_FOR_PREMIUM : SENDERS);

export const makeCancelledError = () => new Error('USER_CANCELED');

/**
 * Sends one part and repeats it while the failure is one that passes: a lost connection, a flood wait, a server in
 * trouble.
 * The sender is given back in every case.
 */
export async function sendPart<Result>(
  client: TransferClient,
  { dcId, senderIndex, label }: { dcId?: number; senderIndex: number; label: string },
  send: (sender: TransferSender) => Promise<Result>,
  progressCallback?: ProgressCallback,
): Promise<Result> {
  const { surroundings } = client;
  for (let serverFailures = 0; ; ) {
    let sender: TransferSender | undefined;
    const stopWatching = watch(client, SLOW_SENDER_MS, `${label}: still no sender`);
    try {
      sender = await client.getSender(dcId, senderIndex, client.isPremium);
    } finally {
      stopWatching();
    }

    const stopWaiting = watch(client, SLOW_ANSWER_MS, `${label}: still no answer`);
    try {
      const result = await send(sender);
      client.transferPools.finishedParts += 1;
      return result;
    } catch (error) {
      client.logTransfer(`${label} failed: ${error}`);
      if (progressCallback?.isCanceled) throw makeCancelledError();
      if (error instanceof FloodWaitError || (isTemporaryFailure(error) && ++serverFailures < ATTEMPTS)) {
        await pause(surroundings, getTemporaryFailureWaitMs(error));
      } else if (error instanceof SenderDroppedError || !sender.isConnected()) {
        await pause(surroundings, DISCONNECTED_SENDER_WAIT_MS);
      } else throw error;
    } finally {
      stopWaiting();
      client.releaseExportedSender(sender);
    }
  }
}

function watch(client: TransferClient, ms: number, text: string): () => void {
  return client.surroundings.setTimer(() => client.logTransfer(text), ms);
}
