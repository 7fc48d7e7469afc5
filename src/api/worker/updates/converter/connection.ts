/*
 * Passes the client's reports about its connection and the server's clock on to the page.
 */
import { storeServerTimeOffset } from '../../../../shared/serverTime';
import type { AppConnectionState } from '../../../../shared/types';
import type { UpdateConnectionState } from '../../../kordex';
import type { Converters } from './types';

/**
 * `unknown` is left out because it gets an update of its own. The type demands an entry for each
 * other state. A lost connection is shown as connecting.
 */
const STATES: Record<Exclude<UpdateConnectionState['state'], 'unknown'>, AppConnectionState> = {
  connected: 'connectionStateReady',
  disconnected: 'connectionStateConnecting',
  broken: 'connectionStateBroken',
};

export const connectionConverters: Converters = {
  UpdateConnectionState: ({ state }) =>
    state === 'unknown'
      ? { '@type': 'updateServerUnknown' }
      : { '@type': 'updateConnectionState', connectionState: STATES[state] },

  // The worker stores the offset for its own use before the page gets the same value.
  UpdateServerTimeOffset({ timeOffset }) {
    storeServerTimeOffset(timeOffset);
    return { '@type': 'updateServerTimeOffset', serverTimeOffset: timeOffset };
  },
};
