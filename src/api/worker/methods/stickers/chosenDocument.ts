import { toInputDocument } from '../../builders/input/inputObjects';
import { reportError } from '../../client';

/** After a reload without a connection, the page shows stickers and GIFs whose documents haven't loaded yet. */
export function toChosenDocument(media: Parameters<typeof toInputDocument>[0]) {
  const id = toInputDocument(media);
  if (!id) reportError('DOCUMENT_INVALID');
  return id;
}
