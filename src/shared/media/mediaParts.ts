// Workers without a connection of their own ask a page for parts of files, by these messages.

/** Both positions are included. */
export type MediaPartParams = { url: string; start: number; end: number };

export type MediaPartRequest = { type: 'requestPart'; messageId: string; params: MediaPartParams };

/** Without a result when the part can't be had. */
export type MediaPartResponse<Result> = { type: 'partResponse'; messageId: string; result?: Result };

export type MediaPart = { arrayBuffer: ArrayBuffer; mimeType?: string; fullSize?: number };
