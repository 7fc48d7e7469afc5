/*
 * Sends a request and repeats it until the server answers or the failure has to reach the caller.
 * `invokeRequest` wraps the request in one PendingRequest, joins it to the host's sending order
 * and loops: `sendOnce` passes it to a sender, and after a failure `recover` waits, changes the
 * data centre or rethrows. The same PendingRequest serves every attempt, so its promise must be
 * reset before it is queued again. `outlastTemporaryFailures` is a separate loop without a limit,
 * for callers that wrap a whole attempt.
 */
import {
  BadMessageError,
  FloodTestPhoneWaitError,
  FloodWaitError,
  InvalidDataError,
  MsgWaitError,
  NetworkMigrateError,
  PhoneMigrateError,
  RPCError,
  ServerError,
  TimedOutError,
  TypeNotFoundError,
  UserMigrateError,
} from '../errors';
import type { Logger } from '../logger';
import { PendingRequest } from '../messages/pendingRequest';
import type { SendingOrder } from '../messages/sendingOrder';
import type { PVProtoSender } from '../sender/pvProtoSender';
import { SenderDroppedError } from '../sender/senderDroppedError';
import { pause, type Surroundings } from '../surroundings';
import type { TlRequest } from '../tl';

/** What sending a request needs from the client. */
export type InvokeHost = {
  readonly surroundings: Surroundings;
  readonly logger: Logger;
  /**
   * Counts the first attempt too: with 1, a request is sent once, even if `recover` would allow
   * another try.
   */
  readonly requestRetries: number;
  /**
   * In seconds. With 60, a flood wait of 60 s is slept through and one of 61 s goes to the caller.
   */
  readonly floodSleepLimit: number;
  readonly sendingOrder: SendingOrder;
  queueOnMainSender(request: PendingRequest): void;
  borrowExportedSender(dcId: number): Promise<PVProtoSender>;
  releaseExportedSender(sender: PVProtoSender): void;
  isAuthorized(): Promise<boolean>;
  switchDataCentre(dcId: number): Promise<void>;
  initialiseAgain(): Promise<void>;
};

export type InvokeOptions = {
  dcId?: number;
  abortSignal?: AbortSignal;
  shouldRetryOnTimeout?: boolean;
};

/**
 * Compared with the error's message, so these count as internal failures whatever class the error
 * has.
 */
const INTERNAL_FAILURES = new Set(['RPC_CALL_FAIL', 'RPC_MCGET_FAIL']);
const INTERNAL_FAILURE_WAIT_MS = 2000;
const DROPPED_SENDER_WAIT_MS = 1000;

/**
 * Counts as temporary in `isTemporaryFailure`, so `outlastTemporaryFailures` starts a new round of
 * attempts after it.
 */
class AttemptsExhaustedError extends Error {
  constructor(attempts: number) {
    super(`Request was unsuccessful ${attempts} time(s)`);
  }
}

const isInternalFailure = (error: unknown) =>
  error instanceof ServerError || (error instanceof Error && INTERNAL_FAILURES.has(error.message));

/** Failures that say nothing about the request or the account: the same request may succeed a little later. */
export function isTemporaryFailure(error: unknown): boolean {
  return (
    isInternalFailure(error) ||
    isServerFault(error) ||
    isUnreadable(error) ||
    error instanceof BadMessageError ||
    error instanceof FloodWaitError ||
    error instanceof AttemptsExhaustedError
  );
}

const isUnreadable = (error: unknown) => error instanceof InvalidDataError || error instanceof TypeNotFoundError;

/**
 * `recover` does not use this test: such an error leaves `invokeRequest` at once unless another
 * rule there matches, and is repeated only by `outlastTemporaryFailures`.
 */
const isServerFault = (error: unknown) => error instanceof RPCError && error.code !== undefined && error.code >= 500;

/**
 * A flood wait of 30 s gives 30000, other failures give 2000. The host's `floodSleepLimit` plays
 * no part here.
 */
