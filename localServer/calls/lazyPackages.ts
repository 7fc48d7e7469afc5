import { createRequire } from 'node:module';

const require = createRequire(import.meta.url);

/** Loaded with the first call, so that a machine for which there is no build of it can do everything else. */
export function loadPeerConnections(): typeof import('node-datachannel') {
  return require('node-datachannel');
}

export function loadTurnServer(): typeof import('node-turn').default {
  return require('node-turn');
}
