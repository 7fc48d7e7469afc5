/** A message between the client and the page of a bot or payment provider. It's sent as JSON. */
export type PageEvent = {
  eventType: string;
  /** The data comes from a page that can't be trusted. Each field may be missing or have another type. */
  eventData?: unknown;
};

/** Returns undefined for messages with another format. */
export function parsePageEvent(data: unknown): PageEvent | undefined {
  if (typeof data !== 'string') return undefined;
  try {
    const event = JSON.parse(data) as Partial<PageEvent> | null;
    return typeof event?.eventType === 'string' ? (event as PageEvent) : undefined;
  } catch {
    return undefined;
  }
}
