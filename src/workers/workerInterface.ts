/*
 * Lets a page call a worker's functions by name. Incoming messages go to a handler that runs
 * `init`, serves a call or cancels its progress, and `ServedCalls` gives progress and answers back
 * to be posted. The handler gets its `post` function from outside, so it can also be used without
 * the worker's global scope.
 */
import { callByName, ServedCalls } from '../shared/servedCalls';
import type { MessageFromWorker, MessageToWorker, WorkerMethods } from './messages';

declare const self: DedicatedWorkerGlobalScope;

type PostMessage = (message: MessageFromWorker, transfer: Transferable[]) => void;

/** Offers the methods to the page, and reports errors of the worker that no code has caught. */
export function installWorkerInterface(methods: WorkerMethods, channel?: string) {
  const post: PostMessage = (message, transfer) => self.postMessage(message, transfer);
  const handleMessage = makeWorkerMessageHandler(methods, post, channel);

  function reportUnhandled(event: Event, error: unknown, fallback: string) {
    console.error(event);
    // Code can throw anything. `null` or a plain string has no `message`, so the fallback is sent
    // instead.
    const { message = fallback } = (error ?? {}) as Partial<Error>;
    post({ type: 'unhandledError', error: { message }, channel }, []);
  }

  self.addEventListener('message', ({ data }) => void handleMessage(data));
  self.addEventListener('error', (event) => {
    // Without an error object, the event's own `message` is reported.
    reportUnhandled(event, event.error ?? event, 'Uncaught exception in worker');
  });
  self.addEventListener('unhandledrejection', (event) => {
    reportUnhandled(event, event.reason, 'Uncaught rejection in worker');
  });
}

export function makeWorkerMessageHandler(methods: WorkerMethods, post: PostMessage, channel?: string) {
  const calls = new ServedCalls();

  function callMethod({ name, ...call }: Extract<MessageToWorker, { type: 'callMethod' }>) {
    return calls.serve(call, (...args) => callByName(methods, name, args), {
      reportProgress(progress) {
        // Only the last argument can be handed over. Buffers in earlier ones are copied.
        const last = progress.callbackArgs.at(-1);
        post({ type: 'methodCallback', ...progress, channel }, isHandedOver(last) ? [last] : []);
      },
      respond(answer) {
        // A buffer is handed over only if it is the `arrayBuffer` property of the response itself.
        const { arrayBuffer } = (answer.response ?? {}) as { arrayBuffer?: unknown };
        post({ type: 'methodResponse', ...answer, channel }, isHandedOver(arrayBuffer) ? [arrayBuffer] : []);
      },
    });
  }

  return async (message: MessageToWorker) => {
    // An interface without a channel likewise ignores messages that name one.
    if (message.channel !== channel) return;

    switch (message.type) {
      case 'init': {
        // `init` gets this function before the page's arguments, and can keep it to send updates
        // at any later time.
        const sendUpdate = (update: unknown) => post({ type: 'update', update, channel }, []);
        await methods.init?.(...([sendUpdate, ...message.args] as never[]));
        break;
      }
      case 'callMethod':
        await callMethod(message);
        break;
      case 'cancelProgress':
        calls.cancel(message.messageId);
        break;
    }
  };
}

/** Whether the value is passed to the page without copying. The worker can't use it afterwards. */
function isHandedOver(value: unknown): value is ArrayBuffer | ImageBitmap {
  // Where `ImageBitmap` doesn't exist, `instanceof` alone would throw a `ReferenceError`.
  return value instanceof ArrayBuffer || (typeof ImageBitmap !== 'undefined' && value instanceof ImageBitmap);
}
