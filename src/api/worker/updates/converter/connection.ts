import { storeServerTimeOffset } from '../../../../shared/serverTime';
import type { AppConnectionState } from '../../../../shared/types';
import type { UpdateConnectionState } from '../../../kordex';
import type { Converters } from './types';

const STATES: Record<UpdateConnectionState['state'], AppConnectionState> = {
  connected: 'connectionStateReady',
  disconnected: 'connectionStateConnecting',
  broken: 'connectionStateBroken',
};

export const connectionConverters: Converters = {
  UpdateConnectionState: ({ state }) => ({ '@type': 'updateConnectionState', connectionState: STATES[state] }),

  UpdateServerTimeOffset({ timeOffset }) {
    storeServerTimeOffset(timeOffset);
    return { '@type': 'updateServerTimeOffset', serverTimeOffset: timeOffset };
  },
};
