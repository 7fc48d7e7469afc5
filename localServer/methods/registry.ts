import type { Messenger } from '../messenger';
import type { Caller } from '../protocol/dataCentre';
import type { AnswerOf, TlRequest } from '../schema';
import type { News } from '../world/sequence';
import type { UserRow } from '../world/types';
import type { World } from '../world/world';
import { RequestFailure } from './failure';

/** One request on its way through the server. */
export class Call {
  readonly world: World;

  constructor(
    readonly server: Messenger,
    readonly caller: Pick<Caller, 'dc' | 'key'>,
    /** What the request changes for anybody; it leaves when the request has succeeded. */
    readonly news: News,
    /** Somebody who acts without being signed in: the server itself plays a user. */
    private actorId?: bigint,
  ) {
    this.world = server.world;
  }

  get userId(): bigint {
    const id = this.possibleUserId;
    if (id === undefined) throw new RequestFailure(401, 'AUTH_KEY_UNREGISTERED');
    return id;
  }

  /** For the few requests that come before the sign-in as well. */
  get possibleUserId(): bigint | undefined {
    if (this.actorId !== undefined) return this.actorId;
    const { authorizationId } = this.caller.key;
    return authorizationId === undefined ? undefined : this.world.authorizations.get(authorizationId)?.userId;
  }

  get user(): UserRow {
    return this.world.user(this.userId)!;
  }
}

export type Handler = (request: never, call: Call) => unknown;

/** Lists of requests by topic; the schema gives each handler its request's fields and the form of its answer. */
export type On = <Request extends TlRequest>(
  kind: { readonly prototype: Request; readonly className: string },
  handler: (request: Request, call: Call) => AnswerOf<Request>,
) => void;

export function collectHandlers(families: ((on: On) => void)[]): Map<string, Handler> {
  const handlers = new Map<string, Handler>();
  for (const addFamily of families) addFamily((kind, handler) => handlers.set(kind.className, handler as Handler));
  return handlers;
}
