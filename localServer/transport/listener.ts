import { createServer, type IncomingMessage, type Server, type ServerResponse } from 'node:http';
import type { AddressInfo } from 'node:net';
import { WebSocketServer } from 'ws';
import type { WebAnswer, WebRequest } from '../payments/services';
import type { DataCentre } from '../protocol/dataCentre';
import type { Wire, WireEvents } from './connection';
import { isFromThisMachine, refuseStranger } from './originCheck';

const SOCKET_PATH = /^\/apiws(_test)?(_premium)?$/;
const POST_PATH = /^\/apiw1(_test)?(_premium)?$/;
const MAX_BODY_BYTES = 16 * 1024 * 1024;
/**
 * Answers are split into messages of this size. Browsers only hand over whole messages, and on a slow line clients need
 * to see that more is coming. Most file parts fit into one message, so clients don't have to join them.
 */
const MAX_MESSAGE_BYTES = 160 * 1024;
/** The server prints its sign-in codes, so nobody outside of this machine may reach it. */
const LOOPBACK = '127.0.0.1';

export type ListenerOptions = {
  dc: DataCentre;
  port: number;
  accept(dc: DataCentre, wire: Wire): WireEvents;
  mayOpenSocket(): boolean;
  /** Answers requests that don't belong to the messenger's protocol, such as those for pages of bots. */
  answerPage?(request: WebRequest): WebAnswer | undefined;
};

/** Opens the port of a data centre. Each has its own, since connections don't say which data centre they are for. */
export async function listen(options: ListenerOptions): Promise<{ port: number; close(): Promise<void> }> {
  const server = createServer((request, response) => {
    // Requests can have malformed addresses and bodies.
    answerRequest(options, request, response).catch(() => response.writeHead(400).end());
  });
  const sockets = new WebSocketServer({
    noServer: true,
    perMessageDeflate: false,
    handleProtocols: (offered) => (offered.has('binary') ? 'binary' : false),
  });

  server.on('upgrade', (request, socket, head) => {
    if (!isFromThisMachine(request) || !SOCKET_PATH.test(request.url ?? '') || !options.mayOpenSocket()) {
      // The client may have closed the connection already.
      socket.on('error', () => undefined);
      socket.end('HTTP/1.1 403 Forbidden\r\nConnection: close\r\n\r\n');
      return;
    }
    sockets.handleUpgrade(request, socket, head, (webSocket) => {
      const events = options.accept(options.dc, {
        send(bytes) {
          for (let start = 0; start < bytes.length; start += MAX_MESSAGE_BYTES) {
            webSocket.send(bytes.subarray(start, start + MAX_MESSAGE_BYTES));
          }
        },
        close: () => webSocket.terminate(),
      });
      webSocket.on('message', (data) => events.receive(data as Buffer));
      webSocket.on('close', () => events.closed());
      webSocket.on('error', () => webSocket.terminate());
    });
  });

  await new Promise<void>((resolve, reject) => {
    server.once('error', reject);
    server.listen(options.port, LOOPBACK, resolve);
  });
  return { port: (server.address() as AddressInfo).port, close: () => closeAll(server, sockets) };
}

export function isPortFree(port: number): Promise<boolean> {
  return new Promise((resolve) => {
    const probe = createServer();
    probe.once('error', () => resolve(false));
    probe.listen(port, LOOPBACK, () => probe.close(() => resolve(true)));
  });
}

async function answerRequest(
  { dc, answerPage }: ListenerOptions,
  request: IncomingMessage,
  response: ServerResponse,
): Promise<void> {
  if (refuseStranger(request, response)) return;
  response.setHeader('Access-Control-Allow-Origin', '*');
  if (request.method === 'OPTIONS') {
    // The star covers all headers except `Authorization`.
    response.setHeader('Access-Control-Allow-Headers', 'Authorization, *');
    response.writeHead(204).end();
    return;
  }
  if (request.method !== 'POST' || !POST_PATH.test(request.url ?? '')) {
    const { method = 'GET', url: path = '/' } = request;
    const page = answerPage?.({ method, path, body: String((await readBody(request)) ?? '') });
    response.writeHead(page ? 200 : 404, { 'Content-Type': page?.type ?? 'text/plain' }).end(page?.body);
    return;
  }
  const body = await readBody(request);
  if (!body) {
    response.writeHead(413).end();
    return;
  }
  // With an empty body, a client only checks whether it can reach the server.
  const answer = body.length ? await dc.receivePost(body) : new Uint8Array();
  response.writeHead(200, { 'Content-Type': 'application/octet-stream' }).end(answer);
}

/** Returns nothing if the body is too long, or if the connection closes before its end. */
async function readBody(request: IncomingMessage): Promise<Buffer | undefined> {
  const chunks: Buffer[] = [];
  let length = 0;
  try {
    for await (const chunk of request) {
      length += chunk.length;
      if (length > MAX_BODY_BYTES) return undefined;
      chunks.push(chunk);
    }
  } catch {
    return undefined;
  }
  return Buffer.concat(chunks);
}

function closeAll(server: Server, sockets: WebSocketServer): Promise<void> {
  for (const socket of sockets.clients) socket.terminate();
  server.closeAllConnections();
  return new Promise((resolve) => {
    server.close(() => resolve());
  });
}