export const getTemporaryFailureWaitMs = (error: unknown) =>
  error instanceof FloodWaitError ? error.seconds * 1000 : INTERNAL_FAILURE_WAIT_MS;

/** Repeats the attempt as long as it fails because the server is busy or has trouble. */
export async function outlastTemporaryFailures<Result>(
  surroundings: Surroundings,
  attempt: () => Promise<Result>,
): Promise<Result> {
  for (;;) {
    try {
      // Without `await`, a rejected attempt would leave the function instead of reaching the catch
      // below.
      return await attempt();
    } catch (error) {
      if (!isTemporaryFailure(error)) throw error;
      await pause(surroundings, getTemporaryFailureWaitMs(error));
    }
  }
}

/** Sends a request until it is answered, and handles failures that need no decision of the caller. */
export async function invokeRequest<Answer>(
  host: InvokeHost,
  request: TlRequest<Answer>,
  options: InvokeOptions,
): Promise<Answer> {
  const pending = new PendingRequest(request, options.abortSignal, options.shouldRetryOnTimeout);
  host.sendingOrder.join(pending);
  try {
    for (let attempt = 1; attempt <= host.requestRetries; attempt++) {
      try {
        return (await sendOnce(host, pending, options.dcId)) as Answer;
      } catch (error) {
        await recover(host, pending, error, options);
        // The old promise has already been rejected; waiting for it again would fail at once.
        pending.resetPromise();
      }
    }
    throw new AttemptsExhaustedError(host.requestRetries);
  } finally {
    pending.finish();
  }
}

async function sendOnce(host: InvokeHost, pending: PendingRequest, dcId?: number): Promise<unknown> {
  if (dcId === undefined) {
    host.queueOnMainSender(pending);
    return pending.promise;
  }
  // A dropped sender is replaced here and does not use up one of the `requestRetries`.
  for (;;) {
    // Stands outside the try, because a failed borrowing leaves no sender to release.
    const sender = await host.borrowExportedSender(dcId);
    try {
      sender.addStateToQueue(pending);
      return await pending.promise;
    } catch (error) {
      if (!(error instanceof SenderDroppedError)) throw error;
    } finally {
      // Runs before the pause and before any return or throw, so each borrowed sender is released
      // exactly once.
      host.releaseExportedSender(sender);
    }
    pending.resetPromise();
    await pause(host.surroundings, DROPPED_SENDER_WAIT_MS);
  }
}

/** Resolves when the request may be sent again, or rejects with the error for the caller. */
async function recover(
  host: InvokeHost,
  pending: PendingRequest,
  error: unknown,
  { shouldRetryOnTimeout }: InvokeOptions,
): Promise<void> {
  const { logger, surroundings } = host;
  if (isInternalFailure(error)) {
    logger.warn(`Parlevox is having internal issues ${(error as Error).constructor.name}`);
    await pause(surroundings, INTERNAL_FAILURE_WAIT_MS);
  } else if (error instanceof FloodWaitError || error instanceof FloodTestPhoneWaitError) {
    if (error.seconds > host.floodSleepLimit) throw error;
    logger.info(`Sleeping for ${error.seconds}s on flood wait`);
    await pause(surroundings, error.seconds * 1000);
  } else if (
    error instanceof PhoneMigrateError ||
    error instanceof NetworkMigrateError ||
    error instanceof UserMigrateError
  ) {
    logger.info(`Phone migrated to ${error.newDc}`);
    const isForUser = error instanceof UserMigrateError;
    // An authorized account is moved only by UserMigrateError; the other two errors then go to the
    // caller.
    if (!isForUser && (await host.isAuthorized())) throw error;
    await host.switchDataCentre(error.newDc);
  } else if (error instanceof MsgWaitError) {
    await pending.isReady();
    pending.after = undefined;
  } else if (error instanceof Error && error.message === 'CONNECTION_NOT_INITED') {
    await host.initialiseAgain();
  } else if (!(error instanceof TimedOutError && shouldRetryOnTimeout)) {
    throw error;
  }
}
