/*
 * Turns messages from the page into method calls and sends back results, errors and progress. The
 * `messageId` ties these together: it labels each answer and finds the callback of a running call
 * when the page cancels it. A call without one still runs, but nothing is reported back.
 */
import { isDebugLogEnabled, logTagged, toggleDebugMode } from './log';
import type { MessageToWorker } from './messages';
import { sendToOrigin } from './origin';

type Method = (...args: never[]) => unknown;

/** A method calls it with its progress; the flag tells the method to stop. */
type RelayCallback = { (...args: unknown[]): void; isCanceled?: boolean };

type MethodCall = Extract<MessageToWorker, { type: 'callMethod' }>;
type InitArgs = Extract<MessageToWorker, { type: 'initApi' }>['args'];

/** Answers the page. Calls run side by side, so answers leave in the order in which the calls end. */
export function makeMessageHandler(methods: Record<string, Method>, startClient: (...args: InitArgs) => void) {
  // Holds an entry only while its call runs, so a cancellation that comes later finds nothing and
  // is ignored.
  const progressCallbacks = new Map<string, RelayCallback>();

  function makeRelayCallback(messageId: string): RelayCallback {
    return (...callbackArgs) => {
      // Only the last argument is checked: after `callback(0.5, buffer)` the buffer is also handed
      // over separately.
      const last = callbackArgs.at(-1);
      const buffer = last instanceof ArrayBuffer ? last : undefined;
      sendToOrigin({ type: 'methodCallback', messageId, callbackArgs }, buffer);
    };
  }

  async function callMethod({ messageId, name, args, withCallback }: MethodCall) {
    // Copied so that adding the callback leaves the message's own array unchanged.
    const callArgs = [...args];
    if (messageId && withCallback) {
      const callback = makeRelayCallback(messageId);
      progressCallbacks.set(messageId, callback);
      callArgs.push(callback);
    }

    try {
      // Inherited names such as "constructor" are no methods.
      if (!Object.hasOwn(methods, name)) throw new Error(`There is no method named "${name}"`);
      // Awaiting inside `try` also catches rejected promises.
      const response = await methods[name](...(callArgs as never[]));
      warnOfProtocolObject(name, response);
      if (messageId) sendToOrigin({ type: 'methodResponse', messageId, response }, getBuffer(response));
    } catch (error) {
      if (isDebugLogEnabled()) console.error(error);
      // Only the text is sent, so `throw 'x'` and `new Error('x')` look alike to the page.
      const message = error instanceof Error ? error.message : String(error);
      if (messageId) sendToOrigin({ type: 'methodResponse', messageId, error: { message } });
    } finally {
      if (messageId) progressCallbacks.delete(messageId);
    }
  }

  return async (message: MessageToWorker) => {
    switch (message.type) {
      case 'initApi': {
        const { messageId, args } = message;
        // The answer below says that this has returned, not that what it began is complete.
        startClient(...args);
        if (messageId) sendToOrigin({ type: 'methodResponse', messageId, response: true });
        break;
      }
      case 'callMethod':
        await callMethod(message);
        break;
      case 'cancelProgress': {
        const callback = progressCallbacks.get(message.messageId);
        // Only sets a flag. The method runs on until it looks at it, and its answer is still sent.
        if (callback) callback.isCanceled = true;
        break;
      }
      case 'ping':
        sendToOrigin({ type: 'methodResponse', messageId: message.messageId });
        break;
      case 'toggleDebugMode':
        toggleDebugMode(message.isEnabled);
        break;
      case 'networkChange':
        // What listens hears it as from a browser that tells its workers itself.
        dispatchEvent(new Event(message.isOnline ? 'online' : 'offline'));
        break;
    }
  };
}

function getBuffer(response: unknown): ArrayBuffer | undefined {
  // Destructuring null or undefined would throw, hence the empty object.
  const { arrayBuffer } = (response ?? {}) as { arrayBuffer?: unknown };
  return arrayBuffer instanceof ArrayBuffer ? arrayBuffer : undefined;
}

/** The page can't read these: their classes do not cross. */
function warnOfProtocolObject(name: string, response: unknown) {
  // Looks only at the response itself, not at objects nested in it, and doesn't hold it back.
  if (!isDebugLogEnabled() || !response || typeof response !== 'object' || !('CONSTRUCTOR_ID' in response)) return;
  logTagged('UNEXPECTED RESPONSE', `${name}: ${(response as { className?: string }).className}`);
}
