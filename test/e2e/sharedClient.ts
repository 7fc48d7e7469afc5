import { afterAll, inject } from 'vitest';
import { startLocalServer } from '../../localServer';
import { type BrowserName, openClient } from './client';
import { serveSharedBuild } from './sharedBuild';

declare module 'vitest' {
  interface ProvidedContext {
    /** The build that all tests of a run share. */
    clientFolder: string;
    browserName: BrowserName;
  }
}

/** Starts a client for the tests of one file, with its own messenger. */
export async function startSharedClient(options: { withHeaders?: boolean; browserName?: BrowserName } = {}) {
  const messenger = await startLocalServer({ ports: 'free', log: () => {} });
  const server = await serveSharedBuild(inject('clientFolder'), messenger.profile, options);
  const client = await openClient(messenger, server, options.browserName ?? inject('browserName'));
  afterAll(() => client.stop());
  return client;
}
