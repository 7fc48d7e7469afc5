import { type ServerTextArgs, serverText } from '../languages/serverTexts';
import type { Messenger } from '../messenger';
import type { Caller } from '../protocol/dataCentre';
import type { AnswerOf, TlRequest } from '../schema';
import type { News } from '../world/sequence';
import type { UserRow } from '../world/types';
import type { World } from '../world/world';
import { RequestFailure } from './failure';

/** A request with the user who sent it and everything that its handler needs. */
export class Call {
  readonly world: World;

  constructor(
    readonly server: Messenger,
    readonly caller: Pick<Caller, 'dc' | 'key'>,
    /** The changes that users have to hear of. They are sent when the request has succeeded. */
    readonly news: News,
    /** The user for whom the server itself runs the request, without a signed-in client. */
    private actorId?: bigint,
  ) {
    this.world = server.world;
  }

  get userId(): bigint {
    const id = this.possibleUserId;
    if (id === undefined) throw new RequestFailure(401, 'AUTH_KEY_UNREGISTERED');
    return id;
  }

  /** The user, or nothing for the few requests that work before the sign-in. */
  get possibleUserId(): bigint | undefined {
    if (this.actorId !== undefined) return this.actorId;
    const { authorizationId } = this.caller.key;
    return authorizationId === undefined ? undefined : this.world.authorizations.get(authorizationId)?.userId;
  }

  /** Writes a text of the server in the language of the client that asks. */
  write(...text: ServerTextArgs): string {
    return serverText(this.caller.key.langCode, ...text);
  }

  get user(): UserRow {
    return this.world.user(this.userId)!;
  }
}

export type Handler = (request: never, call: Call) => unknown;

/** Adds the handler of a request. The types of the request's fields and of the answer come from the schema. */
export type On = <Request extends TlRequest>(
  kind: { readonly prototype: Request; readonly className: string },
  handler: (request: Request, call: Call) => AnswerOf<Request>,
) => void;

export function collectHandlers(families: ((on: On) => void)[]): Map<string, Handler> {
  const handlers = new Map<string, Handler>();
  for (const addFamily of families) addFamily((kind, handler) => handlers.set(kind.className, handler as Handler));
  return handlers;
}
