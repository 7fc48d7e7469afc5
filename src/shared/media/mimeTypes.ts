export const SVG_MIME_TYPE = 'image/svg+xml';

/** Without a plus: types such as "image/svg+xml" can contain scripts. */
const HARMLESS_TYPE = /^(image|audio|video)\/[\w.-]+(?=;|$)/i;
const DOWNLOAD_TYPE = 'application/octet-stream';

/**
 * The sender of a file chooses its type. A file that gets an address of the client's own origin must not run
 * scripts when it is opened in a tab. So all types but harmless media are replaced by one that browsers only save.
 */
export function toHarmlessType(mimeType: string) {
  return HARMLESS_TYPE.exec(mimeType)?.[0] ?? DOWNLOAD_TYPE;
}
