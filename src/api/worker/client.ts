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
  /** Errors are thrown for the caller to handle. The user isn't told. */
  shouldThrow?: boolean;
  /** Errors are ignored: there is no answer, and the user isn't told. */
  shouldIgnoreErrors?: boolean;
  /** Whether the user has asked for this, and so is told of an error. By default, that is all but what only loads. */
  isAskedFor?: boolean;
  /** The updates in the answer are not applied, because the caller does that. */
  shouldIgnoreUpdates?: boolean;
  /** The answer is only whether the server agreed. */
  shouldReturnTrue?: boolean;
  dcId?: number;
  shouldRetryOnTimeout?: boolean;
};

/** `requestedAt` is the time when the request left. */
type ChangeHandler = (change: AnsweredChange, request: TlRequest, requestedAt: number) => void;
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
 * These requests contain keys, passwords, card data, links that sign the user in, or data of web apps. They are not
 * logged, since users pass logs on to others.
 */
const SECRET_REQUESTS =
  /^(auth|account|payments)\.|^help\.GetConfig$|^messages\.(Request(Simple|App)?WebView|(Request|Accept)UrlAuth|SendWebViewData)$|^bots\.InvokeWebViewCustomMethod$/;

/**
 * These requests change nothing. Most of them are sent without the user having asked for anything, so by default a
 * dialog about their errors would come out of nowhere.
 */
const LOADING_REQUESTS = /\.(Get|Search|Load)/;

/** The error of a request that the page cancelled before it was sent. The user isn't told. */
const REQUEST_ABORTED = 'Request aborted';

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

/**
 * Keeps a value for each client. State of running requests must not outlive its client: they never end, and those of
 * the next client would wait for them.
 */
export function makePerClient<Value>(create: () => Value): () => Value {
  const values = new WeakMap<ParlevoxClient, Value>();
  return () => {
    const owner = getClient();
    const value = values.get(owner) ?? create();
    values.set(owner, value);
    return value;
  };
}

/** Sets the handler of changes that come in an answer. They have to be processed like those that the server pushes. */
export function setAnsweredChangeHandler(handler: ChangeHandler) {
  handleAnsweredChange = handler;
}

/** Sets the function that puts a fresh file reference into a request. It resolves to whether to repeat the request. */
export function setReferenceRenewer(renewer: ReferenceRenewer) {
  renewReferenceIn = renewer;
}

/** File references expire. Loading the object that contained the reference gives a new one. */
export function isExpiredReference(error: unknown) {
  return error instanceof Error && error.message.startsWith('FILE_REFERENCE');
}

/**
 * Sends a request to the server. If it fails, the result is `undefined`. The user is told
 * of that, unless the request only loads something or the options say otherwise.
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
  const requestedAt = Date.now();
  let answer: unknown;
  try {
    logTagged('INVOKE', className);
    answer = await send().catch(async (error) => {
      if (isExpiredReference(error) && (await renewReferenceIn(request))) return send();
      if (isUploadLost(error) && (await repeatUploadsIn(request))) return send();
      throw error;
    });
    logTagged('RESPONSE', className, ...(SECRET_REQUESTS.test(className) ? [] : [answer]));
  } catch (error) {
    reportFailure(request, error as Error, options);
    return undefined;
  }

  if (!shouldIgnoreUpdates && isChange(answer)) handleAnsweredChange(answer, request, requestedAt);
  return shouldReturnTrue ? Boolean(answer) || undefined : answer;
}

const isChange = (answer: unknown): answer is AnsweredChange => CHANGE_ANSWERS.some((Kind) => answer instanceof Kind);

function reportFailure(request: TlRequest, error: Error, options: InvokeOptions) {
  const { shouldIgnoreErrors, shouldThrow, isAskedFor = !LOADING_REQUESTS.test(request.className) } = options;
  if (shouldIgnoreErrors) return;

  const { message } = error;
  const isAborted = message === REQUEST_ABORTED;
  if (!isAborted) logFailure(request, error);
  if (shouldThrow) throw error;
  if (isAborted || !isAskedFor) return;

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

/** For callers that handle an error themselves, but then have to tell the user. */
export function reportError(message: string, isSlowMode = false) {
  queueUpdate({ '@type': 'error', error: { message, isSlowMode, hasErrorKey: true } });
}

/** Sends a request without waiting for an answer. It leaves even while the page is closing. */
export function invokeBeaconRequest(request: TlRequest, dcId?: number) {
  logTagged('BEACON', request.className);
  getClient().invokeBeacon(request, dcId);
}

type UploadedFile = Api.InputFile | Api.InputFileBig;

/** Functions that upload a file again, by the record that names it in requests. */
const repeatedUploads = new WeakMap<UploadedFile, () => Promise<UploadedFile>>();

/** Uploads a file and returns the record by which the next request names it. */
export async function uploadFileToServer(file: UploadSource, onProgress?: ProgressCallback): Promise<UploadedFile> {
  const upload = () => getClient().uploadFile({ file, onProgress });
  const uploaded = await upload();
  repeatedUploads.set(uploaded, upload);
  return uploaded;
}

/** A server that restarts forgets the parts of files that no request has used yet. */
const isUploadLost = (error: unknown) => error instanceof Error && error.message.startsWith('FILE_PART');

/** Uploads the files of a request anew. Returns false if it has none. */
async function repeatUploadsIn(request: TlRequest): Promise<boolean> {
  type Owner = { file?: UploadedFile; thumb?: UploadedFile };
  const { media, photo, file } = request as Owner & { media?: Owner; photo?: Owner };
  const files = [file, media?.file, media?.thumb, photo?.file].flatMap((one) => one ?? []);
  const uploads = files.map(async (one) => Object.assign(one, await repeatedUploads.get(one)?.()));
  return (await Promise.all(uploads)).length > 0;
}

/** The page is told only of changes. This tells the state once more, since another tab may have overwritten it. */
export async function reportConnection() {
  if (getClient().isConnected()) {
    queueUpdate({ '@type': 'updateConnectionState', connectionState: 'connectionStateReady' });
  }
}

export function setClientPremium({ isPremium }: { isPremium?: boolean }) {
  getClient().setIsPremium(Boolean(isPremium));
}
