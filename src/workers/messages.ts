import type { CallProgress, CallResponse, OutgoingCall, RemoteError } from '../shared/pendingCalls';

/** If several connectors share a worker, each has its own channel. A single one needs none. */
type OnChannel = { channel?: string };

export type MessageToWorker = OnChannel &
  (
    | { type: 'init'; args: unknown[] }
    | ({ type: 'callMethod'; name: string } & OutgoingCall)
    | { type: 'cancelProgress'; messageId: string }
  );

export type MessageFromWorker = OnChannel &
  (
    | { type: 'update'; update: unknown }
    | ({ type: 'methodResponse' } & CallResponse)
    | ({ type: 'methodCallback' } & CallProgress)
    | { type: 'unhandledError'; error: RemoteError }
  );

/**
 * The functions that a worker offers to its page, by their names. If the last
 * argument is a function, it gets the progress.
 */
export type WorkerMethods = Record<string, (...args: never[]) => unknown>;
