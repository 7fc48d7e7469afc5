import { createRequire } from 'node:module';

const require = createRequire(import.meta.url);

/**
 * The package is loaded with the first call. Where no build of it exists for a machine, everything else still works.
 */
export function loadPeerConnections(): typeof import('node-datachannel') {
  return require('node-datachannel');
}

export function loadTurnServer(): typeof import('node-turn').default {
  return require('node-turn');
}
