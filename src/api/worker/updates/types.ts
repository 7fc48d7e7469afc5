import type { Api, UpdateConnectionState, UpdateServerTimeOffset } from '../../kordex';

/** The users and chats that came beside an update. */
export type Entities = readonly (Api.TypeUser | Api.TypeChat)[];

export type UpdateContainer = Api.Updates | Api.UpdatesCombined;

export type ServerUpdate = (Api.TypeUpdate | Api.TypeUpdates) & { _entities?: Entities };

export type IncomingUpdate =
  ServerUpdate | ((UpdateConnectionState | UpdateServerTimeOffset) & { _entities?: Entities });

/** An update with a place in the sequence of its box. */
export type PtsUpdate = Extract<ServerUpdate, { pts: number }>;

/** The place that a change by this account has taken; the account knows the rest. */
export type OwnChange = Api.messages.AffectedMessages | Api.messages.AffectedHistory;

/** What a request has changed, as its answer tells it. */
export type AnsweredChange = Api.TypeUpdates | OwnChange;
