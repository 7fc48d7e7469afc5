import { Api } from './tl';

type BuilderOptions = { chats?: unknown[]; blacklistChats?: boolean; func?: (event: unknown) => unknown };

/** Builds the event that a handler gets for an update. Without an event, the handler is not called. */
export class EventBuilder {
  readonly chats?: unknown[];

  readonly blacklistChats: boolean;

  readonly resolved: boolean = false;

  readonly func?: (event: unknown) => unknown;

  constructor({ chats, blacklistChats, func }: BuilderOptions = {}) {
    this.chats = chats;
    this.blacklistChats = Boolean(blacklistChats);
    this.func = func;
  }

  build(_update: unknown): unknown {
    return undefined;
  }
}

export class Raw extends EventBuilder {
  readonly types: unknown;

  constructor({ types = true, func }: { types?: unknown; func?: BuilderOptions['func'] } = {}) {
    super({ func });
    this.types = types;
  }

  override build(update: unknown): unknown {
    return update;
  }
}

export class NewMessage extends EventBuilder {
  override build(update: unknown): unknown {
    return update instanceof Api.UpdateNewMessage || update instanceof Api.UpdateNewChannelMessage
      ? update.message
      : undefined;
  }
}

/** A handler throws this to keep the update from the handlers after it. */
export class StopPropagation extends Error {}
