import type { Api, UpdateConnectionState, UpdateServerTimeOffset } from '../../kordex';

/** The users and chats that came with an update. */
export type Entities = readonly (Api.TypeUser | Api.TypeChat)[];

export type UpdateContainer = Api.Updates | Api.UpdatesCombined;

export type ServerUpdate = (Api.TypeUpdate | Api.TypeUpdates) & { _entities?: Entities };

export type IncomingUpdate =
  ServerUpdate | ((UpdateConnectionState | UpdateServerTimeOffset) & { _entities?: Entities });

/** An update that has a place in the sequence of its box. */
export type PtsUpdate = Extract<ServerUpdate, { pts: number }>;

/** An answer with only the place of a change in the sequence, since this account has made the change itself. */
export type OwnChange = Api.messages.AffectedMessages | Api.messages.AffectedHistory;

/** The changes that an answer to a request contains. */
export type AnsweredChange = Api.TypeUpdates | OwnChange;
