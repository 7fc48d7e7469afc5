import { createServer } from 'node:http';
import type { AddressInfo } from 'node:net';
import { refuseStranger } from '../transport/originCheck';
import type { Control } from './control';

/** Opens a port where each action of the control has a path. Its arguments and its result are JSON. */
export async function listenForControl(control: Control): Promise<{ port: number; close(): Promise<void> }> {
  const actions = control as unknown as Record<string, unknown>;
  const server = createServer(async (request, response) => {
    if (refuseStranger(request, response)) return;
    response.setHeader('Access-Control-Allow-Origin', '*');
    const name = (request.url ?? '').slice(1);
    const action = Object.hasOwn(actions, name) ? actions[name] : undefined;
    if (request.method !== 'POST' || typeof action !== 'function') {
      response.writeHead(404).end(`There is no action "${name}".`);
      return;
    }
    try {
      const chunks: Buffer[] = [];
      for await (const chunk of request) chunks.push(chunk as Buffer);
      const text = Buffer.concat(chunks).toString('utf8');
      const result: unknown = action(text ? JSON.parse(text) : {});
      response.writeHead(200, { 'Content-Type': 'application/json' }).end(JSON.stringify(result ?? null));
    } catch (error) {
      response.writeHead(400).end(error instanceof Error ? error.message : String(error));
    }
  });
  await new Promise<void>((resolve) => {
    server.listen(0, '127.0.0.1', resolve);
  });
  return {
    port: (server.address() as AddressInfo).port,
    close: () =>
      new Promise((resolve) => {
        server.closeAllConnections();
        server.close(() => resolve());
      }),
  };
}
