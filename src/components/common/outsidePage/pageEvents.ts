/** What pages of bots and payment providers tell the client, and it them: a JSON text of such a record. */
export type PageEvent = {
  eventType: string;
  /** Comes from strangers: any of it may be missing or of another type. */
  eventData?: unknown;
};

/** Nothing for whatever else a page may send. */
export function parsePageEvent(data: unknown): PageEvent | undefined {
  if (typeof data !== 'string') return undefined;
  try {
    const event = JSON.parse(data) as Partial<PageEvent> | null;
    return typeof event?.eventType === 'string' ? (event as PageEvent) : undefined;
  } catch {
    return undefined;
  }
}
