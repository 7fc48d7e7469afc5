import type { BrowserCommand } from 'vitest/node';
import type { LocalServer } from '../localServer';
import { importTypeScript } from './importTypeScript.mjs';

const running = new Map<number, LocalServer>();

/**
 * Starts a local server for tests in a browser, which can't open ports themselves. They control it over its control
 * port.
 */
export const startMessenger: BrowserCommand<[]> = async () => {
  const { startLocalServer } = await importTypeScript<typeof import('../localServer')>('localServer/index.ts');
  const server = await startLocalServer({ ports: 'free', hasControlPort: true, log: () => undefined });
  const controlPort = server.controlPort!;
  running.set(controlPort, server);
  return { profile: server.profile, controlPort };
};

export const stopMessenger: BrowserCommand<[controlPort: number]> = async (_context, controlPort) => {
  await running.get(controlPort)?.stop();
  running.delete(controlPort);
};
