import {
  type AnswerOf,
  Api,
  type ParlevoxClient,
  type ProgressCallback,
  type TlRequest,
  type UploadSource,
} from '../kordex';
import { type AbortOptions, getAbortSignal } from './abortControllers';
import { isDebugLogEnabled, logTagged } from './log';
import { queueUpdate } from './updates/queue';
import type { AnsweredChange } from './updates/types';

export type InvokeOptions = AbortOptions & {
  /** The caller deals with a failure itself: it is thrown, and the user hears nothing of it. */
  shouldThrow?: boolean;
  /** A failure doesn't matter: there is no answer, and nobody hears of it. */
  shouldIgnoreErrors?: boolean;
  /** The caller applies the updates of the answer itself. */
  shouldIgnoreUpdates?: boolean;
  /** Only tell whether the server agreed. */
  shouldReturnTrue?: boolean;
  dcId?: number;
  shouldRetryOnTimeout?: boolean;
};

type ChangeHandler = (change: AnsweredChange, request: TlRequest) => void;
type ReferenceRenewer = (request: TlRequest) => Promise<boolean>;

const CHANGE_ANSWERS = [
  Api.messages.AffectedMessages,
  Api.messages.AffectedHistory,
  Api.UpdatesTooLong,
  Api.UpdateShortMessage,
  Api.UpdateShortChatMessage,
  Api.UpdateShort,
  Api.UpdatesCombined,
  Api.Updates,
  Api.UpdateShortSentMessage,
];
const SENDING_REQUESTS = [Api.messages.SendMessage, Api.messages.SendMedia, Api.messages.SendMultiMedia];
/**
 * Keys, passwords and cards travel in these, addresses that sign the user in elsewhere, and what web apps say and hear;
 * logs are made to be passed on.
 */
const SECRET_REQUESTS =
  /^(auth|account|payments)\.|^help\.GetConfig$|^messages\.(Request(Simple|App)?WebView|(Request|Accept)UrlAuth|SendWebViewData)$|^bots\.InvokeWebViewCustomMethod$/;

/** The failure of a request that the page gave up before it left: the user has moved on and hears nothing of it. */
export const REQUEST_ABORTED = 'Request aborted';

let client: ParlevoxClient | undefined;
let handleAnsweredChange: ChangeHandler = () => undefined;
let renewReferenceIn: ReferenceRenewer = async () => false;

export function setClient(newClient: ParlevoxClient) {
  client = newClient;
}

export function getClient(): ParlevoxClient {
  if (!client) throw new Error('The client has not been started');
  return client;
}

/** For what is on its way: a client that has ended brings none of it to an end, and the next one must not wait for it. */
export function makePerClient<Value>(create: () => Value): () => Value {
  const values = new WeakMap<ParlevoxClient, Value>();
  return () => {
    const owner = getClient();
    const value = values.get(owner) ?? create();
    values.set(owner, value);
    return value;
  };
}

/** Changes that come as a request's answer take the same way as those that the server pushes. */
export function setAnsweredChangeHandler(handler: ChangeHandler) {
  handleAnsweredChange = handler;
}

/** Tells whether the request can be sent once more, now with a reference to its file that the server accepts. */
export function setReferenceRenewer(renewer: ReferenceRenewer) {
  renewReferenceIn = renewer;
}

/** References to files expire. The object that brought one brings a new one. */
export function isExpiredReference(error: unknown) {
  return error instanceof Error && error.message.startsWith('FILE_REFERENCE');
}

/**
 * The one way to ask the server. Without options a failure is told to the user and gives no answer.
 */
export async function invokeRequest<Request extends TlRequest>(
  request: Request,
  options: InvokeOptions & { shouldReturnTrue: true },
): Promise<true | undefined>;
export async function invokeRequest<Request extends TlRequest>(
  request: Request,
  options: InvokeOptions & { shouldThrow: true },
): Promise<AnswerOf<Request>>;
export async function invokeRequest<Request extends TlRequest>(
  request: Request,
  options?: InvokeOptions,
): Promise<AnswerOf<Request> | undefined>;
export async function invokeRequest(request: TlRequest, options: InvokeOptions = {}): Promise<unknown> {
  const { className } = request;
  const { dcId, shouldRetryOnTimeout, shouldIgnoreUpdates, shouldReturnTrue } = options;
  const startedClient = getClient();
  const send = () => startedClient.invoke(request, dcId, getAbortSignal(options), shouldRetryOnTimeout);
  let answer: unknown;
  try {
    logTagged('INVOKE', className);
    answer = await send().catch(async (error) => {
      if (isExpiredReference(error) && (await renewReferenceIn(request))) return send();
      throw error;
    });
    logTagged('RESPONSE', className, ...(SECRET_REQUESTS.test(className) ? [] : [answer]));
  } catch (error) {
    reportFailure(request, error as Error, options);
    return undefined;
  }

  if (!shouldIgnoreUpdates && isChange(answer)) handleAnsweredChange(answer, request);
  return shouldReturnTrue ? Boolean(answer) || undefined : answer;
}

const isChange = (answer: unknown): answer is AnsweredChange => CHANGE_ANSWERS.some((Kind) => answer instanceof Kind);

function reportFailure(request: TlRequest, error: Error, { shouldIgnoreErrors, shouldThrow }: InvokeOptions) {
  if (shouldIgnoreErrors) return;

  const { message } = error;
  const isAborted = message === REQUEST_ABORTED;
  if (!isAborted) logFailure(request, error);
  if (shouldThrow) throw error;
  if (isAborted) return;

  const isSlowMode = message.startsWith('A wait of') && SENDING_REQUESTS.some((Kind) => request instanceof Kind);
  reportError(message, isSlowMode);
}

function logFailure(request: TlRequest, error: Error) {
  const { className } = request;
  logTagged('INVOKE ERROR', className);
  if (!isDebugLogEnabled()) return;
  if (!SECRET_REQUESTS.test(className)) console.debug('invokeRequest failed with payload', request);
  console.error(error);
}

/** For callers that take a failure themselves and find that the user must hear of it. */
export function reportError(message: string, isSlowMode = false) {
  queueUpdate({ '@type': 'error', error: { message, isSlowMode, hasErrorKey: true } });
}

/** Sends a request whose answer nobody awaits, even while the page is closing. */
export function invokeBeaconRequest(request: TlRequest, dcId?: number) {
  logTagged('BEACON', request.className);
  getClient().invokeBeacon(request, dcId);
}

/** Gives the record by which the next request names the uploaded file. */
export function uploadFileToServer(file: UploadSource, onProgress?: ProgressCallback) {
  return getClient().uploadFile({ file, onProgress });
}

/** The page hears of changes only, and another tab may have written something else since the last one. */
export async function reportConnection() {
  if (getClient().isConnected()) {
    queueUpdate({ '@type': 'updateConnectionState', connectionState: 'connectionStateReady' });
  }
}

export function setClientPremium({ isPremium }: { isPremium?: boolean }) {
  getClient().setIsPremium(Boolean(isPremium));
}
