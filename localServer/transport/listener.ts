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
 * Browsers hand over whole messages only, and on a slow line clients want to see that more is coming. Most parts of files
 * fit into one, which spares clients the joining.
 */
const MAX_MESSAGE_BYTES = 160 * 1024;
/** Nobody outside this machine shall reach a server that prints its sign-in codes. */
const LOOPBACK = '127.0.0.1';

export type ListenerOptions = {
  dc: DataCentre;
  port: number;
  accept(dc: DataCentre, wire: Wire): WireEvents;
  mayOpenSocket(): boolean;
  /** Answers what is no word of the protocol. */
  answerPage?(request: WebRequest): WebAnswer | undefined;
};

/** One port for each data centre: nothing else in a connection tells which one it is for. */
export async function listen(options: ListenerOptions): Promise<{ port: number; close(): Promise<void> }> {
  const server = createServer((request, response) => {
    // Addresses and bodies can be anything.
    answerRequest(options, request, response).catch(() => response.writeHead(400).end());
  });
  const sockets = new WebSocketServer({
    noServer: true,
    perMessageDeflate: false,
    handleProtocols: (offered) => (offered.has('binary') ? 'binary' : false),
  });

  server.on('upgrade', (request, socket, head) => {
    if (!isFromThisMachine(request) || !SOCKET_PATH.test(request.url ?? '') || !options.mayOpenSocket()) {
      // Whoever is refused may have left already.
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
    // The star stands for all others but this one.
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
  // A client without anything to say only asks whether the way is open.
  const answer = body.length ? await dc.receivePost(body) : new Uint8Array();
  response.writeHead(200, { 'Content-Type': 'application/octet-stream' }).end(answer);
}

/** Nothing for a body that is too long, or whose sender has left in the middle of it. */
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
