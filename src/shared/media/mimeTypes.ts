export const SVG_MIME_TYPE = 'image/svg+xml';

/** Types with a plus are written in languages such as XML, which can hold scripts. */
const HARMLESS_TYPE = /^(image|audio|video)\/[\w.-]+(?=;|$)/i;
const DOWNLOAD_TYPE = 'application/octet-stream';

/**
 * The type of a file is its sender's text. Whatever gets an address of ours needs one that runs nothing when somebody
 * opens that address by itself, and that the browser else saves.
 */
export function toHarmlessType(mimeType: string) {
  return HARMLESS_TYPE.exec(mimeType)?.[0] ?? DOWNLOAD_TYPE;
}
