// Messages by which workers without a connection to the servers ask a page for parts of files.

/** `start` and `end` are the positions of the first and the last byte. */
export type MediaPartParams = { url: string; start: number; end: number };

export type MediaPartRequest = { type: 'requestPart'; messageId: string; params: MediaPartParams };

/** Has no result if the page couldn't load the part. */
export type MediaPartResponse<Result> = { type: 'partResponse'; messageId: string; result?: Result };

export type MediaPart = { arrayBuffer: ArrayBuffer; mimeType?: string; fullSize?: number };
