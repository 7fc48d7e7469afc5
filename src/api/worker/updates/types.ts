import type { Api, UpdateConnectionState, UpdateServerTimeOffset } from '../../kordex';

/** The users and chats that came beside an update. */
export type Entities = readonly (Api.TypeUser | Api.TypeChat)[];

export type UpdateContainer = Api.Updates | Api.UpdatesCombined;

export type ServerUpdate = (Api.TypeUpdate | Api.TypeUpdates) & { _entities?: Entities };

export type IncomingUpdate =
  ServerUpdate | ((UpdateConnectionState | UpdateServerTimeOffset) & { _entities?: Entities });

/** An update with a place in the sequence of its box. */
export type PtsUpdate = Extract<ServerUpdate, { pts: number }>;
