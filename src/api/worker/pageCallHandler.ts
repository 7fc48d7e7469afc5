import { callByName, ServedCalls } from '../../shared/servedCalls';
import { isDebugLogEnabled, logTagged, toggleDebugMode } from './log';
import { sendToOrigin } from './origin';
import type { MessageToWorker } from './pageCalls';

type Method = (...args: never[]) => unknown;
type MethodCall = Extract<MessageToWorker, { type: 'callMethod' }>;
type InitArgs = Extract<MessageToWorker, { type: 'initApi' }>['args'];

/** Handles the messages of the page. */
export function makePageCallHandler(methods: Record<string, Method>, startClient: (...args: InitArgs) => void) {
  /** The page's calls to the present client. */
  let calls = new ServedCalls();

  /** Without a `messageId`, the page doesn't wait for an answer. */
  function callMethod({ messageId = '', name, ...call }: MethodCall) {
    return calls.serve({ messageId, ...call }, (...args) => runMethod(name, args), {
      reportProgress(progress) {
        const last = progress.callbackArgs.at(-1);
        sendToOrigin({ type: 'methodCallback', ...progress }, last instanceof ArrayBuffer ? last : undefined);
      },
      respond(answer) {
        if (messageId) sendToOrigin({ type: 'methodResponse', ...answer }, getBuffer(answer.response));
      },
    });
  }

  async function runMethod(name: string, args: unknown[]) {
    const callsOfClient = calls;
    try {
      const response = await callByName(methods, name, args);
      // The requests of an ended client are never answered, so the calls that wait for them end, too.
      if (name === 'destroy') callsOfClient.end();
      warnOfProtocolObject(name, response);
      return response;
    } catch (error) {
      if (isDebugLogEnabled()) console.error(error);
      throw error;
    }
  }

  return async (message: MessageToWorker) => {
    switch (message.type) {
      case 'initApi': {
        const { messageId, args } = message;
        calls.end();
        calls = new ServedCalls();
        startClient(...args);
        if (messageId) sendToOrigin({ type: 'methodResponse', messageId, response: true });
        break;
      }
      case 'callMethod':
        await callMethod(message);
        break;
      case 'cancelProgress':
        calls.cancel(message.messageId);
        break;
      case 'ping':
        sendToOrigin({ type: 'methodResponse', messageId: message.messageId });
        break;
      case 'toggleDebugMode':
        toggleDebugMode(message.isEnabled);
        break;
      case 'networkChange':
        // In some browsers, workers don't get these events, so the page passes them on.
        dispatchEvent(new Event(message.isOnline ? 'online' : 'offline'));
        break;
    }
  };
}

function getBuffer(response: unknown): ArrayBuffer | undefined {
  const { arrayBuffer } = (response ?? {}) as { arrayBuffer?: unknown };
  return arrayBuffer instanceof ArrayBuffer ? arrayBuffer : undefined;
}

/** Warns of an answer that is a protocol object, because it loses its class on the way to the page. */
function warnOfProtocolObject(name: string, response: unknown) {
  if (!isDebugLogEnabled() || !response || typeof response !== 'object' || !('CONSTRUCTOR_ID' in response)) return;
  logTagged('UNEXPECTED RESPONSE', `${name}: ${(response as { className?: string }).className}`);
}
