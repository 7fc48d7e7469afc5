import { StopPropagation } from '../events';
import type { Logger } from '../logger';
import type { UpdateConnectionState, UpdateServerTimeOffset } from '../sender/connectionUpdates';
import { Api, type TlObject } from '../tl';

export type IncomingUpdate = TlObject | UpdateConnectionState | UpdateServerTimeOffset;

/** An update with the users and chats that came with it, or an event of the connection. */
export type DispatchedUpdate = IncomingUpdate & {
  _entities?: (Api.TypeUser | Api.TypeChat)[];
};

export type EventBuilder<Event = unknown> = {
  /** Returns the event for the handler, or `undefined` to skip the update. */
  build(update: DispatchedUpdate): Event | undefined;
};

type UpdateHandler = { builder: EventBuilder; callback: (event: unknown) => unknown };

/** Calls the handlers of updates in the order in which they were added. */
export class UpdateHandlers {
  readonly #logger: Logger;

  #handlers: UpdateHandler[] = [];

  constructor(logger: Logger) {
    this.#logger = logger;
  }

  add<Event>(callback: (event: Event) => unknown, builder: EventBuilder<Event>) {
    this.#handlers.push({ builder, callback: callback as UpdateHandler['callback'] });
  }

  clear() {
    this.#handlers = [];
  }

  async handle(update: IncomingUpdate): Promise<void> {
    if (update instanceof Api.Updates || update instanceof Api.UpdatesCombined) {
      await this.#dispatch(update, [...update.users, ...update.chats]);
    } else {
      await this.#dispatch(update instanceof Api.UpdateShort ? update.update : update, []);
    }
  }

  async #dispatch(update: DispatchedUpdate, entities: DispatchedUpdate['_entities']): Promise<void> {
    update._entities = entities;
    for (const { builder, callback } of this.#handlers) {
      try {
        const event = builder.build(update);
        if (event) await callback(event);
      } catch (error) {
        if (error instanceof StopPropagation) return;
        this.#logger.error(`An update handler failed: ${error}`);
      }
    }
  }
}
